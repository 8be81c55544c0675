import type { FileEntry } from '#api/records/file.ts';
import { isDefined } from '#runtime/present-values.ts';
import { folderPlaceholder, isHavlundFolderLink, titleForLink } from '#stack-model/link-titles.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import type { ShownResult } from '#ui/features/results/entry.ts';
import { toWebLink } from '../links/web-link.ts';

/** Something that can be put into a stack. */
export interface ContentItem {
  /** Two items of the same id are the same thing. */
  id: string;
  title: string;
  /** Folders within the cloud storage have none until one is made. */
  url?: string | undefined;
  /** What it was found as: a result of the search, an address that was typed, or a file or folder. */
  origin:
    | { type: 'result'; result: ShownResult }
    | { type: 'address' }
    | { type: 'entry'; entry: FileEntry };
  /** Address of a small picture of the item. Works for an hour. */
  picture?: string | undefined;
  /** The id of the folder that the item was found in. */
  parentId?: string;
}

/** A folder that the user can look into. */
export interface FolderPlace {
  id: string;
  name: string;
  sharedFolderUrl?: string;
  /** The folder's id as the file routes take it. */
  fileId?: string;
}

export function folderExploreTarget(item: ContentItem): FolderPlace | undefined {
  const { id, title: name, url = '', origin } = item;
  if (origin.type === 'entry') {
    const { entry } = origin;
    return entry['.tag'] === 'folder' && entry.id ? { id, name, fileId: entry.id } : undefined;
  }
  if (!isHavlundFolderLink(url)) return undefined;
  const fileId = origin.type === 'result' && origin.result.id3p;
  return { id, name, sharedFolderUrl: url, ...(fileId && { fileId }) };
}

/** What was typed, if it is a link. */
export function addressToItem(text: string): ContentItem | undefined {
  const url = toWebLink(text);
  return url ? { id: url, title: titleForLink(url), url, origin: { type: 'address' } } : undefined;
}

/** What lists have before their lines: "-", "•" or "2." */
const listMark = /^(?:[-*•–]|\d+[.)])$/;

/**
 * A list of links with white space between them, however it is written. Empty where anything else is in it.
 */
export function addressesToItems(text: string): ContentItem[] {
  const items = text
    .split(/\s+/)
    // Or the comma after a link would become a part of its address, which leads nowhere then.
    .map((part) => part.replace(/[,;]+$/, '').replace(/^<(.+)>$/, '$1'))
    .filter((part) => part && !listMark.test(part))
    .map(addressToItem);
  if (!items.every(isDefined)) return [];
  return [...new Map(items.map((item) => [item.id, item])).values()];
}

export function entryToItem(entry: FileEntry): ContentItem {
  const { id = '', name = '', preview_url } = entry;
  const url = entry['.tag'] === 'file' ? preview_url : undefined;
  return { id, title: name, url, origin: { type: 'entry', entry } };
}

export function entryToLink({ id, name = '', preview_url }: FileEntry): NewStackLink {
  return {
    url: preview_url || `${folderPlaceholder}${name}`,
    metadata_title: name,
    ...(id && { id_3p: id }),
  };
}

export function itemToLink({ url = '', title, origin }: ContentItem): NewStackLink {
  if (origin.type === 'entry') return entryToLink(origin.entry);
  const { brandedType = null, id3p = null } = origin.type === 'result' ? origin.result : {};
  return {
    url,
    metadata_title: title,
    ...(brandedType && { branded_type: brandedType }),
    ...(id3p && { id_3p: id3p }),
  };
}

export interface GroupedContent {
  /** Folders of which only some things were chosen. */
  groups: { folder: ContentItem; children: ContentItem[] }[];
  /** Everything else, in the order in which it was chosen. */
  others: ContentItem[];
}

export function groupSelectedContentByFolder(items: readonly ContentItem[]): GroupedContent {
  const ids = new Set(items.map(({ id }) => id));
  const isInGroup = ({ parentId }: ContentItem) => parentId !== undefined && ids.has(parentId);
  const children = Map.groupBy(items.filter(isInGroup), ({ parentId }) => parentId);
  const groups = items.flatMap((folder) => {
    const inside = children.get(folder.id)?.filter((child) => !children.has(child.id));
    return inside ? [{ folder, children: inside }] : [];
  });
  return { groups, others: items.filter((item) => !isInGroup(item) && !children.has(item.id)) };
}
