import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import type { Host } from '#host/host.ts';
import { i18n } from '#i18n/i18n.ts';
import { provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { BuildChannel } from '#runtime/environment-context.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import { withoutPath } from '#runtime/errors/without-path.ts';
import { registerPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { flushLogs } from '#runtime/logging/configure.ts';
import { logLevels } from '#runtime/logging/log-levels.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import type { LoggingService } from './contract.ts';
import { FileLogTransport } from './file-log-transport.ts';
import type { LogSinkEntry } from './log-sink.ts';
import { RemoteLogTransport } from './remote-log-transport.ts';

export interface LoggingServiceOptions {
  buildChannel: BuildChannel;
  /** Folder of the log files. */
  folder: string;
  dialogs: Pick<Host['dialogs'], 'saveFile'>;
  api: Pick<ApiClient, 'callApiV2'>;
  /**
   * What remote lines say of the user and the application: `version`, `platform`, `account_id`,
   * `team_id` and `sessionId`. Read anew for each line.
   */
  context: Readonly<Record<string, unknown>>;
}

/** Takes the log lines of all processes to files and to the cloud. */
export function startLoggingService(options: LoggingServiceOptions): Readonly<LoggingService> {
  const { buildChannel, folder, dialogs, api, context } = options;
  const remote = new RemoteLogTransport({
    send: (messages) => api.callApiV2('veskSettingsLog', { messages }),
    logStream: 'vesk-desktop',
    // The cloud tells builds apart by their versions.
    environment: 'production',
    context,
  });
  const files = new FileLogTransport({
    folder,
    sizeLimit: 5_000_000,
    fileLimit: 10,
    archive: promisify(gzip),
    dialogs,
  });
  const service = createLoggingService(
    [
      { sink: remote, level: logLevels.info, isRemote: true },
      { sink: files, level: logLevels.debug, isRemote: false },
    ],
    buildChannel === 'production' ? logLevels.silent : logLevels.debug,
  );
  const interval = buildSettings.remoteLogIntervalMs;
  registerPeriodicJob('service-logging/api/flush', interval, false, () => remote.flush(), false);
  // Whatever ends this process: its last lines reach the file, which needs no time.
  process.once('exit', () => void flushLogs());
  return provide('logging', service, { dependencies: [] });
}

export function createLoggingService(
  entries: readonly LogSinkEntry[],
  consoleLevel: number,
): LoggingService {
  return {
    transport(records) {
      for (const { sink, level, isRemote } of entries) {
        const selected = records.filter(
          (record) => levelOf(record.level) <= level && (record.remote === true || !isRemote),
        );
        if (selected.length > 0) sink.log(selected);
      }
    },
    getConsoleLogLevel: () => consoleLevel,
    async exportLogs() {
      try {
        await Promise.all(entries.map(({ sink }) => sink.exportLogs?.()));
      } catch (error) {
        reportNonFatalError(withoutPath(error), i18n.t('package_log_files_error'));
      }
    },
    async flush() {
      await Promise.all(entries.map(({ sink }) => sink.flush?.()));
    },
  };
}

const levels = new Map<string, number>(Object.entries(logLevels));

/** The level's number. Nothing takes lines of an unknown one. */
function levelOf(name: string): number {
  return levels.get(name) ?? Number.POSITIVE_INFINITY;
}
