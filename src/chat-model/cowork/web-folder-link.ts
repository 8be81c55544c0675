import { buildSettings } from '#runtime/build-settings.ts';

/**
 * Where the maker's web application shows a folder, or a file in its folder.
 *
 * @param linkedUserId the account to show it with, for people who have two: `linked_user_id` of theirs.
 */
export function webFolderLink(path: string, linkedUserId?: string): string {
  const segments = path.split('/').map(encodeURIComponent).join('/');
  const url = new URL(`https://${buildSettings.makerWebHost}/home${segments}`);
  if (linkedUserId) url.searchParams.set('luid', linkedUserId);
  return url.href;
}
