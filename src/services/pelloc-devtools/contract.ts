import type { Observable } from 'rxjs';

/** Switches of the main window for developers, off after each load. */
export interface DevtoolsService {
  /** The log of product events. The present state first. */
  listenAnalyticsLogsToggle(): Observable<boolean>;
  toggleAnalyticsLogs(): Promise<void>;
  listenTraceAnnotatorToggle(): Observable<boolean>;
  toggleTraceAnnotator(): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-devtools': DevtoolsService;
  }
}
