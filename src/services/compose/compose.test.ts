import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { RouteName } from '#api/route-table.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { DeletedConversations } from '#services/conversation/contract.ts';
import type { ComposeSession, ComposeVoice } from './contract.ts';
import { startComposeService } from './start-compose-service.ts';

interface SavedData {
  data_id?: string;
  data_item?: { user_data_key: string };
}
const call = vi.fn<(route: RouteName, argument: SavedData) => Promise<unknown>>();
const page = startTestProcess();
page.provide('hvk-api', { callApiV2: call as never });
const database = await openKvStorage(':memory:');
const namespaces = {
  sessions: database('compose-sessions'),
  draftVersions: database('compose-draft-versions'),
  voices: database('compose-voices'),
  templates: database('assist-templates'),
  actions: database('assist-actions'),
};
await startService('compose', () => startComposeService(namespaces), 'nonFatal');
const compose = page.getp('compose');

beforeEach(() => {
  call.mockImplementation(async (route) =>
    route === 'contextEngineAssistApiListUserData' ? { items: {}, cursor: '' } : { data_id: 'key' },
  );
});
afterEach(async () => {
  call.mockReset();
  await compose.tearDown();
});

const session = (id: string, more: Partial<ComposeSession> = {}): ComposeSession => ({
  id,
  messagesHistory: [],
  sources: [],
  artifacts: [],
  ...more,
});
const savedIds = () =>
  call.mock.calls
    .filter(([route]) => route === 'contextEngineAssistApiSaveUserData')
    .map(([, { data_item, data_id }]) => [data_item?.user_data_key, data_id]);

test('what was changed last wins on both sides, whatever the revisions say', async () => {
  const local = [
    session('offline', { dataId: 'a', rev: 1, lastUpdated: 20 }),
    session('elsewhere', { dataId: 'b', rev: 1, lastUpdated: 10 }),
    session('same', { dataId: 'c', rev: 2, lastUpdated: 10 }),
    session('unread', { dataId: 'd' }),
    session('new 1'),
    session('new 2'),
    session('gone', { dataId: 'e' }),
  ];
  const fetched = [
    session('offline', { dataId: 'a', rev: 5, lastUpdated: 10 }),
    session('elsewhere', { dataId: 'b', rev: 2, lastUpdated: 20 }),
    session('same', { dataId: 'c', rev: 2, lastUpdated: 10 }),
    session('unread', { dataId: 'd', rev: 0 }),
    session('theirs', { dataId: 'f', rev: 1 }),
  ];
  const { updated, deletedIds } = await compose.syncComposeSessions(local, fetched);
  expect(updated).toEqual([
    { ...local[0], dataId: 'key' },
    fetched[1],
    { ...local[4], dataId: 'key' },
    { ...local[5], dataId: 'key' },
    fetched[4],
  ]);
  expect(deletedIds).toEqual([]);
  expect(savedIds()).toEqual([
    ['offline', 'a'],
    ['new 1', undefined],
    ['new 2', undefined],
  ]);
});

test('lists are kept on this machine until the user signs out; other versions read as none', async () => {
  const voice: ComposeVoice = { id: 'v', name: 'Brief', description: '', sources: [] };
  await compose.saveComposeSessions([session('s')]);
  await compose.saveComposeVoices([voice]);
  expect(await compose.loadComposeSessions()).toEqual([session('s')]);
  expect(await compose.loadComposeVoices()).toEqual([voice]);
  await namespaces.sessions.set('sessions', { rows: [session('s')], version: 2 });
  expect(await compose.loadComposeSessions()).toEqual([]);
  await compose.tearDown();
  expect(await compose.loadComposeVoices()).toEqual([]);
});

test('the cloud keeps each record under its own access and tells of refusals', async () => {
  const voice: ComposeVoice = { id: 'v', name: 'Brief', description: '', sources: [] };
  expect(await compose.saveComposeApiVoice({ ...voice, accessType: 'team' })).toMatchObject({
    dataId: 'key',
  });
  await compose.saveComposeApiVoice(voice);
  await compose.saveComposeApiSession(session('s', { dataId: 'known' }));
  expect(call.mock.calls.map(([, argument]) => argument)).toMatchObject([
    { access_type: { '.tag': 'team' } },
    { access_type: { '.tag': 'individual' } },
    { data_id: 'known', data_item: { user_data_type: 'sessions', user_data_key: 's' } },
  ]);
  expect(call.mock.calls[2]?.[1]).not.toHaveProperty('access_type');

  call.mockClear();
  await compose.deleteComposeApiVoice(voice);
  expect(call).not.toHaveBeenCalled();
  call.mockRejectedValue(new Error('refused'));
  await expect(compose.deleteComposeApiVoice({ ...voice, dataId: 'key' })).rejects.toThrow();
});

test('settings that are changed at once are all kept, those of tabs until the end', async () => {
  const changes: unknown[] = [];
  const following = page
    .get('compose')
    .assistActionSettingsObservable()
    .subscribe((settings) => changes.push(settings));
  await vi.waitFor(async () => {
    await compose.saveAssistActionBarSetting({ isShown: true });
    expect(changes).not.toHaveLength(0);
  }, 20_000);
  await Promise.all([
    ...['a', 'b', 'c'].map((id) => compose.saveAssistActionSetting(id, { isPinned: true })),
    compose.saveAssistActionBarSetting({ side: 'left' }),
    compose.saveAssistActionsPerTabSettings('tab', { isHidden: true }),
  ]);
  const pinned = { isPinned: true };
  const expected = {
    actionSettings: { a: pinned, b: pinned, c: pinned },
    actionBarSettings: { isShown: true, side: 'left' },
    perTabSettings: { tab: { isHidden: true } },
  };
  expect(await compose.getAllAssistActionSettings()).toEqual(expected);
  await vi.waitFor(() => expect(changes.at(-1)).toEqual(expected), 20_000);
  following.unsubscribe();
  expect(await namespaces.actions.get('actionSettings')).toEqual({
    settings: expected.actionSettings,
    actionBarSettings: expected.actionBarSettings,
    version: 1,
  });
});

test('the versions of a draft go with its chat', async () => {
  const deleted = new Subject<DeletedConversations>();
  page.provide('conversation', { conversationsDeletedObservable: () => deleted });
  await vi.waitFor(() => expect(deleted.observed).toBe(true), 20_000);
  const version = { answerId: 'answer', number: 1, markdown: '# Plan', time: 1, changeCount: 0 };
  const kept = { versions: [version] };
  await compose.saveDraftVersions('chat', kept);
  await compose.saveDraftVersions('other', kept);
  deleted.next({ conversationIds: ['in the cloud'], localIds: ['chat'] });
  const load = () => compose.loadDraftVersions('chat');
  await vi.waitFor(async () => expect(await load()).toEqual({ versions: [] }), 20_000);
  expect(await compose.loadDraftVersions('other')).toEqual(kept);
});
