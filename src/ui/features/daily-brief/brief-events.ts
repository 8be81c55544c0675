/*
 * Prepares the analytics events of the daily brief: each builder fixes its action, its object and
 * the shared feature line, and callers pass only the details of the moment, such as `entryPoint`.
 */
import { eventBuilder } from '#analytics/events/event-builder.ts';
import type { FeedbackDirection } from './feedback/brief-feedback.ts';

const common = { featureLine: 'daily_brief' };

export const briefFeedbackEvent = eventBuilder('submit', 'daily_brief_feedback', 'vesk', common);
export const briefCitationClickEvent = eventBuilder(
  'click',
  'daily_brief_citation',
  'vesk',
  common,
);
export const briefSourceClickEvent = eventBuilder('click', 'daily_brief_source', 'vesk', common);
export const briefExpandEvent = eventBuilder('expand', 'daily_brief_card', 'vesk', common);
export const briefChatOpenEvent = eventBuilder('open', 'daily_brief_chat', 'vesk', common);
export const briefRefreshEvent = eventBuilder('refresh', 'daily_brief', 'vesk', common);

/** A thumb, as `briefFeedbackEvent` names it. */
export function feedbackTypeOf(direction: FeedbackDirection): string {
  // `negative` gives `negative_feedback`, so renaming a direction also changes what analytics
  // receives.
  return `${direction}_feedback`;
}
