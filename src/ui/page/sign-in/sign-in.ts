import { atom, useAtomValue } from 'jotai';
import { tap } from 'rxjs';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { notifyLogout } from '#runtime/service-clients/kqz-bridge.ts';
import type { Account, SignInState } from '#services/vesk-auth/contract.ts';
import { followed } from '../followed.ts';

/** "initializing" until the sign-in worker has answered. */
export type SignInStatus = 'initializing' | SignInState['status'];

const log = tagged('sign-in');

const signInAtom = followed(() => {
  let last: SignInStatus = 'initializing';
  return get('vesk-auth')
    .listenForSignIn()
    .pipe(
      tap(({ status }) => {
        if (status === last) return;
        last = status;
        reportStatus(status);
      }),
    );
});

const statusAtom = atom((get): SignInStatus => get(signInAtom)?.status ?? 'initializing');
const isSignedInAtom = atom((get) => get(signInAtom)?.isSignedIn);
/** For states that follow from who is signed in. */
export const accountAtom = atom((get) => get(signInAtom)?.account);

/** The user comes from the sign-in screen of this window: the page takes the keyboard, once. */
export const isFromSignInAtom = atom(false);

/** How far the sign-in is. */
export function useAuthStatus(): SignInStatus {
  return useAtomValue(statusAtom);
}

/** Undefined until it is known. While a new sign-in is under way the last answer stays. */
export function useIsSignedIn(): boolean | undefined {
  return useAtomValue(isSignedInAtom);
}

/** Who is signed in; undefined when nobody is, or until it is known. */
export function useAccount(): Account | undefined {
  return useAtomValue(accountAtom);
}

/** What the user is called in greetings; empty until it is known. */
export function useCurrentAccountName(): string {
  const { familiar_name, given_name } = useAccount()?.name ?? {};
  return familiar_name || given_name || '';
}

function reportStatus(status: SignInStatus): void {
  log.infoRemoteNoPii(`AuthenticationStatus: ${status}`);
  if (status !== 'none') return;
  // Another site may show the interface as a part of its own.
  notifyLogout().catch((error: unknown) =>
    log.warnRemoteNoPii('Failed to tell the embedding page of the logout', error),
  );
}
