import { defer, distinctUntilChanged, filter, type Observable, Subject, startWith } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import type { AuthState } from './contract.ts';

const log = tagged('service-auth');

/** Tells everybody how far the sign-in is. */
export class AuthStates {
  readonly #states$ = new Subject<AuthState>();
  #last: AuthState | undefined;

  /** Each time that there are new tokens, also when there were some before. */
  readonly completions$: Observable<AuthState> = this.#states$.pipe(
    filter(({ status }) => status === 'complete'),
  );

  /** Undefined while nothing has been announced. */
  get last(): AuthState | undefined {
    return this.#last;
  }

  announce(state: AuthState): void {
    log.infoRemoteNoPii('emitAuthenticationState', JSON.stringify(state));
    this.#last = state;
    this.#states$.next(state);
  }

  /** The last announced state first, undefined without one, then what `listen` gives. */
  follow(): Observable<AuthState | undefined> {
    return defer(() => this.listen().pipe(startWith(this.#last)));
  }

  /** States that are announced from now on, without repeats. */
  listen(): Observable<AuthState> {
    return this.#states$.pipe(distinctUntilChanged(isEqual));
  }
}

function isEqual(one: AuthState, other: AuthState): boolean {
  return one.status === other.status && errorOf(one) === errorOf(other);
}

function errorOf(state: AuthState): string | undefined {
  return state.status === 'error' ? state.error : undefined;
}
