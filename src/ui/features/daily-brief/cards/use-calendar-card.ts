import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { ConnectorName } from '#api/connector-names.ts';
import {
  calendarApps,
  currentTimeAtom,
  toDateKey,
  useCalendarEvents,
  useDayEvents,
} from '#ui/features/calendar/entry.ts';
import { useConnectors } from '#ui/features/connectors/entry.ts';
import type { DailyBriefCard } from './brief-card.ts';
import { buildCalendarBriefCard, eventsOfToday } from './calendar-card.ts';

/**
 * The user's day from their own calendar, the same as the one that is shown beside it. Null while it isn't known,
 * and without a calendar.
 */
export function useCalendarBriefCard(): DailyBriefCard | null {
  const { syncState, events, knowledge } = useCalendarEvents();
  const { connections } = useConnectors();
  const now = useAtomValue(currentTimeAtom);
  const connectorType =
    connections
      .map(({ id_attributes }) => id_attributes?.connector?.type ?? '')
      .find((type) => calendarApps.includes(type)) ?? ConnectorName.googleCalendar;
  const isConnected = syncState === 'syncing' || syncState === 'synced';
  const day = useDayEvents(toDateKey(new Date(now)), events, knowledge, isConnected);
  const { events: ofToday, knowledge: ofDay } = day;
  return useMemo(() => {
    if (!isConnected || !ofToday) return null;
    const meetings = eventsOfToday(Object.values(ofToday).flat(), now);
    // Nobody is free because their calendar hasn't been read yet.
    const isUnknown = syncState === 'syncing' && meetings.length === 0;
    return buildCalendarBriefCard(meetings, connectorType, now, isUnknown ? 'asking' : ofDay);
  }, [isConnected, syncState, ofToday, ofDay, connectorType, now]);
}
