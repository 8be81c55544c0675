/*
 * Writes a search into the address of the results page, reads it back, and makes the omnibox text
 * for what was read. Writing and reading share the parameter names and switches below, so a change
 * to them affects both sides. Filters from an address are checked one by one: those that don't
 * hold up are dropped, and a list that can't be parsed counts as empty and is reported if a crash
 * reporter is there.
 */
import type { Instant, SearchFilter } from '#api/search-filter.ts';
import { isRecord } from '#mesh/is-record.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import type { MultimediaSearchMode } from '#services/hvk-api/contract.ts';
import { filtersFromQuery } from './filters-from-query.ts';
import { operatorOf } from './operators.ts';

/** What the address of the results page says. */
export interface SearchPageParams {
  query: string;
  filters: SearchFilter[];
  /** The query is a search, even if it looks like a question. */
  bypassIntent: boolean;
  suppressAnswerCard: boolean;
  searchOptions: {
    disableSpellCorrection: boolean;
    disableNlpQueryUnderstanding: boolean;
    /**
     * Left out altogether when the address names no mode or an unknown one.
     */
    multimediaSearchMode?: MultimediaSearchMode;
  };
}

/**
 * The same settings as in `SearchPageParams`, but flat. A switch that is false is written like one
 * that is missing: not at all.
 */
export interface SearchPageOptions {
  disableSpellCorrection?: boolean;
  disableNlpQueryUnderstanding?: boolean;
  multimediaSearchMode?: MultimediaSearchMode | undefined;
  bypassIntent?: boolean;
  suppressAnswerCard?: boolean;
}

/** Names in the address. Links that people have kept depend on them. */
const names = { query: 'q', filters: 'filters', multimediaSearchMode: 'media' };
/**
 * The order matters: `buildSearchPageUrl` takes the first two by position and writes them before
 * the media mode, the others after it.
 */
const switches = [
  'disableSpellCorrection',
  'disableNlpQueryUnderstanding',
  'bypassIntent',
  'suppressAnswerCard',
] as const;
const multimediaModes: readonly MultimediaSearchMode[] = ['All', 'Visual', 'Text', 'Filename'];

export function buildSearchPageUrl(
  query: string,
  filters: readonly SearchFilter[] = [],
  options: SearchPageOptions = {},
  path = '/search_results',
): string {
  // Escapes the values by itself: "a & b" becomes "q=a+%26+b".
  const parameters = new URLSearchParams({ [names.query]: query });
  // Channels alone don't bring the list into the address, but once there is another filter they
  // are written with it.
  if (filters.some(({ type }) => type !== 'channel')) {
    parameters.set(names.filters, JSON.stringify(filters.map(serializeFilterForUrl)));
  }
  const [spelling, understanding, ...others] = switches;
  for (const name of [spelling, understanding]) if (options[name]) parameters.set(name, 'true');
  if (options.multimediaSearchMode) {
    parameters.set(names.multimediaSearchMode, options.multimediaSearchMode);
  }
  for (const name of others) if (options[name]) parameters.set(name, 'true');
  return `${path}?${parameters}`;
}

export function parseSearchPageParams(parameters: URLSearchParams): SearchPageParams {
  const isOn = (name: (typeof switches)[number]) => parameters.get(name) === 'true';
  // Compares exactly, so "visual" is no mode. The result comes from the list and thus has the
  // right type without a cast.
  const mode = multimediaModes.find((mode) => mode === parameters.get(names.multimediaSearchMode));
  return {
    query: parameters.get(names.query) ?? '',
    filters: parseFilters(parameters.get(names.filters)),
    bypassIntent: isOn('bypassIntent'),
    suppressAnswerCard: isOn('suppressAnswerCard'),
    searchOptions: {
      disableSpellCorrection: isOn('disableSpellCorrection'),
      disableNlpQueryUnderstanding: isOn('disableNlpQueryUnderstanding'),
      ...(mode && { multimediaSearchMode: mode }),
    },
  };
}

