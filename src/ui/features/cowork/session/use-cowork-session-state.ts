/*
 * Opens a session through the agent service and folds the changes that it streams into one state
 * for React. The session is ensured first, then observed under the id that came back, and `scan`
 * applies each change to the state before it. Progress is stored with a key, so what belongs to an
 * earlier session or attempt reads as 'opening'. `retry` raises the attempt, which changes the key
 * and subscribes anew.
 */
import { useCallback, useEffect, useState } from 'react';
import { defer, from, map, type Observable, scan, switchMap } from 'rxjs';
import type { CoworkSessionState } from '#chat-model/cowork/session-state.ts';
import { applyCoworkChange, type CoworkStateChange } from '#chat-model/cowork/state-change.ts';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { simulateFailure } from '../page/developer-switches.ts';
import { noteFailure, tellFailure } from '../page/report.ts';

export type SessionProgress =
  { status: 'opening' } | { status: 'failed' } | { status: 'open'; state: CoworkSessionState };

const opening: SessionProgress = { status: 'opening' };

/** Opens a session and follows it. */
export function useCoworkSessionState(sessionId: string): {
  progress: SessionProgress;
  /** Opens the session anew after a failure. */
  retry: () => void;
} {
  const [attempt, setAttempt] = useState(0);
  const [progress, setProgress] = useState<{ key: string } & SessionProgress>();
  // A retry of session 'a' goes from '0 a' to '1 a': the effect runs again, and the old failure no
  // longer matches.
  const key = `${attempt} ${sessionId}`;
  useEffect(() => {
    // Belongs to this subscription alone. It tells an error before the first state, which makes
    // the page fail, from a later one, which leaves the last state standing.
    let isOpen = false;
    const subscription = followSession(sessionId).subscribe({
      next(state) {
        isOpen = true;
        setProgress({ key, status: 'open', state });
      },
      error(error: unknown) {
        // What was seen last stays.
        if (isOpen) return tellFailure('cowork_session_stream_error', error);
        setProgress({ key, status: 'failed' });
        noteFailure('Error initializing cowork session', error);
      },
    });
    return () => subscription.unsubscribe();
  }, [sessionId, key]);
  return {
    progress: progress?.key === key ? progress : opening,
    retry: useCallback(() => setAttempt((count) => count + 1), []),
  };
}

function followSession(sessionId: string): Observable<CoworkSessionState> {
  return followStream(() =>
    defer(() => {
      // Within `defer`, a throw reaches the subscriber as an error of the stream, and each new
      // subscription ensures the session again.
      simulateFailure('sessionInit');
      return from(getp('cowork-agent').sessionEnsure(sessionId));
    }).pipe(
      switchMap((id) => get('cowork-agent').sessionObserveState(id)),
      map((change, index) => {
        // A stream breaks only when there is something to lose.
        if (index > 0) simulateFailure('sessionStream');
        return change;
      }),
      scan<Change, CoworkSessionState, undefined>(fold, undefined),
    ),
  );
}

type Change = CoworkStateChange<CoworkSessionState>;

/**
 * `scan` has the seed `undefined`, so the first change comes through here too. Without a seed it
 * would be emitted as if it were a state.
 */
function fold(state: CoworkSessionState | undefined, change: Change): CoworkSessionState {
  return applyCoworkChange(state, change);
}
