import { atom, useAtomValue } from 'jotai';
import { useEffect, useRef } from 'react';
import { ConnectorName } from '#api/connector-names.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import type { CalendarKnowledge } from '#services/calendar-events/contract.ts';
import { type ConnectorConnection, useConnectors } from '#ui/features/connectors/entry.ts';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import {
  calendarKnowledgeAtom,
  freshCalendarEventsAtom,
  refreshCalendarEvents,
} from './calendar-events.ts';

/** "syncing" until all calendars have been read for the first time. */
export type CalendarSyncState = 'disconnected' | 'syncing' | 'synced';

/** Types of apps that hold calendars. */
export const calendarApps: readonly string[] = [
  ConnectorName.googleCalendar,
  ConnectorName.outlookCalendar,
];

const noEventsAtom = atom<readonly CalendarEvent[]>();
const noKnowledgeAtom = atom<CalendarKnowledge>();

/** The user's next meetings. The state is absent until it is known, and so are the events. */
export function useCalendarEvents(): {
  syncState: CalendarSyncState | undefined;
  /** Some calendar can be shown, also while another one is being read for the first time. */
  hasBeenRead: boolean;
  events: readonly CalendarEvent[] | undefined;
  /** Unless it is "current", other meetings may have come, and these may be of another day. */
  knowledge: CalendarKnowledge | undefined;
} {
  const { connections, expiredConnections, hasFinishedInitialFetch } = useConnectors();
  const syncState = hasFinishedInitialFetch ? syncStateOf(connections) : undefined;
  const isConnected = syncState === 'syncing' || syncState === 'synced';
  const events = useAtomValue(isConnected ? freshCalendarEventsAtom : noEventsAtom);

  const knowledge = useAtomValue(isConnected ? calendarKnowledgeAtom : noKnowledgeAtom);
  useWhenCloudIsBack(knowledge === 'failed' ? refreshCalendarEvents : undefined);

  const lastState = useRef(syncState);
  useEffect(() => {
    if (lastState.current === 'syncing' && syncState === 'synced') refreshCalendarEvents();
    lastState.current = syncState;
  }, [syncState]);
  const hasBeenRead = calendarsOf(connections).some(wasRead);
  // What has come into a calendar that must be connected again first is unknown, also to the cloud.
  const isCutOff = calendarsOf(expiredConnections).length > 0 && knowledge === 'current';
  return { syncState, hasBeenRead, events, knowledge: isCutOff ? 'failed' : knowledge };
}

export function syncStateOf(connections: readonly ConnectorConnection[]): CalendarSyncState {
  const calendars = calendarsOf(connections);
  if (calendars.length === 0) return 'disconnected';
  return calendars.some(isInFirstSync) ? 'syncing' : 'synced';
}

const calendarsOf = (connections: readonly ConnectorConnection[]) =>
  connections.filter(({ id_attributes }) =>
    calendarApps.includes(id_attributes?.connector?.type ?? ''),
  );

const wasRead = ({ sync_status }: ConnectorConnection) =>
  Boolean(sync_status?.sync_progress?.last_successful_sync_time);

/** One that has to be connected again first isn't being read. */
function isInFirstSync(connection: ConnectorConnection): boolean {
  const status = connection.connection_status?.['.tag'] ?? '';
  return !['expired', 'reauth'].includes(status) && !wasRead(connection);
}
