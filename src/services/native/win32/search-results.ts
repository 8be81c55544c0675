import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { LocalFileEntry } from '../contract.ts';

const log = tagged('native/utils/win32');

/** The files that a script has printed. PowerShell prints a single row without its list. */
export function getParsedSearchResults(value: unknown): LocalFileEntry[] {
  const rows: readonly unknown[] = Array.isArray(value) ? value : value == null ? [] : [value];
  return rows.flatMap((row) => {
    try {
      return [toEntry(row)];
    } catch (error) {
      log.errorLocal('Error parsing Winodws Local File Search Result Item', error);
      return [];
    }
  });
}

function toEntry(row: unknown): LocalFileEntry {
  if (!isRecord(row)) throw new Error('Not a row');
  const text = (column: string) => {
    const value = row[column];
    return typeof value === 'string' ? value : '';
  };
  const isFolder = text('SYSTEM.ITEMTYPE') === 'Directory';
  const type = text('SYSTEM.FILEEXTENSION').slice(1) || (isFolder ? 'folder' : '');
  const mediaType = text('SYSTEM.MIMETYPE');
  return {
    filename: text('SYSTEM.ITEMNAME') || `.${type}`,
    path: text('SYSTEM.ITEMFOLDERPATHDISPLAY'),
    type,
    itemTypes: mediaType ? [mediaType] : [],
    lastUpdated: toTime(row['SYSTEM.DATEMODIFIED']),
    lastUsed: toTime(row['SYSTEM.DATEACCESSED']),
    size: Number(row['SYSTEM.SIZE']) || 0,
  };
}

/** From "/Date(1700000000000)/", which counts in the time of the machine's zone. */
function toTime(value: unknown): number {
  if (value == null) return 0;
  if (typeof value !== 'string') throw new Error('Not a time');
  const time = Number(/-?\d+/.exec(value)?.[0] ?? 0);
  if (!time) return 0;
  const now = new Date();
  const local = time - now.getTimezoneOffset() * 60_000;
  return Math.min(local, now.getTime());
}
