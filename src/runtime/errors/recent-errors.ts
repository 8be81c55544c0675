import type { ErrorReport } from './error-report.ts';

/** Reports that developers can look back at; older ones are forgotten. */
const limit = 100;

let recentErrors: readonly ErrorReport[] = [];
const subscribers = new Set<(reports: readonly ErrorReport[]) => void>();

export function addRecentError(report: ErrorReport): void {
  recentErrors = [report, ...recentErrors].slice(0, limit);
  for (const subscriber of [...subscribers]) subscriber(recentErrors);
}

/** The reports of this process, newest first. */
export function getRecentErrors(): readonly ErrorReport[] {
  return recentErrors;
}

/** Calls back at once and with each new report. Returns what ends it. */
export function subscribeToRecentErrors(
  callback: (reports: readonly ErrorReport[]) => void,
): () => void {
  const subscriber = (reports: readonly ErrorReport[]) => callback(reports);
  subscribers.add(subscriber);
  callback(recentErrors);
  return () => subscribers.delete(subscriber);
}
