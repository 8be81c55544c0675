import { combineLatest, map, type Observable } from 'rxjs';
import type { AuthStates } from './auth-states.ts';
import type { Account, SignInState } from './contract.ts';

/** How far the sign-in is and whose it is, as one state. */
export function followSignInState(
  states: AuthStates,
  account$: Observable<Account | undefined>,
): Observable<SignInState> {
  return combineLatest([states.follow(), account$]).pipe(
    map(([state, account]) => {
      // Nothing has been announced in this run: the user came back, or nobody did.
      const status = state?.status ?? (account ? 'complete' : 'none');
      const isSignedIn = status === 'complete' || (status !== 'none' && account !== undefined);
      return { status, isSignedIn, ...(account && isSignedIn && { account }) };
    }),
  );
}
