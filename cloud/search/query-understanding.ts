import type { SearchHitFilter } from '#api/records/search-hit.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { filtersOf, findQueryParts } from './query-parts.ts';

export interface DetectedFilter {
  nlp_filter_type: Tagged;
  filter_value: string;
  original_query_term: string;
}

export interface UnderstoodQuery {
  filters: SearchHitFilter[];
  /** The same filters, as clients are told of them. */
  detected: DetectedFilter[];
  /** The words that are left to search for. */
  rest: string;
}

/** Words that name a type of content, as people type them. */
const typeNames: Readonly<Record<string, RegExp>> = {
  email: /\b(e-?mails?|mails)\b/i,
  presentation: /\b(presentations?|slides|decks?)\b/i,
  spreadsheet: /\b(spreadsheets?|sheets)\b/i,
  pdf: /\bpdfs?\b/i,
  image: /\b(images?|photos?|pictures?)\b/i,
  video: /\b(videos?|recordings?)\b/i,
  folder: /\bfolders?\b/i,
  messages: /\bmessages?\b/i,
};

/**
 * "slides about pricing from last week" asks for presentations of some days, about pricing. Undefined
 * for queries that are only words, and for the name of a type alone: it may stand in a text.
 */
export function understandQuery(
  query: string,
  given: readonly SearchHitFilter[] = [],
): UnderstoodQuery | undefined {
  const isTyped = given.some(({ filter }) => filter['.tag'] === 'file_type_filter');
  const [type, pattern] =
    Object.entries(typeNames).find(([, name]) => !isTyped && name.test(query)) ?? [];
  const untyped = pattern ? query.replace(pattern, ' ') : query;
  const { rest: left, ...parts } = findQueryParts(untyped);
  const rest = left.replace(/\b(about|by|from|in|of|on|the|with)\b/gi, ' ').trim();
  const { app, author, period } = parts;
  if (!rest && !app && !author && !period) return undefined;
  const detected = [
    detect('file_type', type, pattern?.exec(query)?.[0]),
    detect('connector', app),
    detect('person', author?.name),
    detect('time_range', period?.name),
  ].flat();
  if (detected.length === 0) return undefined;
  const typeFilter = { filter: { '.tag': 'file_type_filter', file_type: type } };
  return { filters: [...(type ? [typeFilter] : []), ...filtersOf(parts)], detected, rest };
}

function detect(kind: string, value: string | undefined, term = value): DetectedFilter[] {
  if (!value) return [];
  return [
    {
      nlp_filter_type: { '.tag': `nlp_filter_type_${kind}` },
      filter_value: value,
      original_query_term: term ?? '',
    },
  ];
}
