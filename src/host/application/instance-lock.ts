import { truncateSync } from 'node:fs';
import { DatabaseSync } from 'node:sqlite';

/**
 * Takes a lock that one process at a time can hold. The system itself ends it with the process, so
 * none is left over after a crash. Undefined when another process has it.
 *
 * Node has no file locks of its own, but its database has them on every system.
 */
export function takeLock(file: string): { release(): void } | undefined {
  try {
    return lock(file);
  } catch (error) {
    if (!isDamaged(error)) throw error;
    // The file never holds anything. Emptied, not replaced: another start may just be locking it.
    truncateSync(file);
    return lock(file);
  }
}

function lock(file: string): { release(): void } | undefined {
  const database = new DatabaseSync(file, { timeout: 0 });
  try {
    database.exec('BEGIN EXCLUSIVE');
  } catch (error) {
    database.close();
    const busy = 5;
    if (resultCode(error) === busy) return undefined;
    throw error;
  }
  return { release: () => database.close() };
}

function isDamaged(error: unknown): boolean {
  const malformed = 11;
  const noDatabase = 26;
  return [malformed, noDatabase].includes(resultCode(error));
}

/** Without the higher bits, which tell more about it. */
function resultCode(error: unknown): number {
  return error instanceof Error ? Number(Reflect.get(error, 'errcode')) & 0xff : 0;
}
