import type { TypeaheadResult } from '../model.ts';
import { identityOf } from './row-identity.ts';

/**
 * Of a document that both this machine and the cloud have found mostly our own row is shown, as it was
 * there first. Only the cloud knows the passage that fits what is typed.
 */
export function sharePassages(
  shown: readonly TypeaheadResult[],
  found: readonly TypeaheadResult[],
): TypeaheadResult[] {
  const passages = new Map(
    found.flatMap((row) => {
      const body = row.type === 'search-result' && row.result.highlights?.body;
      return body ? [[identityOf(row), body] as const] : [];
    }),
  );
  if (passages.size === 0) return [...shown];
  return shown.map((row) => {
    if (row.type !== 'recommendation') return row;
    const { highlights } = row.result;
    const body = passages.get(identityOf(row));
    // The same row stays the same object: only news is sent to the page.
    if (!body || body === highlights?.body) return row;
    return { ...row, result: { ...row.result, highlights: { ...highlights, body } } };
  });
}

/** What this machine remembers may have been moved since: the cloud says where it is now, and its name. */
export function shareAddresses(
  shown: readonly TypeaheadResult[],
  found: readonly TypeaheadResult[],
): TypeaheadResult[] {
  const latest = new Map(
    found.flatMap((row) => (row.type === 'search-result' ? [[row.uuid, row] as const] : [])),
  );
  return shown.map((row) => {
    const isRemembered = row.type === 'recommendation' || row.type === 'native-recommendation';
    const now = latest.get(row.uuid);
    if (!isRemembered || !now?.result.url || identityOf(now) === identityOf(row)) return row;
    const { title, url } = now.result;
    return { ...row, result: { ...row.result, title, url } };
  });
}
