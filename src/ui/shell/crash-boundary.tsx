import { Component, type ReactNode } from 'react';
import { currentRoutePath, normalizeRouteForLogging } from '#analytics/events/normalize-route.ts';
import { recordCrash } from '#runtime/errors/crash-free-rate.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { GenericErrorPage } from './pages/generic-error-page.tsx';
import { processName } from './start/window-kind.ts';

export interface CrashBoundaryProps {
  children: ReactNode;
  /** In place of what has failed; a page that says so when it is missing. */
  fallback?: ReactNode;
}

/** Without it a failure outside of the pages would leave an empty window. */
export class CrashBoundary extends Component<CrashBoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(thrown: unknown): void {
    const error = ensureErrorObject(thrown);
    reportLogOnlyError(error, 'The window could not be drawn');
    recordCrash('pelloc', processName, error, {
      path: normalizeRouteForLogging(currentRoutePath()),
    });
  }

  override render(): ReactNode {
    const { children, fallback = <GenericErrorPage /> } = this.props;
    return this.state.hasFailed ? fallback : children;
  }
}
