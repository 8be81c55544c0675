import type { Observable } from 'rxjs';

/** What the user's team allows with stacks. Runs in the main process. */
export interface StackAdminSettingsService {
  /** Whether stacks may have public links: now and after each change. True until the cloud says no. */
  isPublicSharingAllowed(refresh?: boolean): Observable<boolean>;
  refreshPublicSharingStatus(): Promise<void>;
  /** Looks at it again now and then. */
  startUpdateStackAdminSettings(): void;
  cancelUpdateStackAdminSettings(): void;
}

declare module '#mesh/services.ts' {
  interface Services {
    'stack-admin-settings': StackAdminSettingsService;
  }
}