/**
 * What stands in the omnibox above the results: the query as it was typed, and an operator for each
 * filter that was chosen on the page, if it can be typed.
 */
export function queryTextFromSearchPage({
  query,
  filters,
  allFiltersById,
}: Pick<SearchPageParams, 'query' | 'filters'> & {
  /**
   * Operators are made from these filters, not from those in the address. A filter whose id isn't
   * in here is not typed out.
   */
  allFiltersById: ReadonlyMap<string, SearchFilter>;
}): string {
  // Ids of the page's filters that the query already names. They get no second operator.
  const typed = new Set(filtersFromQuery(query, filters, []).map(({ id }) => id));
  const operators = filters.flatMap(({ id }) => {
    const known = typed.has(id) ? undefined : allFiltersById.get(id);
    // Filters that can't be typed, such as channels, give undefined here, and the empty list makes
    // them vanish from the result.
    return (known && operatorOf(known)) ?? [];
  });
  // Dropping an empty query keeps a blank from standing before the first operator.
  return [query, ...operators].filter(Boolean).join(' ');
}

/** Without what the page finds out by itself. */
function serializeFilterForUrl(filter: SearchFilter): unknown {
  const { id, type, parameters } = filter;
  if (type === 'connector') {
    // `connectorId` is required when the address is read, and `displayName` is what the operator
    // is made from.
    const { connectorId, displayName } = parameters;
    return { id, type, parameters: { connectorId, displayName } };
  }
  if (type === 'channel') {
    // Keeps the one field that `requiredFields` asks of a channel.
    return { id, type, parameters: { channelName: parameters.channelName } };
  }
  // Dates become strings in JSON, which is why reading accepts any text that makes a valid date.
  return filter;
}

function parseFilters(text: string | null): SearchFilter[] {
  if (text === null) return [];
  try {
    // Only broken JSON throws and gets reported. Valid JSON that is no list quietly gives no
    // filters.
    return readSearchFilters(JSON.parse(text));
  } catch {
    if (hasCrashReporterClient()) {
      // The address may hold names and addresses of people.
      const redacted = text.replace(/[\p{L}\p{N}]/gu, 'x');
      // Punctuation is kept, so the report still shows the shape of the text: "[Ann" becomes
      // "[xxx".
      crashReporterClient.captureMessage(
        `[useQueryParams] Error parsing filtersParam: ${redacted}`,
        'error',
      );
    }
    return [];
  }
}

/** The filters in a list that somebody else has written. */
export function readSearchFilters(value: unknown): SearchFilter[] {
  // One bad entry doesn't cost the others; they stay in their order.
  return Array.isArray(value) ? value.filter(isSearchFilter) : [];
}

/** What filters of each type can't do without. */
const requiredFields: ReadonlyMap<unknown, string | undefined> = new Map<
  SearchFilter['type'],
  string | undefined
>([
  ['connector', 'connectorId'],
  ['contentType', 'key'],
  ['person', undefined],
  ['lastUpdated', undefined],
  ['channel', 'channelName'],
  ['ocr', undefined],
  ['verified', undefined],
]);

/** Anybody can write an address. */
function isSearchFilter(value: unknown): value is SearchFilter {
  if (!isRecord(value) || typeof value.id !== 'string' || !isRecord(value.parameters)) return false;
  const { type, parameters } = value;
  // Undefined both for an unknown type and for a type that needs no field, so `has` must tell the
  // two apart below. An empty required field counts as missing.
  const required = requiredFields.get(type);
  return (
    requiredFields.has(type) &&
    (!required || Boolean(parameters[required])) &&
    Object.values(parameters).every((field) => ['string', 'number'].includes(typeof field)) &&
    (type !== 'lastUpdated' || [parameters.start, parameters.end].every(isInstantOrNothing))
  );
}

function isInstantOrNothing(value: unknown): boolean {
  // A missing end is fine. Null doesn't get this far, since `isSearchFilter` lets only text and
  // numbers through; otherwise `new Date(null)` would pass as 1970.
  return value === undefined || !Number.isNaN(new Date(value as Instant).getTime());
}
