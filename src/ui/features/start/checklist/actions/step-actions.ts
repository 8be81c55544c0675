/*
 * Holds one hook for each step of the start checklist, each returning whether the step is
 * completed and what its button does. All build on useChecklistStep, and a click is reported
 * before anything else happens. They differ in what ticks the step: a condition watched by
 * useCompleteWhen, the click itself, or a growing count of stacks. The stack count is kept in an
 * atom, so it survives when the checklist is unmounted.
 */
import { atom, useAtom, useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { isWelcomeStack } from '#stack-model/stack.ts';
import { getCuratedPrompts, usePersonalizedChipPrompts } from '#ui/features/chips/entry.ts';
import { isConnectedApp, useConnectors } from '#ui/features/connectors/entry.ts';
import { stacksAtom, useStackRoutes } from '#ui/features/stacks/entry.ts';
import { onboardingValuesAtom } from '#ui/page/onboarding/onboarding-values.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { type ChecklistAction, useChecklistStep, useCompleteWhen } from './checklist-action.ts';
import { useBrowserExtension } from './use-browser-extension.ts';

export function useConnectAppsAction(): ChecklistAction {
  const step = useChecklistStep('connect_apps');
  const navigate = useNavigate();
  const { connections } = useConnectors();
  // Ticked by the connection and not by the click, so an app connected elsewhere counts as well.
  useCompleteWhen(connections.some(isConnectedApp), step);
  return {
    isCompleted: step.isCompleted,
    onCtaClick() {
      step.reportClick();
      void navigate('/settings/apps');
    },
  };
}

/** The step is done with the first question, wherever that is asked. */
export function useAskAction(): ChecklistAction {
  // Nothing here completes the step: the click just leads to the chat, and isCompleted follows the
  // onboarding data.
  const step = useChecklistStep('ask_question');
  const navigate = useNavigate();
  return {
    isCompleted: step.isCompleted,
    onCtaClick() {
      step.reportClick();
      // The field of the start page offers documents before anything else.
      void navigate('/chat');
    },
  };
}

/** Another one at each visit. */
function chooseByTime<Item>(items: readonly Item[]): Item | undefined {
  // Takes the whole seconds modulo the length: at second 1007 with 5 items the index is 2. For an
  // empty list the index is NaN, which gives undefined.
  return items[Math.floor(Date.now() / 1000) % items.length];
}

export function useDraftWithVeskAction(): ChecklistAction {
  const step = useChecklistStep('draft_with_vesk');
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { grouped } = usePersonalizedChipPrompts();
  // The initializer runs once for each mount, so later renders keep the same fallback although the
  // time moves on.
  const [fallback] = useState(() => chooseByTime(getCuratedPrompts(t).write));
  // The prompt stays: a button must not change its meaning under the user's hand.
  const [own, setOwn] = useState(() => chooseByTime(grouped.write));
  // Prompts can arrive after the first render. Setting state while rendering makes React render
  // again at once, and the check for own ends that loop, since a choice from a non-empty list is
  // set from then on.
  if (!own && grouped.write.length > 0) setOwn(chooseByTime(grouped.write));
  const { label, prompt: message } = own ?? fallback ?? { label: '', prompt: '' };
  return {
    isCompleted: step.isCompleted,
    ctaLabel: label,
    // The click completes the step whether or not the message is sent in the end. The message
    // travels as navigation state to the chat page.
    onCtaClick() {
      step.reportClick();
      step.complete();
      const state = createChatLaunchRequest('omnibox_draft_with_message', { message });
      void navigate('/chat', { state });
    },
  };
}

/** As this window has last seen it. The first count says nothing of what the user has done. */
const lastStacksAtom = atom<{ accountId: string | undefined; count: number }>();

export function useCreateStackAction(): ChecklistAction {
  const step = useChecklistStep('create_stack');
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const count = useAtomValue(stacksAtom)?.filter((stack) => !isWelcomeStack(stack)).length;
  const accountId = useAccount()?.account_id;
  const [last, setLast] = useAtom(lastStacksAtom);
  const { isCompleted, complete } = step;
  // Compares with the last count for the same account. If 3 is seen first, it is just stored; a
  // later 4 is stored and completes the step, while a 2 only lowers the mark, so that a following
  // 3 counts as new. After a change of account the first count is again a mere starting point.
  useEffect(() => {
    // The list is not loaded yet. Taking that as 0 would make the stacks that the user already has
    // look newly created.
    if (count === undefined) return;
    const lastCount = last?.accountId === accountId ? last?.count : undefined;
    if (count === lastCount) return;
    // Storing changes last, which runs the effect once more; the comparison above then finds equal
    // counts and stops.
    setLast({ accountId, count });
    if (!isCompleted && lastCount !== undefined && count > lastCount) complete();
  }, [count, accountId, last, setLast, isCompleted, complete]);
  return {
    isCompleted,
    onCtaClick() {
      step.reportClick();
      complete();
      void navigate(routes.newStack());
    },
  };
}

export function useDownloadDesktopAction(): ChecklistAction {
  const step = useChecklistStep('download_desktop');
  const isHere = getEnvironmentContext()?.surface === 'desktop';
  // A missing time counts as 0, so the step stays open until a desktop login is recorded or this
  // surface is the desktop itself.
  const firstUse = useAtomValue(onboardingValuesAtom)?.firstLoginTimeDesktop ?? 0;
  useCompleteWhen(isHere || firstUse > 0, step);
  return {
    isCompleted: step.isCompleted,
    isUnavailable: /android|iphone|ipad|ipod/i.test(navigator.userAgent),
    onCtaClick() {
      step.reportClick();
      openExternalUrl(buildSettings.desktopDownloadUrl);
    },
  };
}

export function useEnableExtensionAction(): ChecklistAction {
  const step = useChecklistStep('enable_extension');
  const { extensionAvailableForBrowser, isEnabled, openExtensionUrl } = useBrowserExtension();
  // Where there is none, the list can be finished all the same.
  useCompleteWhen(isEnabled || !extensionAvailableForBrowser, step);
  return {
    isCompleted: step.isCompleted,
    isUnavailable: !extensionAvailableForBrowser,
    onCtaClick() {
      step.reportClick();
      openExtensionUrl();
    },
  };
}
