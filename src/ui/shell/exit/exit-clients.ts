import { atom, getDefaultStore } from 'jotai';
import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import { forgetSignIn } from '../login/last-sign-in.ts';
import { askToLoseChanges, sendUnsentChanges } from './sign-out-question.tsx';

type ExitKind = 'restart' | 'quit' | 'logout' | 'quit_and_reset';

/** For what this window is about to go. */
export const leavingAtom = atom<ExitKind | 'saving_before_logout'>();

/**
 * Signing out on the desktop also empties the stores and starts the application again. What the cloud hasn't got
 * yet is sent before; if that fails, the user may stay.
 */
export function exitApp(kind: 'restart' | 'quit'): Promise<void>;
export function exitApp(kind: 'logout' | 'quit_and_reset', reason: LogoutReason): Promise<void>;
export async function exitApp(kind: ExitKind, reason: LogoutReason | '' = ''): Promise<void> {
  const store = getDefaultStore();
  if (kind === 'logout' || kind === 'quit_and_reset') {
    store.set(leavingAtom, kind === 'logout' ? 'saving_before_logout' : kind);
    const unsentCount = await sendUnsentChanges();
    if (unsentCount > 0) {
      store.set(leavingAtom, undefined);
      if (!(await askToLoseChanges(unsentCount))) return;
    }
  }
  store.set(leavingAtom, kind);
  if (reason) forgetSignIn();
  try {
    await getp('setting-actions').exit(kind, reason as LogoutReason);
  } catch (error) {
    store.set(leavingAtom, undefined);
    throw error;
  }
}

export function manualCheckForUpdates(): Promise<void> {
  return getp('setting-actions').manualCheckForUpdates();
}

/** On the web, nothing has to be emptied or to start again. */
export function signOut(reason: LogoutReason): Promise<void> {
  const isOnWeb = getEnvironmentContext()?.surface === 'web';
  return isOnWeb ? getp('logout').logout(reason) : exitApp('logout', reason);
}
