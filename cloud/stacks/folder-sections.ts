/*
 * Keeps the items of a section equal to the entries of the folder it follows. A folder listing
 * becomes wanted items, which are matched against the section's present ones, so that just the
 * differences are written. After a change of files, followFolders picks the sections concerned and
 * runs this matching inside one desk.change for each stack.
 */
import { generateNKeysBetween } from 'fractional-indexing';
import type { StackItem, StackSection } from '#api/records/stack.ts';
import type { NewStackItem } from '#api/routes/stacks.ts';
import { CloudError } from '../cloud-error.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import { sharedLinkTo } from '../files/shared-links.ts';
import type { RequestContext } from '../request-context.ts';
import { StackDesk } from './stack-desk.ts';
import type { StackItems } from './stack-items.ts';
import { StackRecords, sectionsOf } from './stack-record.ts';

/** What a section that follows the folder holds. */
export function listFolderItems({ store }: RequestContext, folder: string): NewStackItem[] {
  const files = new CloudFiles(store);
  const entries = files.list(folder);
  if (!entries) throw new CloudError('not_found');
  return entries.map((entry) => ({
    url: sharedLinkTo({ kind: entry['.tag'], path: entry.path_display }),
    metadata_title: entry.name,
    id_3p: entry.id,
  }));
}

/**
 * Adds what is missing and removes what is no longer in the folder. Files that have another name or place stay the
 * same items, with what people have said about them.
 */
export function fillFolderSection(
  items: StackItems,
  { id: sectionId = '', sort_key: sectionKey }: StackSection,
  wanted: readonly NewStackItem[],
  creator: StackItem['creator'],
): void {
  const present = items.list().filter((item) => item.parent_section_id === sectionId);
  // Whatever is still in this set at the end is deleted. take removes what it hands out, so one
  // item can't stand for two files.
  const left = new Set(present);
  const take = (fits: (item: StackItem) => boolean) => {
    const item = [...left].find(fits);
    if (item) left.delete(item);
    return item;
  };
  // Ids are matched for the whole list before any url is tried. Otherwise a file could claim by
  // url an item that belongs by id to a later file.
  const found = wanted.map((file) => ({
    file,
    item: take(({ id_3p }) => id_3p !== undefined && id_3p === file.id_3p),
  }));
  for (const { file, item } of found) {
    const { url = '', metadata_title = '' } = file;
    if (!item?.api_file_id || item.url === url) continue;
    items.change(item.api_file_id, [
      { item_field: { '.tag': 'url_update', url_update: url } },
      { item_field: { '.tag': 'metadata_title_update', metadata_title_update: metadata_title } },
    ]);
  }
  // A file without a match by id may still take a leftover item with the same url, which then
  // stays as it is.
  const missing = found
    .filter(({ file, item }) => !item && !take(({ url }) => url === file.url))
    .map(({ file }) => file);
  for (const { api_file_id = '' } of left) items.delete(api_file_id);
  // New items go behind the last present one, and only the part of its key after the last dash
  // counts. With "a1-a4" and two missing files the new keys are "a5" and "a6", stored as "a1-a5"
  // and "a1-a6" in a section with the key "a1".
  const lastKey = present.at(-1)?.sort_key?.split('-').at(-1) ?? null;
  const keys = generateNKeysBetween(lastKey, null, missing.length);
  for (const [index, item] of missing.entries()) {
    const sort_key = `${sectionKey ? `${sectionKey}-` : ''}${keys[index]}`;
    items.add({ ...item, parent_section_id: sectionId, sort_key }, creator);
  }
}

/** After a change of files or whole folders: sections that follow the folder of one of them follow. */
export function followFolders(context: RequestContext, changedPaths: readonly string[]): void {
  const parents = new Set(changedPaths.map((path) => path.slice(0, path.lastIndexOf('/'))));
  // A folder is concerned if something directly in it changed, or if it or a folder above it did.
  // The added slashes keep "/a" from matching "/ab".
  const hasChanged = (folder: string) =>
    parents.has(folder) || changedPaths.some((path) => `${folder}/`.startsWith(`${path}/`));
  const desk = new StackDesk(context);
  const files = new CloudFiles(context.store);
  for (const stack of new StackRecords(context.store).list()) {
    const following = sectionsOf(stack).flatMap((section) => {
      const { folder_sync_enabled, sync_folder_url = '' } = section.section_folder_sync_data ?? {};
      const folder = folder_sync_enabled && files.placeOfShared(sync_folder_url);
      return folder && hasChanged(folder) ? [{ section, folder }] : [];
    });
    if (following.length === 0) continue;
    desk.change(stack, {
      work(changed) {
        for (const { section, folder } of following) {
          // listFolderItems throws for a folder that is gone, so this is asked first. The section
          // then stays, but loses its items.
          const exists = files.list(folder);
          const wanted = exists ? listFolderItems(context, folder) : [];
          fillFolderSection(desk.items(changed), section, wanted, desk.userAsPerson);
        }
      },
    });
  }
}
