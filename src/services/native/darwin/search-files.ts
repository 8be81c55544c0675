/*
 * Translates file searches into the query language of the macOS index and its hits into file
 * entries. Both searches build a query string, run it through queryMetadata and convert each hit
 * with toEntry. The search by words passes hits on as they arrive, while the one for recent files
 * must collect them before it can sort. Without folders neither asks the index, which would
 * otherwise look everywhere.
 */
import { basename, dirname } from 'node:path';
import { EMPTY, from, map, mergeMap, type Observable, toArray } from 'rxjs';
import type { LocalFileEntry } from '../contract.ts';
import { type DateRange, type FileSearch, searchableWords } from '../file-search.ts';
import { contentTypeIdentifiers } from './content-types.ts';
import { type MetadataHit, queryMetadata } from './metadata-query.ts';

const fileLimit = 50;

/** Parts of nearly every identifier of a content type: there they would match everything. */
const genericWords = ['item', 'data', 'public', 'content', 'com'];

/**
 * 90 days in seconds, 7,776,000, since $time.now counts in seconds when no unit is given.
 */
const recentSeconds = 90 * 86_400;
/**
 * More hits are taken than are shown, because they don't arrive in the order of use. Sorting just
 * the first 300 could miss the latest files.
 */
const recentHits = 2000;
const recentFiles = 300;
const notRecent = [
  'public.executable',
  'public.directory',
  'public.contact',
  'com.techsmith.snagx',
];

/**
 * queryMetadata asks for these and takes the records apart by the same list. An attribute that
 * toEntry reads must stand here, or it comes out as unknown.
 */
const attributes = [
  'kMDItemKind',
  'kMDItemContentTypeTree',
  'kMDItemContentModificationDate',
  'kMDItemLastUsedDate',
  'kMDItemFSSize',
];

/** Files whose names, or texts, have each word of the query. */
export function searchMacFiles(mdfind: string, search: FileSearch): Observable<LocalFileEntry> {
  const words = searchableWords(search.query);
  // Words that are all single letters give no search at all, rather than one that matches nearly
  // every file.
  if (!words || search.folders.length === 0) return EMPTY;
  const subject = search.contentSearch ? 'kMDItemTextContent' : 'kMDItemDisplayName';
  const conditions = words.map((word) => {
    // Quotes and backslashes are escaped so that they don't end the quoted pattern: the word "q3"
    // with its quotes becomes "*\"q3\"*". The letters c and d make the comparison ignore case and
    // accents.
    const pattern = `"*${word.replaceAll(/["\\]/g, '\\$&')}*"cd`;
    const isGeneric = genericWords.includes(word.toLowerCase());
    const types = isGeneric ? '' : ` || kMDItemContentTypeTree == ${pattern}`;
    return `(${subject} == ${pattern}${types})`;
  });
  return queryMetadata(mdfind, {
    query:
      conditions.join(' && ') +
      buildContentTypeQuery(search.contentTypes) +
      buildTimeRangeFilter(search.changed),
    attributes,
    folders: search.folders,
    limit: fileLimit,
  }).pipe(map(toEntry));
}

/** Files that were opened within the last weeks, the latest first. */
export function getRecentMacFiles(
  mdfind: string,
  folders: readonly string[],
): Observable<LocalFileEntry> {
  if (folders.length === 0) return EMPTY;
  const query = [
    `kMDItemLastUsedDate >= $time.now(-${recentSeconds})`,
    ...notRecent.map((type) => `kMDItemContentTypeTree != "${type}"`),
  ].join(' && ');
  return queryMetadata(mdfind, { query, attributes, folders, limit: recentHits }).pipe(
    map(toEntry),
    toArray(),
    mergeMap((files) => from(files.sort((a, b) => b.lastUsed - a.lastUsed).slice(0, recentFiles))),
  );
}

function buildContentTypeQuery(contentTypes: readonly string[]): string {
  // Kinds without identifiers add no comparison. If none is left, the whole condition is dropped,
  // since empty parentheses would break the query.
  const comparisons = contentTypes.flatMap((key) =>
    (contentTypeIdentifiers.get(key) ?? []).map((type) => `kMDItemContentType == "${type}"`),
  );
  return comparisons.length ? ` && (${comparisons.join(' || ')})` : '';
}

function buildTimeRangeFilter(range: DateRange | undefined): string {
  if (!range) return '';
  // Gives whole days from now, negative for the past: 36 hours ago is -1.5 days, which Math.round
  // turns into -1.
  const relative = (date: Date) =>
    `$time.now(${Math.round((date.getTime() - Date.now()) / 86_400_000)}d)`;
  const attribute = 'kMDItemContentModificationDate';
  return ` && (${attribute} <= ${relative(range.end)} && ${attribute} > ${relative(range.start)})`;
}

function toEntry({ path, attributes }: MetadataHit): LocalFileEntry {
  const types = attributes.get('kMDItemContentTypeTree');
  const text = (name: string) => String(attributes.get(name) ?? '');
  return {
    filename: basename(path),
    path: dirname(path),
    type: text('kMDItemKind').toLowerCase(),
    itemTypes: typeof types === 'string' ? [types] : [...(types ?? [])],
    lastUpdated: toTime(text('kMDItemContentModificationDate')),
    lastUsed: toTime(text('kMDItemLastUsedDate')),
    size: Number(text('kMDItemFSSize')) || 0,
  };
}

/**
 * An unknown date arrives as an empty text, whose parsing gives NaN, and becomes 0.
 */
function toTime(text: string): number {
  return Math.floor(Date.parse(text)) || 0;
}
