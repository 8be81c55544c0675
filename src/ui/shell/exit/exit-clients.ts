import { atom, getDefaultStore } from 'jotai';
import { getp } from '#mesh/services.ts';
import type { LogoutReason } from '#services/logout/contract.ts';

type ExitKind = 'restart' | 'quit' | 'logout' | 'quit_and_reset';

/** For what this window is about to go. */
export const leavingAtom = atom<ExitKind>();

/** Signing out on the desktop also empties the stores and starts the application again. */
export function exitApp(kind: 'restart' | 'quit'): Promise<void>;
export function exitApp(kind: 'logout' | 'quit_and_reset', reason: LogoutReason): Promise<void>;
export async function exitApp(kind: ExitKind, reason: LogoutReason | '' = ''): Promise<void> {
  getDefaultStore().set(leavingAtom, kind);
  try {
    await getp('setting-actions').exit(kind, reason as LogoutReason);
  } catch (error) {
    getDefaultStore().set(leavingAtom, undefined);
    throw error;
  }
}

export function manualCheckForUpdates(): Promise<void> {
  return getp('setting-actions').manualCheckForUpdates();
}

/** Where nothing has to start again. On the desktop `exitApp` signs out. */
export function performLogout(reason: LogoutReason): Promise<void> {
  return getp('logout').logout(reason);
}
