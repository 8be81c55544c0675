import type { Stack, StackSection } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { isDefined, requireNonEmpty } from '#runtime/present-values.ts';
import { sectionsOf } from '#stack-model/detail/section-list.ts';
import { isHavlundFolderLink } from '#stack-model/link-titles.ts';
import { defaultSectionId, newStackSection, repairSectionSortKeys } from '#stack-model/sections.ts';
import { generateSortKeysBetween } from '#stack-model/sort-keys.ts';
import { isUsableShareId } from '#stack-model/stack.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import {
  type EditedStack,
  editStack,
  fieldUpdate,
  stackDetails,
  updateStackSections,
} from '#ui/features/stacks/entry.ts';
import {
  findSharedFolder,
  listFolderEntries,
  resolveFolderSharedLink,
} from '#ui/page/folders/folders.ts';
import { type AdditionOutcome, addToStack, showAdding } from '../add/add-to-stack.ts';
import { allItemsOf, planPlaces, storedKey } from '../add/plan-places.ts';
import { addFolderSections } from '../links/folder-sections.ts';
import { linkKey } from '../links/web-link.ts';
import {
  type ContentItem,
  entryToLink,
  folderExploreTarget,
  groupSelectedContentByFolder,
  itemToLink,
} from './content-item.ts';

export interface ContentAddition {
  /** A stack that doesn't exist yet is made. */
  edited: EditedStack;
  content: readonly ContentItem[];
  /** The section that gets the content. The default section when absent. */
  sectionId?: string | undefined;
  /** Whether the cloud is told by the stack's share id, if it has one. */
  useV2: boolean;
  /** Whether sections have keys for their order. */
  hasSortKeys: boolean;
  /** Names what the user was doing, in reports about the order of items. */
  repairOp: string;
  /** Asks before links are added that the stack has already. Nothing has happened until then. */
  confirmDuplicates: (urls: readonly string[]) => Promise<boolean>;
}

export type ContentAdditionStart =
  | { status: 'cancelled' | 'failed' }
  /** What is left goes on by itself and tells the user how it went. */
  | { status: 'started'; done: Promise<AdditionOutcome> };

/**
 * Puts what the user has chosen into a stack: links one by one, shared folders as sections that follow
 * them, and things chosen within a folder below its name. Answers as soon as nothing of the choice can
 * be lost any more.
 */
export async function addContent(addition: ContentAddition): Promise<ContentAdditionStart> {
  const { edited, content, sectionId = defaultSectionId, useV2, hasSortKeys } = addition;
  const { groups, others } = groupSelectedContentByFolder(content);
  const duplicates = await findDuplicates(edited.stack, others);
  if (duplicates.length > 0 && !(await addition.confirmDuplicates(duplicates))) {
    return { status: 'cancelled' };
  }

  const stack = await requireStack(edited, useV2);
  if (!stack) return { status: 'failed' };
  const namespaceId = stack.namespace_id ?? '';
  const shareId = stack.sharing_id ?? '';
  const isShared = isUsableShareId(shareId);
  const isFolder = (item: ContentItem) => folderExploreTarget(item) !== undefined;
  const folders = isShared ? others.filter(isFolder) : [];
  const singles = others.filter((item) => !folders.includes(item));

  // Without a share id there are no sections that follow folders: what is in them is added instead.
  const unfolded = await Promise.all(singles.map(unfold));
  const newSections: StackSection[] = [];
  const inNewSection = (title: string, links: readonly NewStackLink[]) => {
    const section = newStackSection(title);
    newSections.push(section);
    const keys = generateSortKeysBetween(null, null, links.length);
    return links.map((link, index) => ({
      ...link,
      section_id: section.id ?? '',
      sort_key: keys[index] ?? '',
    }));
  };
  const isUnfoldedApart = sectionId === defaultSectionId;
  const apart = isUnfoldedApart
    ? unfolded.flatMap((folder) => (folder ? inNewSection(folder.name, folder.links) : []))
    : [];
  const grouped = groups.flatMap(({ folder, children }) =>
    inNewSection(folder.title, children.map(itemToLink)),
  );

  let sections = sectionsOf(stackDetails.getStackPreviewCacheData(shareId)?.stack ?? stack) ?? [];
  if (newSections.length > 0) {
    const all = [...(await loadSections(stack, sections)), ...newSections];
    sections = hasSortKeys ? repairSectionSortKeys(all) : all;
    try {
      await updateStackSections({ sections, namespaceId, shareId, hasSortKeys });
    } catch (error) {
      const tags = { op: 'upsertStackSections' };
      reportNonFatalError(ensureErrorObject(error), t('failed_to_update_stack'), tags);
      return { status: 'failed' };
    }
  }

  const isFile = ({ origin }: ContentItem) => origin.type === 'entry';
  const inPlace = singles.flatMap((item, index) => {
    const folder = unfolded[index];
    if (!folder) return { link: itemToLink(item), isFile: isFile(item) };
    return isUnfoldedApart ? [] : folder.links.map((link) => ({ link, isFile: true }));
  });
  const places = await planPlaces({ stack, sections, sectionId, count: inPlace.length });
  const placed = inPlace.map(({ link, isFile }, index) => ({
    isFile,
    link: { ...link, section_id: sectionId, sort_key: places.keys[index] ?? '' },
  }));
  const sectionKeys = new Map(sections.map(({ id, sort_key }) => [id, sort_key]));
  const inSections = [...apart, ...grouped].map((link) => ({
    ...link,
    sort_key: storedKey(link.sort_key, sectionKeys.get(link.section_id)),
  }));

  const addAll = async () => {
    const total = { folders: folders.length + newSections.length, items: inPlace.length };
    total.items += inSections.length;
    // The cloud needs a while for folders.
    if (folders.length > 0) showAdding(total);
    const counts = await addFolders({ namespaceId, shareId }, folders);
    return addToStack({
      stack,
      useV2,
      keyRepairs: places.repairs,
      repairOp: addition.repairOp,
      links: placed.filter((one) => !one.isFile).map(({ link }) => link),
      files: [...placed.filter((one) => one.isFile).map(({ link }) => link), ...inSections],
      folders: { added: counts.added + newSections.length, failed: counts.failed },
    });
  };
  return { status: 'started', done: addAll() };
}

