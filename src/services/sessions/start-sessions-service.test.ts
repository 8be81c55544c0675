/*
 * Leads one service through joining, leaving and ending over a store in memory, and compares the
 * store with the ids handed out.
 */
import { expect, test } from 'vitest';
import { runtime } from '#mesh/services.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startSessionsService } from './start-sessions-service.ts';

test('a session lasts as long as anybody holds it, and not beyond a restart', async () => {
  const store = (await openKvStorage(':memory:'))('sessions');
  // Left over from an earlier run: its id must not be handed out again.
  await store.set('search', { id: 'of the last run', owners: ['launcher'] });
  runtime.registerServiceStarted('sessions');
  const sessions = startSessionsService(store);

  const join = (owner: string) => sessions.createOrGetSessionId('search', owner);
  // Three calls at once must agree on one id, and 'launcher', who joins twice, is stored once.
  const [id, ...ids] = await Promise.all([join('launcher'), join('main'), join('launcher')]);
  expect(id).toMatch(/^[\da-f]{8}-/);
  expect(ids).toEqual([id, id]);
  expect(await store.getAll()).toEqual({ search: { id, owners: ['launcher', 'main'] } });

  await sessions.deleteSessionId('search', 'launcher');
  // Nobody holds 'chat'; deleting it must not reject.
  await sessions.deleteSessionId('chat', 'launcher');
  expect(await join('main')).toBe(id);
  await sessions.deleteSessionId('search', 'main');
  expect(await store.getAll()).toEqual({});
  expect(await join('main')).not.toBe(id);
});
