import { Observable } from 'rxjs';
import { buildSettings } from '#runtime/build-settings.ts';
import { coalesceRuns } from '#runtime/coalesce-runs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { coworkChannel } from './cowork-channel.ts';
import { type FeedSignal, failuresUntilLost } from './feed-signal.ts';
import { eventPages } from './session-history.ts';

const log = tagged('cowork-agent');

/** Asks for the events of a session again and again, and at once when the user's channel moves. */
export function pollEvents(sessionId: string, after: string | undefined): Observable<FeedSignal> {
  return new Observable((subscriber) => {
    let revision = after;
    let failures = 0;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const fetchNews = async () => {
      try {
        for await (const events of eventPages(sessionId, undefined, revision)) {
          if (subscriber.closed) return;
          for (const event of events) {
            revision = event.revision ?? revision;
            subscriber.next({ type: 'event', event });
          }
        }
        failures = 0;
        subscriber.next({ type: 'connection', isLost: false });
      } catch (error) {
        log.debug('Polling error', error);
        failures += 1;
        if (failures >= failuresUntilLost) subscriber.next({ type: 'connection', isLost: true });
      }
    };
    /** Who calls during a run gets another one: what woke it may have come too late for the first. */
    const poll = coalesceRuns(async () => {
      clearTimeout(timer);
      if (subscriber.closed) return;
      await fetchNews();
      clearTimeout(timer);
      if (!subscriber.closed) timer = setTimeout(poll, buildSettings.coworkPollIntervalMs);
    });
    log.infoRemoteNoPii('Starting event polling');
    void poll();
    const waking = coworkChannel.subscribe(() => void poll());
    return () => {
      clearTimeout(timer);
      waking.unsubscribe();
    };
  });
}
