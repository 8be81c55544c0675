import { defer, type Observable, switchMap } from 'rxjs';
import { isFlagOn } from '#services/conversation/is-flag-on.ts';
import { pollEvents } from './event-poll.ts';
import { streamEvents } from './event-stream.ts';
import type { FeedSignal } from './feed-signal.ts';

/** What happens in a session after a revision, as soon as it happens. Never ends and never fails. */
export function followEvents(sessionId: string, after: string | undefined): Observable<FeedSignal> {
  return defer(() => isFlagOn('vesk_2026_05_29_cowork_streaming_events')).pipe(
    switchMap((isStreaming) =>
      isStreaming ? streamEvents(sessionId, after) : pollEvents(sessionId, after),
    ),
  );
}
