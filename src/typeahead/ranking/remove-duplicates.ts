import { tagged } from '#runtime/logging/logger.ts';
import type { TypeaheadResult } from '../model.ts';
import { identityOf, isQueryRow } from './row-identity.ts';

const log = tagged('typeahead/ranking');

/** Sources answer more than once, and each row stays as it came first. */
export function keepFirstOfEachId(rows: readonly TypeaheadResult[]): TypeaheadResult[] {
  const ids = new Set<string>();
  return rows.filter(({ uuid }) => {
    const isNew = !ids.has(uuid);
    ids.add(uuid);
    return isNew;
  });
}

/** A chat is mostly named after the question that it began with: it stands for that search, too. */
export function dropQueriesOfChats(rows: readonly TypeaheadResult[]): TypeaheadResult[] {
  const chats = new Map<string, TypeaheadResult>();
  for (const row of rows) {
    if (row.type === 'recent-chat' && !chats.has(row.result.title))
      chats.set(row.result.title, row);
  }
  return rows.filter((row) => {
    if (row.type === 'previous-query') return !chats.has(row.result.query);
    return row.type !== 'recent-chat' || chats.get(row.result.title) === row;
  });
}

/**
 * Of rows that lead to the same thing the one with the highest score stays, where the first was. What
 * the user has typed always stays.
 */
export function keepBestOfEachThing(rows: readonly TypeaheadResult[]): TypeaheadResult[] {
  const best = new Map<string, TypeaheadResult>();
  for (const row of rows) {
    const identity = identityOf(row);
    if (identity === undefined) {
      log.warn('Invalid url during dedupe');
      continue;
    }
    const other = best.get(identity);
    const isBetter = !other || (!isQueryRow(other) && (isQueryRow(row) || row.score > other.score));
    if (isBetter) best.set(identity, row);
  }
  return [...best.values()];
}

const mostOfOneTitle = 3;

/** Copies of a template, notes of a meeting that recurs: the first ones are enough. */
export function limitEqualTitles(rows: readonly TypeaheadResult[]): TypeaheadResult[] {
  const counts = new Map<string, number>();
  return rows.filter((row) => {
    if (row.type !== 'search-result' && row.type !== 'recommendation') return true;
    const { title, connectorInfo } = row.result;
    if (!title || !connectorInfo?.connectorId) return true;
    const key = `${title}|${connectorInfo.connectorId}`;
    const count = (counts.get(key) ?? 0) + 1;
    counts.set(key, count);
    return count <= mostOfOneTitle;
  });
}
