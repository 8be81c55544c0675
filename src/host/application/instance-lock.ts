import { DatabaseSync } from 'node:sqlite';

/**
 * Takes a lock that one process at a time can hold. The system itself ends it with the process, so
 * none is left over after a crash. Undefined when another process has it.
 *
 * Node has no file locks of its own, but its database has them on every system.
 */
export function takeLock(file: string): { release(): void } | undefined {
  const database = new DatabaseSync(file, { timeout: 0 });
  try {
    database.exec('BEGIN EXCLUSIVE');
  } catch (error) {
    database.close();
    const busy = 5;
    if (error instanceof Error && Reflect.get(error, 'errcode') === busy) return undefined;
    throw error;
  }
  return { release: () => database.close() };
}
