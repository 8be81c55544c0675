/*
 * Builds the calendar's log events and reports that a row or the module was shown. The builders
 * carry the properties that are the same each time, and the functions add the rest. Both hooks end
 * in `useReportedOnce`, while the click, expand and collapse events are only built here and left
 * to the caller to report.
 */
import { useEffect, useEffectEvent } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { eventBuilder } from '#analytics/events/event-builder.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';

export const calendarFeatureLine = 'corvane_calendar';

const common = { featureLine: calendarFeatureLine };
const ofCalendar = { ...common, actionSurfaceComponent: 'calendar' };

/** Somebody prepares for a meeting. */
export const startPageClickEvent = eventBuilder('click', 'start_page', 'vesk', ofCalendar);
/**
 * Has no common properties, because `useLogCalendarItemShown` sets the feature line itself and
 * lets its caller choose another.
 */
const itemShownEvent = eventBuilder('shown', 'calendar_item');
const moduleShownEvent = eventBuilder('shown', 'calendar_module', 'vesk', common);
const listExpandEvent = eventBuilder('expand', 'calendar_item_list', 'vesk', ofCalendar);
const listCollapseEvent = eventBuilder('collapse', 'calendar_item_list', 'vesk', ofCalendar);

export function sectionToggleEvent(isOpening: boolean, isOfWholeDays: boolean): QepEvent {
  const properties = { calendarItemCategory: isOfWholeDays ? 'all_day' : 'standard' };
  return isOpening ? listExpandEvent(properties) : listCollapseEvent(properties);
}

/** Reports an event of the calendar once, when its row appears. */
export function useLogCalendarItemShown(event: CalendarEvent, featureLine = calendarFeatureLine) {
  const { startTime: startTimeMs, uuid: meetingId } = event;
  useReportedOnce(itemShownEvent({ startTimeMs, featureLine, meetingId }));
}

export function useLogCalendarModuleShown(): void {
  useReportedOnce(moduleShownEvent({ actionSurfaceComponent: 'sidebar' }));
}

/**
 * The effect has no dependencies, so it runs on mount and not on later renders. A row that stays
 * mounted while its event changes doesn't report the new one; it needs a key of its own for that.
 */
function useReportedOnce(event: QepEvent): void {
  const { reportQepEvent } = useAnalytics();
  const report = useEffectEvent(() => reportQepEvent(event));
  useEffect(() => report(), []);
}
