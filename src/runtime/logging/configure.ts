import { getp } from '#mesh/services.ts';
import { batchedIntervalFunc } from '#runtime/batched-interval.ts';
import { isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { consoleReporter, writeToConsole } from './console-reporter.ts';
import { hostLogForwarder } from './host-log-forwarder.ts';
import { logLevels } from './log-levels.ts';
import type { LogRecord } from './log-record.ts';
import { logServiceReporter } from './log-service-reporter.ts';
import { startReporting } from './logger.ts';
import { otherSideReporter } from './other-side-reporter.ts';

/** Longest time that a line waits before it leaves this process. */
const BATCH_INTERVAL_MS = 1000;

/** Time for the lines that were just sent to arrive at the service. */
const ARRIVAL_TIME_MS = 100;

const logging = getp('logging');

const sendLine = batchedIntervalFunc<LogRecord>((records) => {
  // A lost batch stays lost: logging that it failed would only make the next.
  logging.transport(records).catch(() => {});
}, BATCH_INTERVAL_MS);

/**
 * Starts to bring log lines to where they belong, and returns at once. Called once in each process,
 * when its environment context is known. Lines logged before are delivered then.
 */
export function configureLogReporters(): void {
  logging.getConsoleLogLevel().then(report, (error: unknown) => {
    writeToConsole('warn', 'failed to get current log level, using default ("debug")', error);
    report(logLevels.debug);
  });
}

/**
 * Brings every line of this process to its files and, where it may, to the cloud. Fails when the
 * logging service doesn't answer.
 */
export async function flushLogs(): Promise<void> {
  sendLine(undefined, true);
  await new Promise((resolve) => setTimeout(resolve, ARRIVAL_TIME_MS));
  await logging.flush();
}

function report(consoleLevel: number): void {
  startReporting([
    logServiceReporter(sendLine),
    consoleReporter(consoleLevel),
    otherSideReporter(consoleLevel),
    ...(isEmbeddedDesktopExperience() ? [hostLogForwarder(logLevels.debug)] : []),
  ]);
}
