/*
 * Takes the service through a change of ids and the deletion of a chat, on a database in memory.
 * The steps build on each other, as they share one store.
 */
import { NEVER, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startUnsentTextsService } from './start-unsent-texts-service.ts';

test('a text stays in its field when what the field is about gets another id', async () => {
  using window = startTestProcess();
  // The service registers for logout when it starts; this stream never emits, so nothing is
  // cleared.
  window.provide('logout', { registerService: () => NEVER });
  const deleted$ = new Subject<{ conversationIds: string[]; localIds: string[] }>();
  window.provide('conversation', { conversationsDeletedObservable: () => deleted$ });
  const open = await openKvStorage(':memory:');
  const start = () => startUnsentTextsService(open('unsent-texts'));
  await startService('unsent-texts', start, 'nonFatal');
  const texts = window.getp('unsent-texts');
  const text = { written: 'Half a tit', sent: '', begunWith: 'Section 2' };
  await texts.keepText('stack ours section-title one', text);
  // Two parts of the same field id change at once, and the text has to be found under the new
  // whole.
  await texts.followIds({ ours: 'made', one: 'first' });
  expect(await texts.readText('stack made section-title first')).toEqual(text);

  // A page that hasn't heard of it ends the text.
  await texts.keepText('stack ours section-title one', { written: '', sent: '' });
  // The empty text named the field by its former ids and still removed the record under the
  // present ones.
  expect(await texts.findTexts('stack')).toEqual([]);

  // What belongs to a deleted chat goes with it.
  await texts.keepText('search-target-chat-1', { written: '{}', sent: '' });
  // Its id doesn't contain the deleted chat's; it has to go because its written text is that id.
  await texts.keepText('shared-chat token', { written: 'chat-1', sent: 'Their draft' });
  await texts.keepText('search-target-chat-2', { written: '{}', sent: '' });
  await vi.waitFor(async () => {
    // A `Subject` doesn't repeat events for late subscribers, so the deletion is sent again with
    // each try until the service has acted on it.
    deleted$.next({ conversationIds: ['in the cloud'], localIds: ['chat-1'] });
    expect(await texts.findTexts('')).toMatchObject([{ fieldId: 'search-target-chat-2' }]);
  });
});
