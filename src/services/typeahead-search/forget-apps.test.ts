/*
 * Takes one AppsFollower through a deletion that fails and the later change that makes up for it.
 * The store begins with three connected apps while the connectors report two, so slack counts as
 * gone at once. Its document leaves the cache, but the deletion throws before the new list of apps
 * is saved, and so the next change finds slack gone once more.
 */
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { ConnectionRecord } from '#api/records/connection.ts';
import { createMemoryNamespace } from '#runtime/storage/testing/memory-namespace.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { RecommendedDocument } from '#typeahead/model.ts';
import { TypeaheadCacheStore } from './cache/typeahead-cache-store.ts';
import { AppsFollower } from './forget-apps.ts';

const connection = (type: string): ConnectionRecord => ({ id_attributes: { connector: { type } } });
const document = (type: string) =>
  ({
    uuid: type,
    title: type,
    connectorInfo: { connectorType: { '.tag': type } },
  }) as unknown as RecommendedDocument;

test('documents of an app are forgotten with its connection, also when that ended elsewhere', async () => {
  const connections$ = new Subject<ConnectionRecord[]>();
  const deleted = vi.fn(async () => {});
  let isAway = true;
  const services = startTestProcess();
  services.provide('vesk-connectors', {
    getConnections: async () => [connection('notion'), connection('jira')],
    listenForConnections: () => connections$,
  });
  services.provide('wharl', {
    async deleteFromWharl(options) {
      // Throws before the spy is reached: a failed attempt doesn't count as a call.
      if (isAway) throw new Error('not now');
      // As text, so that the checks can look for an app's name wherever the condition holds it.
      await Reflect.apply(deleted, undefined, [JSON.stringify(options)]);
    },
  });
  const cache = new TypeaheadCacheStore(createMemoryNamespace());
  await cache.replace('omnibox-recommendations', ['notion', 'jira', 'slack'].map(document));
  // As an earlier run has left it.
  await cache.saveMetadata({ connectedApps: ['slack', 'jira', 'notion'] });
  const follower = new AppsFollower(cache);
  follower.start();
  const known = () => cache.all('omnibox-recommendations').map(({ uuid }) => uuid);
  await vi.waitFor(() => expect(known()).toEqual(['notion', 'jira']));
  isAway = false;
  // Compared with the stored slack, jira and notion, this leaves slack and notion to one common
  // deletion.
  connections$.next([connection('jira')]);
  await vi.waitFor(() => expect(known()).toEqual(['jira']));
  await vi.waitFor(() => expect(deleted).toHaveBeenCalledOnce());
  expect(deleted).toHaveBeenCalledWith(expect.stringMatching(/slack.*notion/));
  expect(deleted).not.toHaveBeenCalledWith(expect.stringContaining('jira'));
  follower.stop();
});
