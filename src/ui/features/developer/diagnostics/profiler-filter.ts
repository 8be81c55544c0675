import type { MethodCallRecord } from '#services/discovery-profiler/contract.ts';

const columns = ['serviceId', 'method', 'sourceNode', 'targetNode'] as const;
type Column = (typeof columns)[number];

/** What people type for the columns. */
const aliases: ReadonlyMap<string, Column> = new Map([
  ['service', 'serviceId'],
  ['serviceid', 'serviceId'],
  ['method', 'method'],
  ['source', 'sourceNode'],
  ['from', 'sourceNode'],
  ['sourcenode', 'sourceNode'],
  ['target', 'targetNode'],
  ['to', 'targetNode'],
  ['targetnode', 'targetNode'],
]);

export interface ProfilerFilter {
  /** Wanted texts by column. One of a column's texts is enough, but every column must match. */
  byColumn: ReadonlyMap<Column, readonly string[]>;
  /** Texts that each have to stand in some column. */
  global: readonly string[];
}

/** Reads "service:search method:get worker". */
export function parseProfilerFilter(text: string): ProfilerFilter {
  const byColumn = new Map<Column, string[]>();
  const global: string[] = [];
  for (const term of text.trim().toLowerCase().split(/\s+/).filter(Boolean)) {
    const colon = term.indexOf(':');
    const isColumnTerm = colon > 0 && colon < term.length - 1;
    const column = isColumnTerm ? aliases.get(term.slice(0, colon)) : undefined;
    const value = term.slice(colon + 1);
    if (column) byColumn.set(column, [...(byColumn.get(column) ?? []), value]);
    else global.push(term);
  }
  return { byColumn, global };
}

export function matchesProfilerFilter(
  call: Pick<MethodCallRecord, Column>,
  { byColumn, global }: ProfilerFilter,
): boolean {
  const fieldOf = (column: Column) => String(call[column]).toLowerCase();
  return (
    [...byColumn].every(([column, texts]) =>
      texts.some((text) => fieldOf(column).includes(text)),
    ) && global.every((text) => columns.some((column) => fieldOf(column).includes(text)))
  );
}
