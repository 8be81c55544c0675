import { type Atom, atom } from 'jotai';
import { defer, filter, merge, Observable, share, takeUntil, tap } from 'rxjs';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { normalizeCalendarEventsForDisplay } from '#meeting-model/shown-events.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { followed } from '#ui/page/followed.ts';
import { lookAtClock } from '../days/current-time.ts';

const log = tagged('calendar');

const recordsAtom = followed(() => {
  const updates = get('calendar-events').calendarEventsUpdates().pipe(share());
  const cached = defer(() => getp('calendar-events').getCachedCalendarEvents());
  return merge(updates, cached.pipe(takeUntil(updates))).pipe(
    filter((records) => records !== undefined),
  );
});

/** The next twelve hours as they are known, for the whole page. Undefined while nothing is. */
export const calendarEventsAtom: Atom<readonly CalendarEvent[] | undefined> = atom((get) =>
  normalizeCalendarEventsForDisplay(get(recordsAtom)),
);

/** How far they can be trusted. The machine may have slept since the page has looked at the clock. */
export const calendarKnowledgeAtom = followed(() =>
  get('calendar-events').calendarKnowledge().pipe(tap(lookAtClock)),
);

const refreshesAtom = followed(
  () =>
    new Observable<never>(() => {
      tell(getp('calendar-events').startRefreshCalendarEvents());
      return () => tell(getp('calendar-events').stopRefreshCalendarEvents());
    }),
);

/** The same, asked for every few minutes while anybody reads it. */
export const freshCalendarEventsAtom: typeof calendarEventsAtom = atom((get) => {
  get(refreshesAtom);
  return get(calendarEventsAtom);
});

export function refreshCalendarEvents(): void {
  tell(getp('calendar-events').refreshCalendarEvents());
}

function tell(call: Promise<unknown>): void {
  call.catch((error: unknown) => log.warnRemoteNoPii('The meetings may be old', error));
}
