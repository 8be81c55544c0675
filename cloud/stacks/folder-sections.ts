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

/** Adds what is missing and removes what is no longer in the folder. */
export function fillFolderSection(
  items: StackItems,
  { id: sectionId = '', sort_key: sectionKey }: StackSection,
  wanted: readonly NewStackItem[],
  creator: StackItem['creator'],
): void {
  const present = items.list().filter((item) => item.parent_section_id === sectionId);
  for (const { api_file_id = '', url } of present) {
    if (!wanted.some((item) => item.url === url)) items.delete(api_file_id);
  }
  const missing = wanted.filter(({ url }) => !present.some((item) => item.url === url));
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
          const exists = files.list(folder);
          const wanted = exists ? listFolderItems(context, folder) : [];
          fillFolderSection(desk.items(changed), section, wanted, desk.userAsPerson);
        }
      },
    });
  }
}
