/*
 * Tells the user which stored data had to begin anew, the settings, the small cloud or both. It
 * waits until the main page listens, so that the message can be shown.
 */
import { t } from '#i18n/i18n.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import type { JsonFileStore } from '#runtime/storage/node/json-file-store.ts';
import { whenMainPageListens } from '../bridge/bridged-windows.ts';

/** What is back to its beginning would otherwise look like a fault of the application. */
export async function tellOfDamagedData(
  records: Pick<JsonFileStore, 'wasDamaged'>,
  wasCloudDamaged: boolean,
): Promise<void> {
  const wereSettingsDamaged = await records.wasDamaged();
  // Without damage it ends here and doesn't wait for a page.
  if (!wereSettingsDamaged && !wasCloudDamaged) return;
  await whenMainPageListens();
  // Two separate reports: if both were damaged, the user gets both texts.
  if (wereSettingsDamaged) {
    reportNonFatalError(new Error('The stored settings were damaged'), t('settings_were_damaged'));
  }
  if (wasCloudDamaged) {
    const text = t('sample_company_was_damaged');
    reportNonFatalError(new Error('The stored data of the small cloud were damaged'), text);
  }
}
