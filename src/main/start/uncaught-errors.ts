/*
 * Passes uncaught exceptions and unhandled rejections of this process to the log and the crash
 * reporter.
 */
import { recordCrash, recordSessionStart } from '#runtime/errors/crash-free-rate.ts';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('main/uncaught-errors');

/** Reports what nobody has handled. The application goes on: most of it still works. */
export function followUncaughtErrors(): void {
  recordSessionStart('pelloc', 'main');
  // Without a listener Node would end the process here.
  process.on('uncaughtException', (error, origin) => {
    log.errorRemoteNoPii(`Uncaught Exception: ${origin}`, error);
    crashReporterClient.captureException(error, {
      extra: { origin, process: 'main' },
      tags: { errorType: 'uncaughtException' },
    });
    // Only exceptions are recorded as crashes; rejections are reported but not recorded.
    recordCrash('pelloc', 'main', error);
  });
  process.on('unhandledRejection', (reason) => {
    // Code can reject with any value: 'x' becomes an Error with the message 'x', so that both
    // receivers get an Error.
    const error = reason instanceof Error ? reason : new Error(String(reason));
    log.errorRemoteNoPii('Unhandled Promise Rejection', error);
    crashReporterClient.captureException(error, {
      extra: { process: 'main' },
      tags: { errorType: 'unhandledRejection' },
    });
  });
  log.infoRemoteNoPii('Uncaught error handlers have been set up for the main process');
}
