/*
 * Joins each checklist item with its fixed texts, icon and picture, and turns the current actions
 * into the list of steps to show. The looks never change and are found by id; the actions come
 * from the caller and carry the state. A step therefore holds only its id and action, and whoever
 * renders it looks up the rest.
 */
import { Puzzle } from 'lucide-react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { AddApps, Download, Edit, Stack } from '#ui/design/icons/glyphs.ts';
import type { ChecklistIllustration } from '#ui/features/chips/entry.ts';
import type { NuxChecklistItem } from '#ui/page/onboarding/first-steps.ts';
import type { ChecklistAction } from './actions/checklist-action.ts';

export interface ChecklistStepLook {
  titleKey: PlainMessageKey;
  descriptionKey: PlainMessageKey;
  /** The text of the button, unless the action has a better one. */
  ctaKey: PlainMessageKey;
  /**
   * Left out for ask_question, so a button has to do without it there.
   */
  icon?: Glyph;
  /** A prompt that is sent at once looks like those above the checklist. */
  isChip?: boolean;
  /**
   * Handed to OnboardingChecklistAsset, which a row mounts only while it is expanded.
   */
  illustration: ChecklistIllustration;
}

/**
 * The Record type demands a look for each NuxChecklistItem: a new item without one doesn't
 * compile.
 */
export const stepLooks: Readonly<Record<NuxChecklistItem, ChecklistStepLook>> = {
  connect_apps: {
    titleKey: 'onboarding_checklist_nux_v2_connect_apps_title',
    descriptionKey: 'onboarding_checklist_nux_v2_connect_apps_description',
    ctaKey: 'onboarding_checklist_nux_v2_connect_apps_cta',
    icon: AddApps,
    illustration: 'connect',
  },
  ask_question: {
    titleKey: 'onboarding_checklist_nux_v2_ask_question_title',
    descriptionKey: 'onboarding_checklist_nux_v2_ask_question_description',
    ctaKey: 'onboarding_checklist_nux_v2_ask_question_cta',
    illustration: 'chat',
  },
  draft_with_vesk: {
    titleKey: 'onboarding_checklist_nux_v2_draft_title',
    descriptionKey: 'onboarding_checklist_nux_v2_draft_description',
    ctaKey: 'onboarding_checklist_nux_v2_draft_cta',
    icon: Edit,
    isChip: true,
    illustration: 'write',
  },
  create_stack: {
    titleKey: 'onboarding_checklist_nux_v2_create_stack_title',
    descriptionKey: 'onboarding_checklist_nux_v2_create_stack_description',
    ctaKey: 'onboarding_checklist_nux_v2_create_stack_cta',
    icon: Stack,
    illustration: 'organize',
  },
  download_desktop: {
    titleKey: 'onboarding_checklist_nux_v2_download_desktop_title',
    descriptionKey: 'onboarding_checklist_nux_v2_download_desktop_description',
    ctaKey: 'onboarding_checklist_nux_v2_download_desktop_cta',
    icon: Download,
    illustration: 'download',
  },
  enable_extension: {
    titleKey: 'onboarding_checklist_nux_v2_enable_extension_title',
    descriptionKey: 'onboarding_checklist_nux_v2_enable_extension_description',
    ctaKey: 'onboarding_checklist_nux_v2_enable_extension_cta',
    icon: createGlyph(Puzzle),
    illustration: 'extension',
  },
};

/**
 * What a row needs to know of one step.
 */
export interface ChecklistStep {
  id: NuxChecklistItem;
  /**
   * Tells whether the step is completed; a step whose action is unavailable doesn't get this far.
   */
  action: ChecklistAction;
}

/** In the order in which they are shown. */
export function listSteps(
  actions: Readonly<Record<NuxChecklistItem, ChecklistAction>>,
  canConnectApps: boolean,
): readonly ChecklistStep[] {
  // This order is the one on screen. Only connect_apps depends on the flag, so there are six ids
  // with it and five without.
  const ids: readonly NuxChecklistItem[] = [
    ...(canConnectApps ? (['connect_apps'] as const) : []),
    ...(['ask_question', 'draft_with_vesk', 'create_stack'] as const),
    ...(['download_desktop', 'enable_extension'] as const),
  ];
  // Filtering keeps the order. Without connect_apps and with download_desktop unavailable,
  // ask_question, draft_with_vesk, create_stack and enable_extension remain. The list is empty
  // when no action is available, and callers must not take that for a finished checklist.
  return ids
    .map((id) => ({ id, action: actions[id] }))
    .filter(({ action }) => !action.isUnavailable);
}
