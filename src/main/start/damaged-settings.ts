import { t } from '#i18n/i18n.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import type { JsonFileStore } from '#runtime/storage/node/json-file-store.ts';
import { whenMainPageListens } from '../bridge/bridged-windows.ts';

/** Settings that are back to their defaults would otherwise look like a fault of the application. */
export async function tellOfDamagedSettings(
  records: Pick<JsonFileStore, 'wasDamaged'>,
): Promise<void> {
  if (!(await records.wasDamaged())) return;
  await whenMainPageListens();
  reportNonFatalError(new Error('The stored settings were damaged'), t('settings_were_damaged'));
}
