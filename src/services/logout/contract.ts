import type { Observable } from 'rxjs';

/** Who asked for it and why, such as "user--avatar_button" or "auto--invalid_grant". */
export type LogoutReason = `${string}--${string}`;

/** Signs the user out: tells every registered service and waits for its clean-up. */
export interface LogoutService {
  logout(reason: LogoutReason): Promise<void>;
  /** Emits the reason of each logout from now on. Use `registerLogoutCallback` instead. */
  registerService(serviceName: string): Observable<LogoutReason>;
  completeService(serviceName: string): void;
}

declare module '#mesh/services.ts' {
  interface Services {
    logout: LogoutService;
  }
}
