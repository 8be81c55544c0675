import { type PlainMessageKey, t } from '#i18n/i18n.ts';

const keys = new Map<string, PlainMessageKey>([
  ['Desktop', 'system_folder_desktop'],
  ['Documents', 'system_folder_documents'],
  ['Downloads', 'system_folder_downloads'],
]);

/** What the user calls a system folder. Stored settings have its English name. */
export function systemFolderName(displayName: string): string {
  const key = keys.get(displayName);
  return key ? t(key) : displayName;
}
