import { BehaviorSubject, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { ConnectionRecord } from '#api/records/connection.ts';
import { getp } from '#mesh/services.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { LocalIndexDocument } from './contract.ts';
import { highlight } from './highlight.ts';
import { createLocalSearchIndex } from './local-search-index.ts';
import { startLocalSearchService } from './start-local-search-service.ts';

setCloudOrigin('https://cloud.example');
const patience = { timeout: 20_000, interval: 20 };
const day = 86_400_000;

function page(title: string, fields: Partial<LocalIndexDocument> = {}): LocalIndexDocument {
  const url = `https://notes.example/${encodeURIComponent(title)}`;
  return { id: title, url, title, content: '', lastUpdated: Date.now(), ...fields };
}

/** The user's apps, with what changes them. */
function provideApps(main: ReturnType<typeof startTestProcess>) {
  const connections$ = new Subject<ConnectionRecord[]>();
  main.provide('vesk-connectors', {
    getCachedOrListConnectors: async () => [],
    getCachedOrListConnections: async () => [],
    listenForConnections: () => connections$,
  });
  return connections$;
}

test('finds stored pages, but for old ones and those of connected apps', async () => {
  using main = startTestProcess();
  const connections$ = provideApps(main);
  let stored = '';
  const open = () =>
    createLocalSearchIndex({
      cachedIndex: stored,
      updateIndexCache: async (text) => {
        stored = text;
      },
    });
  const now = Date.now();
  const first = await open();
  await first.addDocumentsBatch([
    page('Launch plan', { lastUpdated: now - 89 * day }),
    page('Launch party', { lastUpdated: now - 91 * day }),
    page('Launch tasks', { connectorName: 'jira' }),
    page('Launch notes', { url: 'https://private.example/a' }),
    page('Draft'),
  ]);
  await first.addDocumentsBatch([page('Budget', { id: 'Draft' })]);

  const index = await open();
  const find = (...search: Parameters<typeof index.search>) =>
    index
      .search(...search)
      .map(({ title }) => title)
      .sort();
  expect(find(' ', {})).toEqual(['Budget', 'Launch plan', 'Launch tasks']);
  expect([find('lauch', {}), find('lau', {}), find('lau', { prefixSearch: true })]).toEqual([
    ['Launch plan', 'Launch tasks'],
    [],
    ['Launch plan', 'Launch tasks'],
  ]);
  const filter = (start?: number, end?: number) => ({
    filters: [{ id: '', type: 'lastUpdated', parameters: { start, end } } as const],
  });
  expect(find('launch', filter(now - day))).toEqual(['Launch tasks']);
  expect(find('launch', filter(undefined, now - day))).toEqual(['Launch plan']);
  expect(find('launch', { filters: [{ id: '', type: 'person', parameters: {} }] })).toEqual([]);
  const ofApp = (connectorId: string) => ({
    filters: [{ id: connectorId, type: 'connector', parameters: { connectorId } } as const],
  });
  expect(find('launch', ofApp('browser_history'))).toEqual(['Launch plan', 'Launch tasks']);
  expect(find('launch', ofApp('slack'))).toEqual([]);

  await vi.waitFor(() => {
    // Again, as the index may not listen yet.
    connections$.next([{ id_attributes: { connector: { type: 'jira' } } }]);
    expect(find('launch', {})).toEqual(['Launch plan']);
  }, patience);
  await index.clearIndex();
  expect((await open()).search('', {})).toEqual([]);
});

test('of pages that look alike three are shown, each with its address', async () => {
  using main = startTestProcess();
  provideApps(main);
  const index = await createLocalSearchIndex({
    cachedIndex: undefined,
    updateIndexCache: async () => {},
  });
  const alike = ['1', '2', '3', '4'].map((id) => ({ id, url: `https://notes.example/a?<${id}>` }));
  await index.addDocumentsBatch([
    ...alike.map((fields) => page('Meeting notes', fields)),
    page('Meeting room'),
  ]);
  const results = index.search('meeting', {});
  const texts = results.map(({ title, highlights }) => [title, highlights?.body?.text]);
  expect(texts.sort()).toEqual([
    ['Meeting notes', ['https://notes.example/a?&lt;1&gt;']],
    ['Meeting notes', ['https://notes.example/a?&lt;2&gt;']],
    ['Meeting notes', ['https://notes.example/a?&lt;3&gt;']],
    ['Meeting room', ['']],
  ]);
});

test('what a page says stays text beside its highlights', () => {
  expect(highlight('<img onerror=x> Plan & PLANS', ['plan', 'amp'])).toBe(
    '&lt;img onerror=x&gt; <em>Plan</em> &amp; <em>PLAN</em>S',
  );
  const far = `plan ${'x'.repeat(300)} plan`;
  expect(highlight(far, ['plan'])).toMatch(/^<em>plan<\/em> x{59}\.\.\. x{59} <em>plan<\/em>$/);
});

test('stands aside while the other index is there', async () => {
  using main = startTestProcess();
  provideApps(main);
  const flag$ = new BehaviorSubject(true);
  main.provide('experimentation', {
    getCachedOrFetchFeatureValue: async () => flag$.value,
    listenForFeatureValue: () => flag$,
  });
  main.provide('wharl', { isWharlAvailable: async () => true });
  const storage = (await openKvStorage(':memory:'))('localSearchIndex');
  await startService('pelloc-local-search', () => startLocalSearchService(storage), 'nonFatal');
  const index = getp('pelloc-local-search');
  await index.addToLocalIndexBatch([page('Launch plan')]);
  expect([await index.searchLocalIndex('plan'), await storage.getAll()]).toEqual([[], {}]);
  flag$.next(false);
  await index.addToLocalIndexBatch([page('Launch plan')]);
  expect(await index.searchLocalIndex('plan')).toHaveLength(1);
  flag$.next(true);
  expect(await index.searchLocalIndex('plan')).toEqual([]);
  await index.clearLocalIndex();
  flag$.next(false);
  expect(await index.searchLocalIndex('plan')).toEqual([]);
});
