import { buildSettings } from '#runtime/build-settings.ts';

/**
 * Where the maker's web application shows a folder, or a file in its folder.
 *
 * @param linkedUserId the account to show it with, for people who have two: `linked_user_id` of theirs.
 */
export function webFolderLink(path: string, linkedUserId?: string): string {
  // An agent may have written the path: steps up would lead to any other page there.
  const names = path.split('/').filter((name) => name !== '.' && name !== '..');
  const segments = names.map(encodeURIComponent).join('/');
  const url = new URL(`https://${buildSettings.makerWebHost}/home${segments}`);
  if (linkedUserId) url.searchParams.set('luid', linkedUserId);
  return url.href;
}
