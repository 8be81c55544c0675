/*
 * Keeps two on/off states in memory, both off at the start, and offers them as a service: whoever
 * listens gets the current state at once and then every flip, since a BehaviorSubject replays its
 * last value.
 */
import { BehaviorSubject } from 'rxjs';
import { provide } from '#mesh/services.ts';
import type { DevtoolsService } from '#services/pelloc-devtools/contract.ts';

/** Starts this page's switches for developers. */
export function startDevtoolsService() {
  const analyticsLogs = new BehaviorSubject(false);
  const traceAnnotator = new BehaviorSubject(false);
  const service: DevtoolsService = {
    listenAnalyticsLogsToggle: () => analyticsLogs,
    toggleAnalyticsLogs: async () => analyticsLogs.next(!analyticsLogs.value),
    listenTraceAnnotatorToggle: () => traceAnnotator,
    toggleTraceAnnotator: async () => traceAnnotator.next(!traceAnnotator.value),
  };
  return provide('pelloc-devtools', service, { dependencies: [] });
}
