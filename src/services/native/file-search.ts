import type { Instant, SearchFilter } from '#api/search-filter.ts';

/** What is looked for among the user's files. */
export interface FileSearch {
  query: string;
  /** Absolute paths. Nothing outside them is found. */
  folders: readonly string[];
  /** Also looks into the files, where the system can. */
  contentSearch: boolean;
  /** The kinds of files that are found; empty for all. Kinds that a system doesn't know narrow nothing. */
  contentTypes: readonly string[];
  /** When the file was changed. */
  changed?: DateRange | undefined;
}

export interface DateRange {
  start: Date;
  end: Date;
}

/** What the filters of a search mean for files. Those for people, apps and channels mean nothing. */
export function readFileFilters(
  filters: readonly SearchFilter[],
): Pick<FileSearch, 'contentTypes' | 'changed'> {
  const contentTypes = filters.flatMap((filter) =>
    filter.type === 'contentType' ? [filter.parameters.key] : [],
  );
  const [dates] = filters.flatMap((filter) =>
    filter.type === 'lastUpdated' ? [filter.parameters] : [],
  );
  const [start, end] = [toDate(dates?.start), toDate(dates?.end)];
  return { contentTypes, changed: start && end && { start, end } };
}

function toDate(instant: Instant | undefined): Date | undefined {
  const date = instant === undefined ? undefined : new Date(instant);
  return date && !Number.isNaN(date.getTime()) ? date : undefined;
}

/** The words of a query. Undefined when they are too short to look for: nearly all names have them. */
export function searchableWords(query: string): string[] | undefined {
  const words = query.split(/\s+/).filter(Boolean);
  return words.some((word) => word.length > 1) ? words : undefined;
}
