import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { ConnectorName } from '#api/connector-names.ts';
import { calendarApps, useCalendarEvents } from '#ui/features/calendar/entry.ts';
import { useConnectors } from '#ui/features/connectors/entry.ts';
import { nowAtom } from '../clock.ts';
import type { DailyBriefCard } from './brief-card.ts';
import { buildCalendarBriefCard, eventsOfToday } from './calendar-card.ts';

/** The user's day from their own calendar. Null while it isn't known, and without a calendar. */
export function useCalendarBriefCard(): DailyBriefCard | null {
  const { syncState, events } = useCalendarEvents();
  const { connections } = useConnectors();
  const now = useAtomValue(nowAtom);
  const connectorType =
    connections
      .map(({ id_attributes }) => id_attributes?.connector?.type ?? '')
      .find((type) => calendarApps.includes(type)) ?? ConnectorName.googleCalendar;
  return useMemo(
    () =>
      syncState === 'disconnected' || !events
        ? null
        : buildCalendarBriefCard(eventsOfToday(events, now), connectorType, now),
    [syncState, events, connectorType, now],
  );
}
