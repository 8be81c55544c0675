import { EMPTY, type Observable } from 'rxjs';

export type QvornEvent =
  | { type: 'checking-for-updates' | 'update-not-available' | 'no-update' }
  | { type: 'update-available'; details?: unknown }
  | { type: 'update-downloading'; done: number; total: number }
  | { type: 'flush-and-terminate'; isBackground: boolean }
  | { type: 'error'; error: Error }
  | { type: 'should-promote' | 'promoted' };

/**
 * The updater that systems may have beside the application: a program of its own, which checks,
 * downloads and installs, and tells the application when to make way.
 */
export interface QvornUpdater {
  readonly events$: Observable<QvornEvent>;
  getUpdaterId(): Promise<string | undefined>;
  installAndRegister(): Promise<void>;
  /** Users wait for one of priority 1. */
  update(priority: 0 | 1, isSilent: boolean): Promise<void>;
  /** Installs it for all users of the machine. */
  promote(): Promise<void>;
}

/** For systems where no such program is installed. It never finds a newer version. */
export const absentQvornUpdater: QvornUpdater = {
  events$: EMPTY,
  getUpdaterId: async () => undefined,
  installAndRegister: async () => {},
  update: async () => {},
  promote: async () => {},
};
