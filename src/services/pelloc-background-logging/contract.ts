import type { QepEvent } from '#services/product-logging/contract.ts';

/** Product events of the main process that belong to a page's session. Every page offers it. */
export interface BackgroundLoggingService {
  reportQepEvent(event: QepEvent): Promise<void>;
  /** A window came to the front. The reason goes into the event unchanged. */
  logForegroundVesk(reason: string, isLauncher?: boolean): Promise<void>;
  /** A window went away, which ends the session. */
  logCloseVesk(reason: string, isLauncher?: boolean): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-background-logging': BackgroundLoggingService;
  }
}
