import { existsSync, renameSync, statSync } from 'node:fs';
import { DatabaseSync } from 'node:sqlite';

/** A database has two more files beside it. */
const endings = ['', '-wal', '-shm'];

/**
 * Moves the files of a store aside when they are what keeps it from being opened: otherwise no start
 * would succeed again. False for any other failure, such as a full disk.
 */
export function setAsideIfDamaged(file: string, error: unknown): boolean {
  const files = endings.map((ending) => file + ending).filter((path) => existsSync(path));
  if (!isDamage(error) && !files.some((path) => statSync(path).isDirectory())) return false;
  const time = Date.now();
  for (const path of files) renameSync(path, `${path}.${time}.corrupt`);
  return true;
}

/** After a run that didn't close its store: what is damaged inside may show only weeks later. */
export function checkUnclosedStore(file: string): void {
  if (!existsSync(`${file}-wal`)) return;
  const database = new DatabaseSync(file, { timeout: 5000 });
  try {
    const [row] = database.prepare('PRAGMA quick_check(1)').all();
    if (row?.quick_check !== 'ok') throw new DamagedStoreError(String(row?.quick_check));
  } finally {
    database.close();
  }
}

class DamagedStoreError extends Error {}

function isDamage(error: unknown): boolean {
  const malformed = 11;
  const noDatabase = 26;
  if (error instanceof DamagedStoreError) return true;
  // Without the higher bits, which tell more about it.
  const code = error instanceof Error ? Number(Reflect.get(error, 'errcode')) & 0xff : 0;
  return code === malformed || code === noDatabase;
}
