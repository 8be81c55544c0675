import { asyncScheduler, defer, filter, map, type Observable, throttleTime } from 'rxjs';
import type { CoworkSessionState } from '#chat-model/cowork/session-state.ts';
import { type CoworkStateChange, diffCoworkState } from '#chat-model/cowork/state-change.ts';

/** Milliseconds. Nobody sees more than one state in a frame. */
const frameMs = 16;

/** What changes in a state, for windows: all of it first, and the last state in any case. */
export function changesOf<State extends Pick<CoworkSessionState, 'items' | 'planStepByItem'>>(
  changed: Observable<unknown>,
  read: () => State,
): Observable<CoworkStateChange<State>> {
  return defer(() => {
    let before: State | undefined;
    return changed.pipe(
      throttleTime(frameMs, asyncScheduler, { leading: true, trailing: true }),
      filter(() => read() !== before),
      map(() => {
        const state = read();
        const change = diffCoworkState(before, state);
        before = state;
        return change;
      }),
    );
  });
}
