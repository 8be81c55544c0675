/*
 * Runs the calendar card's hook against faked services and checks that an empty list of events
 * isn't taken for a free day while the calendar is still syncing.
 */
import { BehaviorSubject, NEVER, of } from 'rxjs';
import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import { useCalendarEvents } from '#ui/features/calendar/entry.ts';
import type { ConnectorConnection } from '#ui/features/connectors/entry.ts';
import { useCalendarBriefCard } from './use-calendar-card.ts';

test('nobody is called free before their calendar has been read', async () => {
  const calendar = (last_successful_sync_time: string): ConnectorConnection => ({
    id_attributes: { id: 'c', connector: { type: 'googleCalendar' } },
    sync_status: { sync_progress: { last_successful_sync_time } },
  });
  // Hands its current value to each new subscriber, so the hook gets the connection whenever it
  // starts to listen.
  const connections = new BehaviorSubject([calendar('')]);
  const main = startTestProcess();
  main.provide('vesk-connectors', {
    listenForConnections: () => connections,
    getConnections: async () => connections.value,
    getCachedOrListConnectors: async () => [],
  });
  main.provide('calendar-events', {
    getCachedCalendarEvents: async () => [],
    calendarEventsUpdates: () => NEVER,
    calendarKnowledge: () => of('current' as const),
    startRefreshCalendarEvents() {},
    stopRefreshCalendarEvents() {},
    refreshCalendarEvents: async () => {},
  });
  main.provide('hvk-api', { callApiV2: (async () => ({ events: [] })) as never });
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  const { result } = await renderHook(() => ({
    knowledge: useCalendarEvents().knowledge,
    summary: useCalendarBriefCard()?.summary,
  }));
  // The events count as current already, and there are none. Asking for both values at once shows
  // that "Loading..." is due to the sync and not to events that are still on their way.
  await expect.poll(() => result.current).toEqual({ knowledge: 'current', summary: 'Loading...' });
  // Nothing but the time of the last sync changes. The events stay empty, and now that may be
  // told.
  connections.next([calendar('2027-01-14')]);
  await expect.poll(() => result.current.summary).toMatch(/^No meetings/);
});
