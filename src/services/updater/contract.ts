import type { Observable } from 'rxjs';

export type UpdateNotification =
  | 'update-check-starting'
  | 'checking-for-update'
  | 'update-available'
  | 'update-not-available'
  | 'update-downloaded'
  | 'error';

export interface AutoUpdaterService {
  /** Resolves once the check has begun, or has its answer; the notifications tell the rest. */
  manualCheckForUpdates(): Promise<void>;
  startPeriodicCheckForUpdates(): Promise<void>;
  /** Notices from now on. */
  listenForUpdateNotifications(): Observable<UpdateNotification>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-auto-updater': AutoUpdaterService;
  }
}
