import type { Observable } from 'rxjs';

export type UpdateNotification =
  | { type: 'checking-for-update' }
  | { type: 'update-check-starting' }
  | { type: 'update-available'; version?: string }
  | { type: 'update-not-available' }
  | { type: 'update-downloaded'; version?: string }
  | { type: 'download-progress'; percent: number }
  | { type: 'error'; message: string };

export interface AutoUpdaterService {
  manualCheckForUpdates(): Promise<void>;
  startPeriodicCheckForUpdates(): void;
  /** From now on. */
  listenForUpdateNotifications(): Observable<UpdateNotification>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-auto-updater': AutoUpdaterService;
  }
}
