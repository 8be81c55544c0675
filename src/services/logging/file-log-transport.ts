import { appendFileSync, closeSync, mkdirSync, openSync, rmSync, statSync } from 'node:fs';
import { readFile, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Host } from '#host/host.ts';
import { t } from '#i18n/i18n.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { withoutPath } from '#runtime/errors/without-path.ts';
import type { LogRecord } from '#runtime/logging/log-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { chooseLogFile, listLogFiles } from './log-files.ts';
import type { LogSink } from './log-sink.ts';
import { toLogJson } from './record-text.ts';

export interface FileLogTransportOptions {
  folder: string;
  /** Bytes above which the next file begins. */
  sizeLimit: number;
  /** Above this number of files the oldest are deleted. */
  fileLimit: number;
  /** Makes the contents of the file that the user saves. */
  archive: (text: string) => Promise<Uint8Array>;
  dialogs: Pick<Host['dialogs'], 'saveFile'>;
}

/** Failed writes of one run that the makers hear of. */
const ERROR_REPORT_LIMIT = 5;

const log = tagged('service-logging/file');

/**
 * Writes log lines to files that follow each other. It waits for each write: so the order is kept, and
 * the last lines are there however the process ends.
 */
export class FileLogTransport implements LogSink {
  private readonly options: FileLogTransportOptions;
  /** Of the file that lines go to; undefined when the next batch has to choose one. */
  private path: string | undefined;
  private isOpenFailing = false;
  private errorCount = 0;

  constructor(options: FileLogTransportOptions) {
    this.options = options;
  }

  log(records: readonly LogRecord[]): void {
    this.path ??= this.open();
    if (!this.path) return;
    try {
      // A sign-out may have deleted the folder.
      mkdirSync(this.options.folder, { recursive: true });
      appendFileSync(this.path, records.map((record) => `${toLogJson(record)}\n`).join(''));
      if (statSync(this.path).size > this.options.sizeLimit) this.path = undefined;
    } catch (error) {
      this.path = undefined;
      this.reportError(error);
    }
  }

  /** Asks the user where to, and does nothing when they cancel. */
  async exportLogs(): Promise<void> {
    const { folder, archive, dialogs } = this.options;
    const target = await dialogs.saveFile({
      title: t('file_dialog_save_logs'),
      defaultPath: `vesk-file-transport.${Date.now()}.log.gz`,
    });
    if (!target) return;
    const files = await Promise.all(
      listLogFiles(folder).map(async (name) => {
        const { mtimeMs } = await stat(join(folder, name));
        return { name, mtimeMs };
      }),
    );
    const names = files.sort((a, b) => a.mtimeMs - b.mtimeMs).map(({ name }) => name);
    log.infoRemoteNoPii('Exporting', names);
    const texts = await Promise.all(names.map((name) => readFile(join(folder, name), 'utf8')));
    const text = texts.join('\n');
    log.infoRemoteNoPii(`Concatenated ${text.split('\n').length} lines of logs`);
    log.infoRemoteNoPii('Saving log from file transport logger');
    await writeFile(target, await archive(text));
  }

  private open(): string | undefined {
    const { folder, sizeLimit } = this.options;
    try {
      mkdirSync(folder, { recursive: true });
      const path = chooseLogFile(folder, sizeLimit);
      closeSync(openSync(path, 'a'));
      this.removeOldFiles();
      this.isOpenFailing = false;
      return path;
    } catch (error) {
      // This very line leads to the next attempt, so it may not come each time.
      if (!this.isOpenFailing) {
        log.errorRemoteNoPii(`Failed to open new log file: ${withoutPath(error).message}`);
      }
      this.isOpenFailing = true;
      return undefined;
    }
  }

  private removeOldFiles(): void {
    const { folder, fileLimit } = this.options;
    const names = listLogFiles(folder);
    if (names.length <= fileLimit) return;
    log.debugLocal('log files at the start of cleanup:', names, 'max files:', fileLimit);
    for (const name of names.slice(fileLimit - 1)) {
      try {
        rmSync(join(folder, name));
      } catch (error) {
        const { message } = withoutPath(error);
        log.errorRemoteNoPii(
          `Failed to remove log file ${name}, ignoring and moving on: ${message}`,
        );
      }
    }
  }

  private reportError(error: unknown): void {
    if (this.errorCount >= ERROR_REPORT_LIMIT || !hasCrashReporterClient()) return;
    this.errorCount += 1;
    const count = this.errorCount;
    crashReporterClient.captureException(withoutPath(error), {
      tags: { component: 'file-transport', errorCount: String(count) },
      extra: {
        message: `File logging failed - error ${count}/${ERROR_REPORT_LIMIT}. After ${ERROR_REPORT_LIMIT} errors, this error will no longer be reported until app restart.`,
        remainingReports: ERROR_REPORT_LIMIT - count,
      },
    });
  }
}
