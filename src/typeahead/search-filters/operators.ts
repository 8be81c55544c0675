import type { SearchFilter } from '#api/search-filter.ts';

/** Words that narrow a search when they stand before a colon: "in:slack". */
export const FilterKeyword = {
  Connector: 'in',
  ContentType: 'type',
  Person: 'from',
  LastUpdated: 'time',
  LastUpdatedAfter: 'after',
  LastUpdatedBefore: 'before',
} as const;
export type FilterKeyword = (typeof FilterKeyword)[keyof typeof FilterKeyword];

export type FilterType = SearchFilter['type'];

const typesByKeyword: Readonly<Record<FilterKeyword, FilterType>> = {
  in: 'connector',
  type: 'contentType',
  from: 'person',
  time: 'lastUpdated',
  after: 'lastUpdated',
  before: 'lastUpdated',
};

/** Keywords that make a filter. The others only lead to suggestions and stay in the query. */
export const operatorKeywords: ReadonlySet<FilterKeyword> = new Set<FilterKeyword>([
  'in',
  'type',
  'from',
  'time',
]);

function isFilterKeyword(word: string): word is FilterKeyword {
  return Object.hasOwn(typesByKeyword, word);
}

export function filterTypeForKeyword(word: string): FilterType {
  if (!isFilterKeyword(word)) throw new Error(`Unexpected keyword: ${word}`);
  return typesByKeyword[word];
}

/** Undefined for filters that can't be typed. */
export function keywordForFilterType(type: FilterType): FilterKeyword | undefined {
  switch (type) {
    case 'contentType':
      return 'type';
    case 'person':
      return 'from';
    case 'lastUpdated':
      return 'time';
    case 'channel':
    case 'ocr':
    case 'verified':
      return undefined;
    default:
      return 'in';
  }
}

export function operatorToken(keyword: FilterKeyword, value: string): string {
  return `${keyword}:${value}`;
}

/** Japanese keyboards write wide blanks. */
export function splitAtBlanks(query: string): string[] {
  return query.split(/[ \u3000]/);
}

/** The word that is being typed; empty after a blank. */
export function lastWordOf(query: string): string {
  return splitAtBlanks(query).at(-1) ?? '';
}

/** The operators of a query in their order. Their values end at the next blank. */
export function parseOperatorTokens(query: string): [keyword: FilterKeyword, value: string][] {
  return splitAtBlanks(query).flatMap((piece) => {
    const [keyword = '', value, ...rest] = piece.split(':');
    if (value === undefined || rest.length > 0 || !isFilterKeyword(keyword)) return [];
    return [[keyword, value]];
  });
}

/** The operator that is being typed at the end of the query, with what there is of its value. */
export function parseFilterInProgress(query: string): {
  filterType: FilterType | null;
  query: string;
} {
  const word = lastWordOf(query).toLocaleLowerCase();
  const colon = word.indexOf(':');
  const keyword = word.slice(0, colon);
  if (colon < 0 || !isFilterKeyword(keyword)) return { filterType: null, query: '' };
  return { filterType: filterTypeForKeyword(keyword), query: word.slice(colon + 1) };
}

/** Also true for a longer word that ends like an operator: "within:". */
export function hasOperatorPrefix(query: string): boolean {
  for (const keyword of operatorKeywords) if (query.includes(`${keyword}:`)) return true;
  return false;
}

/** The words of the query that are searched for. */
export function stripOperatorTokens(query: string): string {
  return parseOperatorTokens(query)
    .filter(([keyword]) => operatorKeywords.has(keyword))
    .reduce(
      (text, [keyword, value]) => text.replace(operatorToken(keyword, value), () => ''),
      query,
    )
    .replace(/\s+/g, ' ')
    .trim();
}

/** What is typed after the keyword for this filter. */
export function filterTokenValue({ id, type, parameters }: SearchFilter): string {
  const isNamed = type === 'connector' || (type === 'person' && !parameters.email);
  const name = isNamed && parameters.displayName;
  return name ? name.toLowerCase().replaceAll(' ', '_') : id;
}

/** How the filter is typed, in lower case; undefined when it can't be. See `allFiltersSet`. */
export function operatorOf(filter: SearchFilter): string | undefined {
  const keyword = keywordForFilterType(filter.type);
  return keyword && operatorToken(keyword, filterTokenValue(filter)).toLowerCase();
}

export function looksLikeEmail(value: string): boolean {
  const at = value.indexOf('@');
  return at > 0 && at < value.length - 1;
}
