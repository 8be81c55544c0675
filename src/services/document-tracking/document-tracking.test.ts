/*
 * Runs the document tracking service against a cloud that lives in a map, with its storage in
 * memory, and follows documents through being changed, summarized and seen. The service is started
 * once and keeps its records between tests, so each test uses a key of its own. Where time
 * matters, only the clock is faked and moved on by hand while timers run for real, which makes
 * documents due for another look without a long wait.
 */
import { firstValueFrom, lastValueFrom, of, type Subscription } from 'rxjs';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { DocumentChangeState } from './contract.ts';
import { startDocumentTrackingService } from './start-document-tracking-service.ts';

const other = startTestProcess();
/**
 * Lookups wait for a real timer and several asynchronous steps, which may take longer than the
 * second that `waitFor` allows by default.
 */
const patiently = { timeout: 20_000 };
/** What the cloud has, by the ids of the documents. */
const texts = new Map<string, { text: string; time: number }>();
/**
 * Ids whose text was asked for, apart from mere version lookups.
 */
const bodiesAsked: string[] = [];
const asked = vi.fn();
other.provide('hvk-api', {
  callApiV2: (async (_route: string, { url_or_uuids, include_body }: LinkRequest) => ({
    results: url_or_uuids.map(({ link_type: { uuid } }) => {
      const found = texts.get(uuid);
      if (!found) return { error_code: 'not_found' };
      if (include_body) bodiesAsked.push(uuid);
      const body = include_body && { body: { blob_content: { raw: found.text } } };
      return { provider_updated_at_ms: found.time, ...body };
    }),
  })) as never,
  grpc: {
    getConversationResponse: (...question: unknown[]) => {
      // The eighth argument carries the old and the new text, in this order.
      asked(question[7]);
      const value = { text: '- New price [1]' };
      return of({ messages: [{ messageType: { case: 'assistantMessage', value } }] });
    },
  } as never,
});
interface LinkRequest {
  url_or_uuids: { link_type: { uuid: string } }[];
  include_body: boolean;
}

const followed: Subscription[] = [];
afterEach(() => {
  // `splice(0)` also empties the list, so the next test doesn't unsubscribe these again.
  for (const one of followed.splice(0)) one.unsubscribe();
});
beforeAll(async () => {
  const storage = (await openKvStorage(':memory:'))('tracked-documents');
  await startService('document-tracking', () => startDocumentTrackingService(storage), 'nonFatal');
});

/** A document on screen, and what was told of it. */
async function showDocument(key: string, text: string) {
  const tracking = other.getp('document-tracking');
  const told: (DocumentChangeState | undefined)[] = [];
  followed.push(
    other
      .get('document-tracking')
      .followChangeState(key)
      .subscribe((state) => told.push(state)),
  );
  texts.set(key, { text, time: 1 });
  await tracking.ensureTracked([{ documentKey: key }]);
  await tracking.reportActive(key);
  // The first thing told is undefined, as nothing is stored yet; the state follows once the text
  // has been fetched.
  await vi.waitFor(() => expect(told.at(-1)).toMatchObject({ hasNew: false }), patiently);
  return {
    tracking,
    told,
    /** Somebody writes it anew, and the user comes back to it later. */
    async change(next: string, time: number) {
      texts.set(key, { text: next, time });
      // Moves only the faked clock: six minutes later the last look is old enough for
      // `reportActive` to bring about another.
      vi.setSystemTime(Date.now() + 6 * 60_000);
      await tracking.reportActive(key);
    },
  };
}

test('a changed document is new until the user has seen it, with a summary that is made once', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { tracking, told, change } = await showDocument('prices', 'Price: 10');
  await change('Price: 12', 2);
  await vi.waitFor(() => expect(told.at(-1)).toMatchObject({ hasNew: true }), patiently);
  expect(told.at(-1)).toEqual({ hasNew: true, oldVersion: '1', newVersion: '2' });

  expect(await tracking.canSummarizeChanges('prices')).toBe(true);
  const summarize = () => lastValueFrom(other.get('document-tracking').generateSummary('prices'));
  const summary = await summarize();
  expect(summary).toMatchObject({ text: '- New price', oldVersion: '1', newVersion: '2' });
  expect(asked.mock.lastCall).toMatchObject([[{ body: 'Price: 10' }, { body: 'Price: 12' }]]);
  await tracking.submitSummaryReview('prices', '1', '2', 'up');
  expect(await summarize()).toMatchObject({ text: '- New price', reviewVote: 'up' });
  // The second summary came from the record, vote included, without another question to the
  // assistant.
  expect(asked).toHaveBeenCalledOnce();

  // What was written after the summary is still new.
  await change('Price: 15', 3);
  await vi.waitFor(() => expect(told.at(-1)).toMatchObject({ newVersion: '3' }), patiently);
  // The latest text is now `Price: 15`, so this hash matches only the target of the stored
  // summary. Version 2 becomes the seen one and version 3 stays new.
  await tracking.markVersionAsSeen('prices', '2', summary.newContentHash);
  await vi.waitFor(
    () => expect(told.at(-1)).toEqual({ hasNew: true, oldVersion: '2', newVersion: '3' }),
    patiently,
  );
  await tracking.markDocumentAsSeen('prices');
  await vi.waitFor(() => expect(told.at(-1)).toMatchObject({ hasNew: false }), patiently);
  vi.useRealTimers();
});

test('texts are fetched only when they were written anew; the same words are no news', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { told, change } = await showDocument('notes', 'Same');
  // The first look has fetched the text already; only later requests are to be counted.
  bodiesAsked.length = 0;
  await change('Same', 1);
  await change('Same', 2);
  await vi.waitFor(() => expect(told.at(-1)).toMatchObject({ newVersion: '2' }), patiently);
  // The version went from 1 to 2 with the same text, so the seen version moves along and nothing
  // is new.
  expect(told.at(-1)).toMatchObject({ hasNew: false, oldVersion: '2' });
  expect(bodiesAsked).toEqual(['notes']);
  vi.useRealTimers();
});

test('what the search doesn’t know has no state, and no summary', async () => {
  const tracking = other.getp('document-tracking');
  await tracking.ensureTracked([{ documentKey: 'unknown' }]);
  // Followers are told something at once, even when there is no record.
  expect(
    await firstValueFrom(other.get('document-tracking').followChangeState('unknown')),
  ).toBeUndefined();
  expect(await tracking.canSummarizeChanges('unknown')).toBe(false);
  await expect(
    lastValueFrom(other.get('document-tracking').generateSummary('unknown')),
  ).rejects.toThrow('not tracked');
});
