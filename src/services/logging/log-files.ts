import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { compareValues } from '#runtime/compare-values.ts';

/** The log files in the folder by name, newest first. Other files there are none of ours. */
export function listLogFiles(folder: string): string[] {
  return findLogFiles(folder).map(({ name }) => name);
}

/**
 * Path of the file that lines go to now: today's last one, or the next when that has reached the size
 * limit. Days are those of UTC.
 */
export function chooseLogFile(folder: string, sizeLimit: number): string {
  const today = new Date().toISOString().slice(0, 10);
  const last = findLogFiles(folder).find(({ date }) => date === today);
  const isFull = last && statSync(join(folder, last.name)).size >= sizeLimit;
  const index = last ? last.index + (isFull ? 1 : 0) : 0;
  return join(folder, `${today}.${index}.log`);
}

function findLogFiles(folder: string) {
  return readdirSync(folder)
    .flatMap((name) => {
      const [, date, digits] = /^(\d{4}-\d\d-\d\d)\.(\d+)\.log$/.exec(name) ?? [];
      return date ? [{ name, date, index: Number(digits) }] : [];
    })
    .sort((a, b) => compareValues(b.date, a.date) || b.index - a.index);
}
