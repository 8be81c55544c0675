import type { AssistCustomTemplate, ComposeVoice } from '#services/compose/contract.ts';
import {
  type BuiltInTemplate,
  isBuiltInTemplateId,
  isPresetVoiceId,
  type PresetVoice,
} from '#typeahead/draft-presets.ts';
import { foldText } from '#typeahead/matching/folded-text.ts';

/** A template or a tone, saved or built in. */
export type LibraryItem = Pick<ComposeVoice, 'id' | 'name' | 'description'> &
  Partial<Pick<ComposeVoice, 'accessType' | 'isOwned' | 'ownerId' | 'createdAt'>>;

export type LibraryTemplate = LibraryItem & Pick<AssistCustomTemplate, 'templateContent' | 'type'>;

export type LibraryTone = LibraryItem & Pick<ComposeVoice, 'redraftedSamples'>;

export type LibraryFilter = 'your' | 'company' | 'vesk';

/** Comes with the application: nobody can change or delete it. */
export function isBuiltInItem({ id }: Pick<LibraryItem, 'id'>): boolean {
  return isBuiltInTemplateId(id) || isPresetVoiceId(id);
}

/** The user's own, what is shared with the company, and the built-in ones. */
export function sortTemplates(
  saved: readonly AssistCustomTemplate[],
  builtIn: readonly BuiltInTemplate[],
): LibraryTemplate[] {
  const withAccess = (access: LibraryItem['accessType']) =>
    saved.filter(({ accessType }) => accessType === access);
  return [
    ...withAccess('individual').toSorted(newestFirst),
    ...withAccess('team').toSorted(newestKnownFirst),
    ...builtIn.toSorted(byName),
  ];
}

/** As with templates, but what users share with the company stays among their own. */
export function sortTones(
  saved: readonly ComposeVoice[],
  presets: readonly PresetVoice[],
): LibraryTone[] {
  const company = saved.filter(({ isOwned, accessType }) => !isOwned && accessType === 'team');
  return [
    ...saved.filter(({ isOwned }) => isOwned).toSorted(newestFirst),
    ...company.toSorted(newestKnownFirst),
    ...presets.toSorted(byName),
  ];
}

export interface LibrarySearch {
  query: string;
  /** The parts that are searched; all of them when empty. */
  filters: readonly LibraryFilter[];
  searchFields?: readonly ('name' | 'description')[];
}

/** Keeps the order. */
export function filterLibraryItems<Item extends LibraryItem>(
  items: readonly Item[],
  { query, filters, searchFields = ['name'] }: LibrarySearch,
): Item[] {
  // Whoever looks for an "offre café" may type "cafe offre ".
  const words = foldText(query).split(/\s+/).filter(Boolean);
  const isFound = (item: Item) => {
    if (words.length === 0) return true;
    const texts = searchFields.map((field) => foldText(item[field] ?? ''));
    return words.every((word) => texts.some((text) => text.includes(word)));
  };
  return items.filter(
    (item) => isFound(item) && (filters.length === 0 || passesFilters(item, filters)),
  );
}

function passesFilters(item: LibraryItem, filters: readonly LibraryFilter[]): boolean {
  if (isBuiltInItem(item)) return filters.includes('vesk');
  const wantsYour = filters.includes('your');
  const wantsCompany = filters.includes('company');
  if (wantsYour && wantsCompany) return true;
  if (item.isOwned) return wantsYour;
  return wantsCompany && item.accessType === 'team';
}

const byName = (a: LibraryItem, b: LibraryItem) => (a.name ?? '').localeCompare(b.name ?? '');

/** Items without a date come last, by name. */
function newestFirst(a: LibraryItem, b: LibraryItem): number {
  if (a.createdAt && b.createdAt) return b.createdAt - a.createdAt || byName(a, b);
  return Number(!a.createdAt) - Number(!b.createdAt) || byName(a, b);
}

/** Older versions have shared things without saying whose they are. */
function newestKnownFirst(a: LibraryItem, b: LibraryItem): number {
  const isUnknown = ({ ownerId, createdAt }: LibraryItem) => Number(!ownerId || !createdAt);
  return isUnknown(a) - isUnknown(b) || (isUnknown(a) ? byName(a, b) : newestFirst(a, b));
}
