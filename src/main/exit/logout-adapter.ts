import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { LogoutAdapter } from '#services/logout/start-logout-service.ts';

/** A logout waits this long for the last metrics; they go on in the background. */
const FLUSH_LIMIT_MS = 1000;

const logger = tagged('main/exit');

export interface LogoutAdapterParameters {
  flushMetrics(): Promise<unknown>;
  /** Forgets who was signed in. */
  clearSignIn(): Promise<void>;
  restart(): Promise<void>;
}

/** Ends a logout. Only a revoked grant restarts the application by itself, and only once. */
export function createLogoutAdapter(parameters: LogoutAdapterParameters): LogoutAdapter {
  const { flushMetrics, clearSignIn, restart } = parameters;
  let isRestartRequested = false;
  const attempt = async (failure: string, step: () => Promise<void>): Promise<boolean> => {
    try {
      await step();
      return true;
    } catch (error) {
      isRestartRequested = false;
      logger.errorRemoteNoPii(failure);
      logger.errorLocal(failure, error);
      return false;
    }
  };

  return {
    async logout(reason) {
      await withTimeLimit(flushMetrics(), FLUSH_LIMIT_MS, 'Flush timed out').catch(
        (error: unknown) => {
          logger.logRemoteNoPii('Failed to flush metrics during logout', error);
        },
      );
      if (reason !== 'auto--invalid_grant' || isRestartRequested) return;
      isRestartRequested = true;
      if (await attempt('Failed to clear auth data before restart', clearSignIn)) {
        await attempt('Failed to restart after auth logout', restart);
      }
    },
  };
}
