/*
 * Runs getMessageSourceLists over a table of messages and compares the ids in its three lists,
 * each joined with commas, so that an empty string means an empty list.
 */
import { expect, it } from 'vitest';
import type { ChatSource } from './chat-source.ts';
import type { ChatMessage } from './compose-message.ts';
import { getMessageSourceLists } from './message-sources.ts';

const page = (uuid: string, more: Partial<ChatSource> = {}) =>
  ({ type: 'transient', uuid, title: uuid, url: '', ...more }) as ChatSource;
const [a, b, nameless] = [page('a'), page('b'), page('')];
const scoped = page('c', { inclusionType: 'scope' });

// In the first row, a, b, a and a source with an empty uuid leave 'a,b': repeats and sources
// without an id drop out. An empty search scope stands for the root and is expected as '/'.
it.each<[what: string, Partial<ChatMessage>, citations: string, context: string, scope: string]>([
  ['citations only, each once', { referencingSources: [a, b, a, nameless] }, 'a,b', '', ''],
  ['no context beside citations', { referencingSources: [a], additionalContext: [b] }, 'a', '', ''],
  ['context without citations', { additionalContext: [b, b] }, '', 'b', ''],
  ['all of the storage', { additionalContext: [b], kqzSearchScope: '' }, '', 'b', '/'],
  [
    'a scope that a source names',
    { referencingSources: [scoped], kqzSearchScope: '/x' },
    'c',
    '',
    '',
  ],
])('%s', (_, message, ...expected) => {
  const lists = getMessageSourceLists({ type: 'message', role: 'user', text: '', ...message });
  // A folder made from the scope has a fileId instead of a uuid.
  const idsOf = (sources: readonly ChatSource[]) =>
    sources.map((source) => ('uuid' in source ? source.uuid : 'fileId' in source && source.fileId));
  expect([lists.citations, lists.context, lists.scope].map((list) => idsOf(list).join())).toEqual(
    expected,
  );
});
