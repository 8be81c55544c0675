import { useSyncExternalStore } from 'react';
import type { ErrorReport } from './error-report.ts';
import { getRecentErrors, subscribeToRecentErrors } from './recent-errors.ts';

/** The error reports of this page, and those that it was told of, newest first. */
export function useRecentErrors(): readonly ErrorReport[] {
  return useSyncExternalStore(subscribeToRecentErrors, getRecentErrors);
}
