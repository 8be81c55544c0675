import { catchError, EMPTY, type Observable, of, scan, throwError } from 'rxjs';
import { isApiResponseError } from '#api/api-response-error.ts';
import { applyCoworkChange, type CoworkStateChange } from '#chat-model/cowork/state-change.ts';
import type { CoworkTurnState } from '#chat-model/cowork/turn-state.ts';
import { get } from '#mesh/services.ts';
import { followedBy } from '#ui/page/followed.ts';

/**
 * One turn of a cowork session, by the JSON of both ids. Null when the cloud doesn't tell, as of a session
 * that was deleted.
 */
export const coworkTurnAtom = followedBy(
  (ids: string): Observable<CoworkTurnState | null | undefined> => {
    const [sessionId, turnId]: string[] = JSON.parse(ids);
    if (!sessionId || !turnId) return EMPTY;
    return get('cowork-agent')
      .sessionObserveTurnState({ sessionId, turnId })
      .pipe(
        scan(fold, undefined),
        catchError((error: unknown) =>
          isApiResponseError(error) ? of(null) : throwError(() => error),
        ),
      );
  },
);

function fold(
  state: CoworkTurnState | undefined,
  change: CoworkStateChange<CoworkTurnState>,
): CoworkTurnState {
  return applyCoworkChange(state, change);
}
