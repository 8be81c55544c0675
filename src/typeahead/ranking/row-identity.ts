import type { TypeaheadResult } from '../model.ts';
import { withoutPlace } from '../web-address/canonical-rules.ts';
import { canonicalizeUrl } from '../web-address/canonicalize-url.ts';

/** Waits for a result of the cloud, tells that there are no more, or is one. */
export function isLiveRow({ type }: TypeaheadResult): boolean {
  return type === 'search-result' || type === 'skeleton' || type === 'loading-completion';
}

/** Offers what is typed, as a search, a question or a task. */
export function isQueryRow({ type }: TypeaheadResult): boolean {
  return (
    type === 'suggested-query' ||
    type === 'ask-user-query' ||
    type === 'write-user-query' ||
    type === 'organize-user-query'
  );
}

/**
 * The same for rows that lead to the same thing, whoever found them: a document by its address, a
 * search or a question by its words. Undefined for a document whose address leads nowhere.
 */
export function identityOf(row: TypeaheadResult): string | undefined {
  switch (row.type) {
    case 'search-result':
    case 'recommendation':
    case 'native-recommendation':
    case 'stack-item': {
      const { url } = row.result;
      if ('brandedType' in row.result && row.result.brandedType === 'VeskStacksPage') {
        return `stack ${row.result.id3p || row.uuid}`;
      }
      const isLocalFile =
        'recordType' in row.result && row.result.recordType?.['.tag'] === 'vesk_desktop_local_file';
      return url && !isLocalFile ? documentKey(url) : row.uuid;
    }
    case 'stack':
      return `stack ${row.result.sharing_id || row.uuid}`;
    case 'suggested-query':
    case 'previous-query':
      return `search ${row.result.query.toLowerCase()}`;
    case 'ask-user-query':
      return `ask ${row.result.query.toLowerCase()}`;
    case 'answer-suggestion':
      return `ask ${row.result.text.toLowerCase()}`;
    default:
      return row.uuid;
  }
}

/** Kept, since each row is looked at many times: with every answer of a source. */
const keys = new Map<string, string | undefined>();
const mostKeys = 5000;

function documentKey(url: string): string | undefined {
  if (keys.has(url)) return keys.get(url);
  const key = makeDocumentKey(url);
  if (keys.size >= mostKeys) keys.clear();
  keys.set(url, key);
  return key;
}

function makeDocumentKey(url: string): string | undefined {
  const key = canonicalizeUrl(url);
  if (!key.startsWith('web:')) return key;
  // Only the place within the page says nothing: an invoice may be told from the next by its query.
  const address = URL.parse(url);
  return address ? withoutPlace(address.href) : undefined;
}
