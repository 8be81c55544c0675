import { Component, type ReactNode } from 'react';
import { currentRoutePath, normalizeRouteForLogging } from '#analytics/events/normalize-route.ts';
import { recordCrash } from '#runtime/errors/crash-free-rate.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { FailurePage } from './pages/failure-page.tsx';
import { processName } from './start/window-kind.ts';

/** Without it a failure outside of the pages would leave an empty window. */
export class CrashBoundary extends Component<{ children: ReactNode }, { hasFailed: boolean }> {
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
    return this.state.hasFailed ? <FailurePage /> : this.props.children;
  }
}
