import type { Observable } from 'rxjs';

/** Switches of a page for developers, off after each load. Every page offers them. */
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
