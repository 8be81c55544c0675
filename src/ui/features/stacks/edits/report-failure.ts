import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('stacks-hooks');

/** Tells the makers of a failure that the user learns of in other words. */
export function reportStackFailure(
  message: string,
  error: unknown,
  extra?: Readonly<Record<string, unknown>>,
): void {
  log.errorRemoteNoPii(message, error);
  if (!hasCrashReporterClient()) return;
  crashReporterClient.captureException(ensureErrorObject(error), extra && { extra });
}