/**
 * The whole list is stored, so it has to have what others have added to it since this page last heard of
 * the stack.
 */
async function loadSections(
  { namespace_id = '' }: Stack,
  known: readonly StackSection[],
): Promise<readonly StackSection[]> {
  try {
    const { stacks } = await getp('stacks').queryStacks({ namespaceIds: [namespace_id] });
    return sectionsOf(stacks[0]) ?? known;
  } catch {
    return known;
  }
}

async function findDuplicates(
  stack: Stack | null | undefined,
  content: readonly ContentItem[],
): Promise<string[]> {
  const items = stack ? await allItemsOf(stack) : [];
  const known = new Set(items.map(({ url }) => linkKey(url)));
  return content.flatMap(({ url }) =>
    url && known.has(linkKey(url)) && !isHavlundFolderLink(url) ? url : [],
  );
}

/** The first content makes the stack. Nothing is added when that fails: the user is told. */
async function requireStack(edited: EditedStack, useV2: boolean): Promise<Stack | undefined> {
  const { stack, mutationRequestId } = edited;
  if (stack?.namespace_id) return stack;
  try {
    // The stack may have a name already while the cloud is still making it.
    const name = stack?.stack_data?.name || t('untitled_stack');
    const created = mutationRequestId
      ? // The page of the new stack follows that and becomes the stack's own.
        await editStack({ ...edited, useV2, updates: [fieldUpdate('name_update', name)] })
      : await getp('stacks').createStack({ name, description: '' });
    const reason = 'namespace_id after stack creation';
    requireNonEmpty(created.namespace_id, reason);
    return created;
  } catch (error) {
    const tags = { api: 'createStack' };
    reportNonFatalError(ensureErrorObject(error), t('failed_to_create_stack'), tags);
    return undefined;
  }
}

/** What is in a folder, where its link leads to one that isn't empty. */
async function unfold(
  item: ContentItem,
): Promise<{ name: string; links: NewStackLink[] } | undefined> {
  const place = folderExploreTarget(item);
  if (!place) return undefined;
  const { sharedFolderUrl, fileId, name } = place;
  try {
    const folder = sharedFolderUrl
      ? await findSharedFolder(sharedFolderUrl)
      : fileId && { id: fileId, name };
    const entries = folder ? await listFolderEntries(folder.id) : [];
    return folder && entries.length > 0
      ? { name: folder.name, links: entries.map(entryToLink) }
      : undefined;
  } catch {
    // The folder stays one link.
    return undefined;
  }
}

async function addFolders(
  stack: { namespaceId: string; shareId: string },
  folders: readonly ContentItem[],
): Promise<{ added: number; failed: number }> {
  const links = await Promise.all(
    folders.map(({ url, origin }) => {
      const { path_display, id = '' } = origin.type === 'entry' ? origin.entry : {};
      return url || resolveFolderSharedLink(path_display ?? id);
    }),
  );
  const urls = links.filter(isDefined);
  const { added, failed } = await addFolderSections(stack, urls);
  return { added, failed: failed + links.length - urls.length };
}
