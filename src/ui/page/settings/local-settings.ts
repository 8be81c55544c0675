import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Settings } from '#services/settings/contract.ts';

const log = tagged('sync-local-storage');

/** Undefined for what isn't there or can't be read. */
export function readLocalStorageJson(key: string, field?: string): unknown {
  try {
    const text = localStorage.getItem(key);
    if (!text) return undefined;
    const value: unknown = JSON.parse(text);
    if (field === undefined) return value;
    return isRecord(value) ? value[field] : undefined;
  } catch (error) {
    log.warnRemoteNoPii(`Failed to read localStorage key "${key}"`, error);
    return undefined;
  }
}

/** What the next page needs for its first paint, before the settings arrive. */
export function storeLocalSettings({ enableDarkMode }: Partial<Settings>): void {
  try {
    localStorage.setItem('settings', JSON.stringify({ enableDarkMode }));
  } catch (error) {
    log.warnLocal('The appearance is not known to the next page', error);
  }
}
