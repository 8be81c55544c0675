/*
 * Checks how messages streamed by the cloud are joined with those held here, and how attachments
 * that the cloud leaves out are filled in again.
 */
import { expect, test } from 'vitest';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import {
  createSourceRestorer,
  mergeSourceDocument,
  mergeStreamedMessages,
} from './merge-streamed-messages.ts';

const asked = (id: string, attachments: SourceDocument[] = []): ConversationMessage => ({
  id,
  status: 'success',
  messageType: { case: 'userMessage', value: { text: id, attachments } },
});

// In the first row `b` is shared, so only `a` before it is kept and `c` goes. Without a shared id
// the held ones stay in front, unless more were sent than held, as in the third row.
test.each([
  [['a', 'b', 'c'], ['b', 'x'], true, false, ['a', 'b', 'x']],
  [['a', 'b'], ['x'], true, false, ['a', 'b', 'x']],
  [['a'], ['x', 'y'], true, false, ['x', 'y']],
  [['a', 'b'], ['x'], true, true, ['x']],
  [['a', 'b'], ['x'], false, false, ['x']],
])(
  '%j and %j from the cloud, history kept: %s, known before: %s',
  (held, sent, keeps, had, all) => {
    const messagesOf = (ids: string[]) => ids.map((id) => asked(id));
    const merged = mergeStreamedMessages(messagesOf(held), messagesOf(sent), {
      preserveForkHistory: keeps,
      hadServerConversationId: had,
    });
    expect(merged.map(({ id }) => id)).toEqual(all);
  },
);

test('a question keeps what it attached, also when the cloud sends less of it or nothing', () => {
  const document = { uuid: 'd', title: 'Plan', url: 'u', relevanceScore: 2, highlights: {} };
  const failed: ConversationMessage = { ...asked('error-1'), status: 'error' };
  // The failed message is dropped first, which puts `pending-1` at place 0. There it matches the
  // streamed question, whose id is a different one.
  const restore = createSourceRestorer([failed, asked('pending-1', [document])]);
  const merge = (attachments: SourceDocument[]) =>
    restore(asked('server', attachments), 0).messageType.value;
  expect(merge([])).toMatchObject({ attachments: [document] });
  // A blank url, a relevance of 0 and this title count as left out; only `body` is news.
  const sent = { uuid: 'd', title: ' Untitled ', url: '', relevanceScore: 0, body: 'text' };
  expect(merge([sent])).toMatchObject({ attachments: [{ ...document, body: 'text' }] });
  expect(mergeSourceDocument(sent, new Map())).toBe(sent);
});
