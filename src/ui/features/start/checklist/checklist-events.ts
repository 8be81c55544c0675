/*
 * Makes the analytics events of the checklist through one helper, so that each carries the same
 * feature line and surface. What differs from one report to the next, such as a step's name from
 * the table, is added when an event is called.
 */
import { eventBuilder } from '#analytics/events/event-builder.ts';

/** Each step as events call it. */
export const stepNames = {
  connect_apps: 'connect_app',
  ask_question: 'ask',
  draft_with_vesk: 'draft',
  create_stack: 'create_stack',
  download_desktop: 'download_desktop',
  enable_extension: 'enable_extension',
} as const;

/**
 * Gives a function, not a finished event: stepShownEvent({ isCompleted }) makes one for each
 * report.
 */
const checklistEvent = (action: string, object: string) =>
  eventBuilder(action, object, 'vesk', {
    featureLine: 'onboarding',
    veskActionSurface: 'start_page',
  });

export const checklistShownEvent = checklistEvent('shown', 'vesk_nux_checklist');
export const stepShownEvent = checklistEvent('shown', 'vesk_nux_checklist_step');
export const stepExpandEvent = checklistEvent('expand', 'vesk_nux_checklist_step');
export const stepCollapseEvent = checklistEvent('collapse', 'vesk_nux_checklist_step');
export const stepCtaEvent = checklistEvent('click', 'vesk_nux_checklist_cta');
