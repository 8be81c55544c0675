import { readlinkSync } from 'node:fs';
import { constants, setPriority } from 'node:os';
import { basename } from 'node:path';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('native/linux/file-index');

/** Gives this thread, not the whole process, only the time that nobody else on the machine wants. */
export function yieldToOthers(): void {
  try {
    const thread = Number(basename(readlinkSync('/proc/thread-self')));
    setPriority(thread, constants.priority.PRIORITY_LOW);
  } catch (error) {
    log.warnLocal('Files are indexed with normal priority', error);
  }
}
