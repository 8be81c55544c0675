import { deepEqual } from 'fast-equals';
import {
  BehaviorSubject,
  distinctUntilChanged,
  map,
  merge,
  type Observable,
  Subject,
  tap,
  timer,
} from 'rxjs';
import type { SearchHit } from '#api/records/search-hit.ts';
import { normalizeApiCalendarEvents } from '#meeting-model/api-events.ts';
import { getp, provide } from '#mesh/services.ts';
import { registerPeriodicJob, unregisterPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { CalendarKnowledge } from './contract.ts';

const log = tagged('service-calendar-events');

const minuteMs = 60_000;
const pastMs = 10 * minuteMs;
const aheadMs = 12 * 60 * minuteMs;
const refreshIntervalMs = 5 * minuteMs;
/** Two refreshes may fail before anybody is told. */
const oldAfterMs = 3 * refreshIntervalMs;
/** After a failure, doubled with each further one. Then the regular refreshes are as good. */
const firstRetryMs = 5000;
const jobName = 'refreshCalendarEvents';

/**
 * @param namespace keeps the calendar over restarts.
 * @param wokeUp$ tells that the machine was asleep.
 */
export function startCalendarEventsService(namespace: KvNamespace, wokeUp$: Observable<void>) {
  const storage = new StorageWithDefaults<{ events: SearchHit[] | undefined }>(namespace, {
    events: undefined,
  });
  const updates = new Subject<SearchHit[]>();
  let latest: SearchHit[] | undefined;
  /**
   * When the cloud was asked for what is known, in milliseconds since the epoch; 0 when it gave no answer.
   * Undefined until one of both has happened since the start or the last sleep.
   */
  const askedAt$ = new BehaviorSubject<number | undefined>(undefined);
  /** Counts the users: what was asked for one isn't kept for the next. */
  let sessions = 0;
  /** Several callers may ask at once, and a slow cloud answers in any order: these count the questions. */
  let lastAsked = 0;
  let lastAnswered = 0;
  let failuresInARow = 0;
  let retry: ReturnType<typeof setTimeout> | undefined;

  const refreshCalendarEvents = async () => {
    const session = sessions;
    const question = ++lastAsked;
    const askedAt = Date.now();
    const events = await fetchCalendarEvents();
    if (session !== sessions || question < lastAnswered) return;
    clearTimeout(retry);
    if (events) {
      failuresInARow = 0;
      lastAnswered = question;
    } else retryLater();
    const isNew = events !== undefined && !deepEqual(events, latest);
    let stored: Promise<void> | undefined;
    if (isNew) {
      latest = events;
      // Who hears of them may read them at once, and hears of them also when they can't be stored.
      stored = storage.set('events', events);
      updates.next(events);
    }
    askedAt$.next(events ? askedAt : (askedAt$.value ?? 0));
    await stored;
  };

  const refreshForFollowers = () => {
    // Whoever begins to follow the calendar later has it refreshed.
    if (!updates.observed) return;
    refreshCalendarEvents().catch((error: unknown) =>
      log.errorRemoteNoPii('Failed to store calendar events', error),
    );
  };
  /** A machine that has just started or woken up has no network yet, and its user may have a meeting. */
  const retryLater = () => {
    const delayMs = firstRetryMs * 2 ** failuresInARow;
    failuresInARow += 1;
    if (delayMs < refreshIntervalMs) retry = setTimeout(refreshForFollowers, delayMs);
  };

  const startAnew = () => {
    askedAt$.next(undefined);
    failuresInARow = 0;
    refreshForFollowers();
  };
  wokeUp$.subscribe(startAnew);
  /** Not every machine tells of its sleep. The refreshes stop meanwhile, and the clock goes on. */
  const noticeSleep = () => {
    if (failuresInARow === 0 && askedAt$.value && isOld(askedAt$.value)) startAnew();
  };

  registerLogoutCallback('calendar-events', async () => {
    log.debug('Handling logout in calendar events service');
    sessions++;
    clearTimeout(retry);
    failuresInARow = 0;
    latest = undefined;
    askedAt$.next(undefined);
    await storage.clear();
    log.debug('Done handling logout in calendar events service');
  });

  return provide(
    'calendar-events',
    {
      getCachedCalendarEvents: () => storage.get('events'),
      calendarEventsUpdates: () => updates,
      calendarKnowledge: () =>
        merge(askedAt$, timer(minuteMs, minuteMs).pipe(tap(noticeSleep))).pipe(
          map(() => describeKnowledge(askedAt$.value, failuresInARow > 0)),
          distinctUntilChanged(),
        ),
      refreshCalendarEvents,
      startRefreshCalendarEvents: () =>
        registerPeriodicJob(jobName, refreshIntervalMs, true, refreshCalendarEvents),
      stopRefreshCalendarEvents: () => unregisterPeriodicJob(jobName),
    },
    { dependencies: ['hvk-api'] },
  );
}

const isOld = (askedAt: number) => Date.now() - askedAt >= oldAfterMs;

function describeKnowledge(askedAt: number | undefined, hasFailed: boolean): CalendarKnowledge {
  if (askedAt !== undefined && !isOld(askedAt)) return 'current';
  // Nobody may have wanted to know for a while: whoever does now has the cloud asked.
  return hasFailed && askedAt !== undefined ? 'failed' : 'asking';
}

/** Undefined when the cloud doesn't answer. */
async function fetchCalendarEvents(): Promise<SearchHit[] | undefined> {
  const now = Date.now();
  try {
    const answer = await getp('hvk-api').callApiV2('nzqGetCalendarEvents', {
      start_datetime: new Date(now - pastMs).toISOString(),
      end_datetime: new Date(now + aheadMs).toISOString(),
      include_ongoing: true,
      include_all_day: true,
      user_time_zone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    });
    return answer.events && normalizeApiCalendarEvents(answer.events);
  } catch (error) {
    log.errorRemoteNoPii('Failed to fetch calendar events', error);
    return undefined;
  }
}
