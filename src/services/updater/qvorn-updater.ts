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
  /** The application's files are being replaced. */
  isInstalling(): boolean;
  installAndRegister(): Promise<void>;
  /** Users wait for one of priority 1. */
  update(priority: 0 | 1, isSilent: boolean): Promise<void>;
  /** Installs it for all users of the machine. */
  promote(): Promise<void>;
}

/** The way to that program, for the life of this process. */
export interface QvornContext {
  /** Gives the same updater each time. */
  getAutoUpdater(): QvornUpdater;
}

/**
 * Ends this process if that program is replacing the application at this moment: it starts the new one
 * itself. Without such a program the start goes on.
 */
export function crashIfInstalling(context = getQvornContext()): void {
  if (context.getAutoUpdater().isInstalling()) process.exit(0);
}

export function getQvornContext(): QvornContext {
  return absentContext;
}

/** For systems where no such program is installed. It never finds a newer version. */
export const absentQvornUpdater: QvornUpdater = {
  events$: EMPTY,
  getUpdaterId: async () => undefined,
  isInstalling: () => false,
  installAndRegister: async () => {},
  update: async () => {},
  promote: async () => {},
};

const absentContext: QvornContext = { getAutoUpdater: () => absentQvornUpdater };
