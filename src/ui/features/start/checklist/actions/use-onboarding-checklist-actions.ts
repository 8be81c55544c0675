/*
 * Calls the hook of each step and gathers the actions in a record keyed by step.
 */
import type { NuxChecklistItem } from '#ui/page/onboarding/first-steps.ts';
import type { ChecklistAction } from './checklist-action.ts';
import {
  useAskAction,
  useConnectAppsAction,
  useCreateStackAction,
  useDownloadDesktopAction,
  useDraftWithVeskAction,
  useEnableExtensionAction,
} from './step-actions.ts';

/** What each step of the checklist does. */
export function useOnboardingChecklistActions(): Readonly<
  Record<NuxChecklistItem, ChecklistAction>
> {
  // All hooks run at each render in this fixed order, as React requires, so steps that tick
  // themselves do so even while their row is closed.
  return {
    connect_apps: useConnectAppsAction(),
    ask_question: useAskAction(),
    draft_with_vesk: useDraftWithVeskAction(),
    create_stack: useCreateStackAction(),
    download_desktop: useDownloadDesktopAction(),
    enable_extension: useEnableExtensionAction(),
  };
}
