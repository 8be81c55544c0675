/*
 * Picks the component for a card by its type and hands it the props untouched. A type without an
 * entry goes to InsightCard, so an unknown kind still gets drawn, and a new view takes effect only
 * once its type is listed.
 */
import type { ComponentType } from 'react';
import { ActionRequiredCard } from './action-required-card.tsx';
import { AppActivityCard } from './app-activity-card.tsx';
import { CalendarMeetingsCard } from './calendar-meetings-card.tsx';
import type { CardViewProps } from './card-view.ts';
import { CrossAppContextCard } from './cross-app-context-card.tsx';
import { InsightCard } from './insight-card.tsx';
import { SuggestedTasksCard } from './suggested-tasks-card.tsx';
import { TeammateDocsCard } from './teammate-docs-card.tsx';
import { TrendsCard } from './trends-card.tsx';

/**
 * Keys must match card.type to the letter. Several types may share one view, as the last two do.
 */
const views: ReadonlyMap<string, ComponentType<CardViewProps>> = new Map([
  ['action-required', ActionRequiredCard],
  ['app-activity', AppActivityCard],
  ['calendar-meetings', CalendarMeetingsCard],
  ['cross-app-context', CrossAppContextCard],
  ['suggested-tasks', SuggestedTasksCard],
  ['teammate-docs', TeammateDocsCard],
  ['weekly-trends', TrendsCard],
  ['stock-ticker', TrendsCard],
]);

/** The card as its kind is drawn. */
export function DailyBriefCardView(props: CardViewProps) {
  const View = views.get(props.card.type) ?? InsightCard;
  return <View {...props} />;
}
