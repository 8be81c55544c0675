import { deepEqual } from 'fast-equals';
import type { Stack, StackItem, StackSection } from '#api/records/stack.ts';
import { defaultSectionId, sectionIdOrDefault } from '../sections.ts';
import { sortStackItems } from '../sort-items.ts';
import { generateSortKeyBetween, isValidSortKey, splitSectionSortKey } from '../sort-keys.ts';
import { isShortcutItem } from '../stack.ts';
import type { SectionCreate } from './section-create.ts';
import type { SectionDelete } from './section-state.ts';

export function sectionsOf(stack: Stack | null | undefined): readonly StackSection[] | undefined {
  return stack?.stack_data?.section_data?.sections;
}

export function withSections(stack: Stack, sections: readonly StackSection[]): Stack {
  const section_data = { sections: [...sections] };
  return { ...stack, stack_data: { ...stack.stack_data, section_data } };
}

/** The stack with changed sections; the same object when none changes. */
export function withChangedSections(
  stack: Stack,
  change: (section: StackSection) => StackSection,
): Stack {
  const sections = sectionsOf(stack) ?? [];
  const changed = sections.map(change);
  const isSame = changed.every((section, index) => section === sections[index]);
  return isSame ? stack : withSections(stack, changed);
}

/** Whether there are other sections afterwards, or in another order. */
export function isStructuralSectionChange(
  stack: Stack | null | undefined,
  sections: readonly StackSection[],
): boolean {
  const idsOf = (list: readonly StackSection[]) => list.map(({ id }) => id);
  return !deepEqual(idsOf(sectionsOf(stack) ?? []), idsOf(sections));
}

/** After the one when nothing fits between both: a repair then moves what follows. */
export function generateSectionKeyBetween(
  before: StackSection | undefined,
  after: StackSection | undefined,
  generate = generateSortKeyBetween,
): string {
  const [low, high] = [before?.sort_key, after?.sort_key].map((key) =>
    isValidSortKey(key) ? key : undefined,
  );
  return low && high && low >= high ? generate(low) : generate(low, high);
}

/** Whether some item still lacks the key of its section before its own. */
export function itemsNeedCompositeKeys(
  items: readonly StackItem[],
  sections: readonly StackSection[],
): boolean {
  const keys = new Map(sections.map(({ id, sort_key }) => [id, sort_key]));
  return items.filter(isShortcutItem).some((item) => {
    const sectionKey = keys.get(sectionIdOrDefault(item));
    const ownKey = splitSectionSortKey(item.sort_key);
    return !!sectionKey && (!ownKey || item.sort_key !== `${sectionKey}-${ownKey}`);
  });
}

/** Links by the section that shows them. Those of a section that is gone are in the default one. */
export function linksBySection<Item extends StackItem>(
  items: readonly Item[],
  sections: readonly StackSection[],
): Map<string, Item[]> {
  const known = new Set(sections.map(({ id }) => id));
  const links = Map.groupBy(items.filter(isShortcutItem), (item) => {
    const id = sectionIdOrDefault(item);
    return known.has(id) ? id : defaultSectionId;
  });
  for (const [id, inSection] of links) {
    // The default one also has what is left of others, whose own keys say nothing there.
    if (id !== defaultSectionId) links.set(id, inOwnOrder(inSection));
  }
  return links;
}

/**
 * When somebody moves a section while somebody else puts a link into it, that one's key still begins with the
 * section's former one. The link's own part tells its place all the same.
 */
function inOwnOrder<Item extends StackItem>(links: Item[]): Item[] {
  const ownKeyOf = ({ sort_key }: Item) => splitSectionSortKey(sort_key);
  const beginnings = new Set(
    links.map((link) => link.sort_key?.slice(0, -(ownKeyOf(link)?.length ?? 0))),
  );
  return beginnings.size > 1 ? sortStackItems([...links], ownKeyOf) : links;
}

/** What a page shows: with the section that is being made, without the one that is being deleted. */
export function deriveVisibleSections(
  sections: readonly StackSection[],
  create: SectionCreate | undefined,
  deletion: SectionDelete | undefined,
): readonly StackSection[] {
  const visible = deletion ? sections.filter(({ id }) => id !== deletion.sectionId) : sections;
  return applyActiveCreateToSections(visible, create);
}

/** Lays the section that is being made over a list, whether or not that has it by now. */
export function applyActiveCreateToSections(
  sections: readonly StackSection[],
  create: SectionCreate | undefined,
): readonly StackSection[] {
  if (!create) return sections;
  const { protectedSection, serverId, temporaryId, insertionIndex } = create;
  const index = indexOfCreated(sections, create);
  const current = sections[index];
  if (!current) return sections.toSpliced(clamp(insertionIndex, sections), 0, protectedSection);
  const { id, title } = protectedSection;
  const isServers = serverId !== undefined && current.id === serverId && serverId !== temporaryId;
  const changes = isServers
    ? { ...(id && { id }), ...(title !== undefined && { title }) }
    : protectedSection;
  return sections.with(index, { ...current, ...changes });
}

/** Takes the created section out of a list that was just loaded, and nothing else of it. */
export function mergeFetchedCreatedSection(request: {
  activeCreate: SectionCreate | undefined;
  currentSections: readonly StackSection[];
  fetchedSections: readonly StackSection[];
}): readonly StackSection[] {
  const { activeCreate: create, currentSections, fetchedSections } = request;
  const fetched = create?.serverId && fetchedSections.find(({ id }) => id === create.serverId);
  if (!create || !fetched) return currentSections;
  const index = indexOfCreated(currentSections, create);
  const current = currentSections[index];
  if (!current) {
    return currentSections.toSpliced(clamp(create.insertionIndex, currentSections), 0, fetched);
  }
  const baseline = create.baselineSection ?? create.protectedSection;
  // The user has moved it meanwhile.
  const isMoved = current.sort_key !== baseline.sort_key;
  const { sort_key } = current;
  const merged = { ...current, ...fetched, ...(isMoved && sort_key && { sort_key }) };
  return currentSections.with(index, merged);
}

function indexOfCreated(
  sections: readonly StackSection[],
  { serverId, temporaryId }: SectionCreate,
): number {
  return sections.findIndex(({ id }) => id === temporaryId || (!!serverId && id === serverId));
}

function clamp(index: number, list: readonly unknown[]): number {
  return Math.min(Math.max(index, 0), list.length);
}

/** The next map with the lists and entries of the previous one wherever nothing has changed. */
export function reuseUnchangedLists<Key, Value>(
  previous: ReadonlyMap<Key, readonly Value[]> | undefined,
  next: ReadonlyMap<Key, readonly Value[]>,
  idOf: (value: Value) => unknown,
): ReadonlyMap<Key, readonly Value[]> {
  if (!previous) return next;
  const reused = new Map(
    Array.from(next, ([key, list]) => [key, reuseUnchanged(previous.get(key), list, idOf)]),
  );
  const isSame =
    previous.size === reused.size &&
    Array.from(reused).every(([key, list]) => previous.get(key) === list);
  return isSame ? previous : reused;
}

function reuseUnchanged<Value>(
  previous: readonly Value[] | undefined,
  next: readonly Value[],
  idOf: (value: Value) => unknown,
): readonly Value[] {
  if (!previous) return next;
  const byId = new Map(previous.map((value) => [idOf(value), value]));
  const reused = next.map((value) => {
    const before = byId.get(idOf(value));
    return before !== undefined && deepEqual(before, value) ? before : value;
  });
  const isSame =
    previous.length === reused.length && reused.every((value, index) => value === previous[index]);
  return isSame ? previous : reused;
}
