import { atom, getDefaultStore, useAtomValue } from 'jotai';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { AuthState } from '#services/vesk-auth/contract.ts';
import { notifyLogout } from './kqz-bridge.ts';

export type AuthStatus = 'initializing' | AuthState['status'];

const log = tagged('useHavlundAuthentication');
const authStatusAtom = atom<AuthStatus>('initializing');
const isSignedInAtom = atom<boolean | undefined>(undefined);
let isWatching = false;

/** How far the sign-in is. */
export function useAuthStatus(): AuthStatus {
  return useAtomValue(authStatusAtom);
}

/** Undefined until it is known. While a new sign-in is under way the last answer stays. */
export function useIsSignedIn(): boolean | undefined {
  return useAtomValue(isSignedInAtom);
}

/** Follows the sign-in while the page lasts. Only the first call does anything. */
export async function initAuthStatus(): Promise<void> {
  if (isWatching) return;
  isWatching = true;
  // First, because nothing is announced twice: a link that starts the application signs the user in
  // while its pages are still asking who they are.
  let isDecided = false;
  followStream(() => get('vesk-auth').listen()).subscribe(({ status }) => {
    isDecided ||= status === 'complete' || status === 'none';
    setAuthStatus(status);
  });
  const account = await getp('vesk-auth')
    .getCurrentAccount()
    .catch(() => undefined);
  if (!isDecided) setAuthStatus(account ? 'complete' : 'none');
  getp('vesk-auth')
    .checkAndRefreshAccessToken()
    .catch((error: unknown) => log.warnRemoteNoPii('Failed to refresh the access token', error));
}

export function setAuthStatus(status: AuthStatus): void {
  const store = getDefaultStore();
  store.set(authStatusAtom, status);
  void log.infoRemoteNoPii(`AuthenticationStatus: ${status}`);
  if (status === 'complete') store.set(isSignedInAtom, true);
  if (status !== 'none') return;
  store.set(isSignedInAtom, false);
  void log.debug('auth status detected as logged out - notifying KQZ via iframe.');
  notifyLogout().catch((error: unknown) =>
    log.warnRemoteNoPii('Failed to tell the embedding page of the logout', error),
  );
}
