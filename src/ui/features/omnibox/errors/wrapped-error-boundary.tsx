import { Component, type ErrorInfo, type ReactNode } from 'react';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import {
  boundaryTag,
  describeError,
  isChunkLoadError,
  reloadOnChunkLoadFailure,
} from './reload-on-chunk-load-failure.ts';

export interface WrappedErrorBoundaryProps {
  children: ReactNode;
  /** What reports call the boundary. */
  errorBoundaryName: string;
  /** Stands in place of the feature that has failed. */
  fallback: ReactNode;
  /** Reports the failure; without it the boundary does. */
  onError?: (error: Error, info: { componentStack: string }) => void;
}

/** Around a feature: when it can't be drawn, the rest of the page goes on. */
export class WrappedErrorBoundary extends Component<
  WrappedErrorBoundaryProps,
  { hasFailed: boolean }
> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(thrown: unknown, { componentStack }: ErrorInfo): void {
    const { errorBoundaryName: name, onError } = this.props;
    const error = ensureErrorObject(thrown);
    const tags = { error_boundary: boundaryTag(name) };
    if (isChunkLoadError(error)) {
      if (getEnvironmentContext()?.surface === 'web') {
        reloadOnChunkLoadFailure(error, name);
        return;
      }
      const report = new Error('ChunkLoadError in non web context');
      crashReporterClient.captureException(report, { tags, extra: describeError(error) });
    }
    if (onError) {
      onError(error, { componentStack: componentStack ?? '' });
      return;
    }
    const info = 'No onError handler provided to wrapped error boundary';
    crashReporterClient.captureException(error, { tags, extra: { ...describeError(error), info } });
  }

  override render(): ReactNode {
    return this.state.hasFailed ? this.props.fallback : this.props.children;
  }
}
