import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { ConnectorName } from '#api/connector-names.ts';
import { calendarApps, currentTimeAtom, useCalendarEvents } from '#ui/features/calendar/entry.ts';
import { useConnectors } from '#ui/features/connectors/entry.ts';
import type { DailyBriefCard } from './brief-card.ts';
import { buildCalendarBriefCard, eventsOfToday } from './calendar-card.ts';

/** The user's day from their own calendar. Null while it isn't known, and without a calendar. */
export function useCalendarBriefCard(): DailyBriefCard | null {
  const { syncState, events, knowledge } = useCalendarEvents();
  const { connections } = useConnectors();
  const now = useAtomValue(currentTimeAtom);
  const connectorType =
    connections
      .map(({ id_attributes }) => id_attributes?.connector?.type ?? '')
      .find((type) => calendarApps.includes(type)) ?? ConnectorName.googleCalendar;
  return useMemo(
    () =>
      syncState === 'disconnected' || !events
        ? null
        : buildCalendarBriefCard(
            eventsOfToday(events, now),
            connectorType,
            now,
            knowledge === 'current',
          ),
    [syncState, events, knowledge, connectorType, now],
  );
}
