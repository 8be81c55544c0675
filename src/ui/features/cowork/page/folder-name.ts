import type { Translate } from '#i18n/i18n.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';

/** What users call a folder of their cloud. */
export function folderNameOf(path: string, t: Translate): string {
  return path.split('/').findLast(Boolean) ?? t('cowork_havlund_root');
}

/** The same for the folder of a session, which may have been made for it. */
export function sessionFolderName(
  { rootDirectory, isTemporaryRoot }: Pick<CoworkSession, 'rootDirectory' | 'isTemporaryRoot'>,
  t: Translate,
): string {
  return isTemporaryRoot ? t('cowork_auto_created_folder') : folderNameOf(rootDirectory, t);
}
