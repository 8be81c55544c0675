import { deepEqual } from 'fast-equals';
import { Subject } from 'rxjs';
import type { SearchHit } from '#api/records/search-hit.ts';
import { normalizeApiCalendarEvents } from '#meeting-model/api-events.ts';
import { getp, provide } from '#mesh/services.ts';
import { registerPeriodicJob, unregisterPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';

const log = tagged('service-calendar-events');

const minuteMs = 60_000;
const pastMs = 10 * minuteMs;
const aheadMs = 12 * 60 * minuteMs;
const refreshIntervalMs = 5 * minuteMs;
const jobName = 'refreshCalendarEvents';

/** @param namespace keeps the calendar over restarts. */
export function startCalendarEventsService(namespace: KvNamespace) {
  const storage = new StorageWithDefaults<{ events: SearchHit[] | undefined }>(namespace, {
    events: undefined,
  });
  const updates = new Subject<SearchHit[]>();
  let latest: SearchHit[] | undefined;
  /** Counts the users: what was asked for one isn't kept for the next. */
  let sessions = 0;

  const refreshCalendarEvents = async () => {
    const session = sessions;
    const events = await fetchCalendarEvents();
    if (!events || session !== sessions || deepEqual(events, latest)) return;
    latest = events;
    // Who hears of them may read them at once, and hears of them also when they can't be stored.
    const stored = storage.set('events', events);
    updates.next(events);
    await stored;
  };

  registerLogoutCallback('calendar-events', async () => {
    log.debug('Handling logout in calendar events service');
    sessions++;
    latest = undefined;
    await storage.clear();
    log.debug('Done handling logout in calendar events service');
  });

  return provide(
    'calendar-events',
    {
      getCachedCalendarEvents: () => storage.get('events'),
      calendarEventsUpdates: () => updates,
      refreshCalendarEvents,
      startRefreshCalendarEvents: () =>
        registerPeriodicJob(jobName, refreshIntervalMs, true, refreshCalendarEvents),
      stopRefreshCalendarEvents: () => unregisterPeriodicJob(jobName),
    },
    { dependencies: ['hvk-api'] },
  );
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
