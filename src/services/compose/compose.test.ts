import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiResponseError } from '#api/api-response-error.ts';
import type { RouteName } from '#api/route-table.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { DeletedConversations } from '#services/conversation/contract.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import { LeftWork } from '#services/logout/left-work.ts';
import type { ComposeSession, ComposeVoice } from './contract.ts';
import { startComposeService } from './start-compose-service.ts';

/**
 * Listing passes `access_type` too; `data_item` is read from saves alone.
 */
interface SavedData {
  data_id?: string;
  access_type?: { '.tag': string };
  data_item?: { user_data_key: string; user_data: string };
}
/**
 * One mock takes the calls of all routes, so an implementation has to look at `route` to tell
 * listing from saving and deleting.
 */
const call = vi.fn<(route: RouteName, argument: SavedData) => Promise<unknown>>();
const page = startTestProcess();
page.provide('hvk-api', { callApiV2: call as never });
const database = await openKvStorage(':memory:');
/**
 * Held here, so that tests can put in data of older versions before the first load and look at
 * what was written.
 */
const namespaces = {
  sessions: database('compose-sessions'),
  draftVersions: database('compose-draft-versions'),
  voices: database('compose-voices'),
  templates: database('assist-templates'),
  actions: database('assist-actions'),
};
/**
 * The signed-in account is `maya`: what a sign-out leaves behind goes to the namespace `left by
 * maya`, and only giving back to that name finds it.
 */
const leftWork = new LeftWork({
  namespaceOf: (accountId) => database(`left by ${accountId}`),
  getOwner: async () => 'maya',
});
/**
 * A `Subject` keeps nothing for late subscribers, so a test must see `observed` before it emits a
 * reason.
 */
const signOuts$ = new Subject<LogoutReason>();
page.provide('logout', { registerService: () => signOuts$, completeService: () => {} });
await startService('compose', () => startComposeService(namespaces, leftWork), 'nonFatal');
const compose = page.getp('compose');

// Set before each test, since `mockReset` takes the implementation away. Listing finds nothing,
// and other routes answer with the same key.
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
/**
 * It has no `accessType`, so it counts as individual unless a test adds one.
 */
const voice: ComposeVoice = { id: 'v', name: 'Brief', description: '', sources: [] };
/**
 * Refused and failed saves are in it as well, because the mock notes a call before its outcome is
 * known.
 */
const saved = () =>
  call.mock.calls
    .filter(([route]) => route === 'contextEngineAssistApiSaveUserData')
    .map(([, argument]) => argument);
const savedIds = () => saved().map(({ data_item }) => [data_item?.user_data_key]);

test('the lists of older versions are taken over and sent, until the user signs out', async () => {
  // Two old forms under the name of their kind: sessions wrapped with a version, tones as a bare
  // array.
  await namespaces.sessions.set('sessions', { rows: [session('s')], version: 1 });
  await namespaces.voices.set('voices', [voice]);
  expect(await compose.loadComposeSessions()).toMatchObject([session('s')]);
  expect(await compose.loadComposeVoices()).toEqual([voice]);
  // Loading doesn't wait for the sending, and either kind may be sent first, hence the polling and
  // the sorting.
  await vi.waitFor(() => expect(savedIds().toSorted()).toEqual([['s'], ['v']]), 20_000);
  // Each session now has a key of its own, and the old list under `sessions` is gone.
  expect(Object.keys((await namespaces.sessions.getAll()) ?? {})).toEqual(['record/s']);
  await compose.tearDown();
  // The old list must not be taken over a second time after everything was deleted.
  expect(await compose.loadComposeVoices()).toEqual([]);
});

test('tones have their own access; a refused change is taken back, a new tone stays', async () => {
  await compose.saveComposeVoice({ ...voice, accessType: 'team' });
  await compose.saveComposeVoice({ ...voice, id: 'own', name: 'Own' });
  expect(saved().map(({ access_type }) => access_type?.['.tag'])).toEqual(['team', 'individual']);

  // The cloud now lists `v` for the team, as it was before the rename.
  const items = { key: { user_data: JSON.stringify({ ...voice, accessType: 'team' }) } };
  call.mockImplementation(async (route, { access_type }) => {
    // Saving and deleting are both refused, while listing still works.
    if (route !== 'contextEngineAssistApiListUserData') throw new ApiResponseError(route, 403, {});
    return { items: access_type?.['.tag'] === 'team' ? items : {} };
  });
  const renamed = { ...voice, name: 'Renamed' };
  await expect(compose.saveComposeVoice(renamed)).rejects.toMatchObject({ status: 403 });
  await expect(compose.deleteComposeVoice('v')).rejects.toMatchObject({ status: 403 });
  await expect(compose.saveComposeVoice({ ...renamed, id: 'new' })).rejects.toThrow();
  const names = (await compose.loadComposeVoices()).map(({ name }) => name);
  // `Brief` is `v`, with its rename and its deletion taken back. `Renamed` is the new tone with
  // the id `new`, not the refused change.
  expect(names.toSorted()).toEqual(['Brief', 'Own', 'Renamed']);
  // Only the new tone still waits for the cloud.
  expect(await compose.sendUnsent()).toBe(1);
});

test('colleagues get no document that a shared tone was made from; its owner’s machine keeps it', async () => {
  // The word stands in the file and in the message, so one check on the sent text covers both.
  const file = { type: 'local_file_content', uuid: 'f', fileName: 'a.txt', content: 'Secret' };
  const said = { type: 'message', role: 'user', text: 'Like our letter to Secret', ts: 1 };
  const material = { sources: [file], messagesHistory: [said] };
  const shared = { ...voice, ...material, accessType: 'team' } as unknown as ComposeVoice;
  await compose.saveComposeVoice(shared);
  const [data] = saved().map(({ data_item }) => data_item?.user_data ?? '');
  expect(data).toContain('"Brief"');
  expect(data).not.toContain('Secret');

  const theirs = { ...shared, id: 'old', name: 'Shared by an older version' };
  call.mockImplementation(async (_, { access_type }) => {
    // Made from the text that was really sent, so it comes back without material, as the owner's
    // own copy.
    const mine = { user_data: data?.replace('Brief', 'Renamed elsewhere'), is_owned: true };
    const old = { user_data: JSON.stringify(theirs), is_owned: false };
    return { items: access_type?.['.tag'] === 'team' ? { key: mine, old } : {} };
  });
  await compose.syncComposeVoices();
  // The owner's copy is empty and owned, so `keepMaterial` fills it from this machine. The other
  // belongs to a colleague and still has its material, which `withoutMaterial` strips on listing.
  expect(await compose.loadComposeVoices()).toMatchObject([
    { name: 'Renamed elsewhere', sources: [file], messagesHistory: [said] },
    { name: 'Shared by an older version', sources: [], messagesHistory: [] },
  ]);
});

test('who renames a tone keeps what another machine has changed in it', async () => {
  // The mock reads this variable at each call, so a new value is what the cloud answers from then
  // on.
  let theirs = { ...voice, description: 'For letters' };
  call.mockImplementation(async (route, { access_type }) => {
    if (route !== 'contextEngineAssistApiListUserData') return { data_id: 'key' };
    const isTeam = access_type?.['.tag'] === 'team';
    return { items: isTeam ? {} : { key: { user_data: JSON.stringify(theirs), is_owned: true } } };
  });
  // This state becomes the base against which later changes on either side are told apart.
  await compose.syncComposeVoices();
  const [known = voice] = await compose.loadComposeVoices();
  theirs = { ...theirs, name: 'Named at home', description: 'For all customers' };
  await compose.saveComposeVoice({ ...known, name: 'Named at work' });
  // Both sides have changed the name, so the one saved last stays. The description here is still
  // that of the base, so the one from the other machine is taken.
  const changed = { name: 'Named at work', description: 'For all customers' };
  expect(JSON.parse(saved().at(-1)?.data_item?.user_data ?? '')).toMatchObject(changed);
  expect(await compose.loadComposeVoices()).toMatchObject([changed]);

  await compose.deleteComposeVoice(voice.id);
  // The content has to differ: a settled deletion gives way only to a copy that isn't the one
  // deleted here.
  theirs = { ...theirs, description: 'Saved at home after that' };
  await compose.syncComposeVoices();
  expect(await compose.loadComposeVoices()).toMatchObject([theirs]);
});

test('a tone that was deleted in one window while it was changed in another is saved anew', async () => {
  await compose.saveComposeVoice(voice);
  const [known = voice] = await compose.loadComposeVoices();
  await compose.deleteComposeVoice(voice.id);
  // `known` was read before the deletion, as in a window that hasn't heard of it.
  await compose.saveComposeVoice({ ...known, name: 'Changed meanwhile' });
  expect(await compose.loadComposeVoices()).toMatchObject([{ name: 'Changed meanwhile' }]);
  // Neither save names an existing record, so the second makes a new one. An empty key and an
  // absent one count alike.
  expect(saved().map(({ data_id }) => data_id || undefined)).toEqual([undefined, undefined]);
});

test('without the cloud, saving succeeds and the change waits', async () => {
  // Not an `ApiResponseError`: the cloud gave no answer, so saving resolves, where a 403 makes it
  // fail.
  call.mockRejectedValue(new Error('offline'));
  await compose.saveComposeVoice(voice);
  expect(await compose.sendUnsent()).toBe(1);
  expect(await compose.loadComposeVoices()).toEqual([voice]);
});

test('what the cloud had not taken when it ended the sign-in waits for the same account alone', async () => {
  call.mockRejectedValue(new Error('offline'));
  await compose.saveComposeVoice(voice);
  await compose.saveComposeSession(session('s'));
  await vi.waitFor(() => expect(signOuts$.observed).toBe(true), 20_000);
  // The user didn't choose this sign-out, so what is unsent is put aside before this machine is
  // emptied.
  signOuts$.next('auto--user_suspended');
  await vi.waitFor(async () => expect(await compose.loadComposeVoices()).toEqual([]), 20_000);

  await leftWork.giveBack('somebody else');
  expect(await compose.loadComposeSessions()).toEqual([]);
  // One answer serves listing and saving. It has to be in place before the work is given back,
  // which is then sent.
  call.mockResolvedValue({ data_id: 'key', items: {} });
  await leftWork.giveBack('maya');
  expect(await compose.loadComposeVoices()).toMatchObject([voice]);
  // The failed attempts from before are among the calls too, so ids may come more than once.
  await vi.waitFor(
    () => expect(savedIds().flat()).toEqual(expect.arrayContaining(['s', 'v'])),
    20_000,
  );

  // Who signs out by hand has been asked.
  call.mockRejectedValue(new Error('offline'));
  await compose.saveComposeVoice({ ...voice, id: 'given up' });
  signOuts$.next('user--avatar_button');
  await vi.waitFor(async () => expect(await compose.loadComposeVoices()).toEqual([]), 20_000);
  // Nothing was put aside this time, so even the same account gets nothing back.
  await leftWork.giveBack('maya');
  expect(await compose.loadComposeVoices()).toEqual([]);
});

test('settings that are changed at once are all kept, those of tabs until the end', async () => {
  const changes: unknown[] = [];
  const following = page
    .get('compose')
    .assistActionSettingsObservable()
    .subscribe((settings) => changes.push(settings));
  // The observable tells only of changes after it is followed, and that may begin late. Saving the
  // same value again is harmless, so it is repeated until one arrives.
  await vi.waitFor(async () => {
    await compose.saveAssistActionBarSetting({ isShown: true });
    expect(changes).not.toHaveLength(0);
  }, 20_000);
  // Saves that each read the old settings and wrote them back would lose all but the last.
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
  // The settings of tabs are missing on the disk.
  expect(await namespaces.actions.get('actionSettings')).toEqual({
    settings: expected.actionSettings,
    actionBarSettings: expected.actionBarSettings,
    version: 1,
  });
});

test('the versions of a draft go with its chat', async () => {
  const deleted = new Subject<DeletedConversations>();
  // Provided only now, long after the start: the service has to begin following once the chats are
  // there.
  page.provide('conversation', { conversationsDeletedObservable: () => deleted });
  await vi.waitFor(() => expect(deleted.observed).toBe(true), 20_000);
  const version = { answerId: 'answer', number: 1, markdown: '# Plan', time: 1, changeCount: 0 };
  const kept = { versions: [version] };
  await compose.saveDraftVersions('chat', kept);
  await compose.saveDraftVersions('other', kept);
  // The chat is named among the local ids alone, and the other id has no versions.
  deleted.next({ conversationIds: ['in the cloud'], localIds: ['chat'] });
  const load = () => compose.loadDraftVersions('chat');
  // The deletion isn't awaited by whoever emits, so the result is polled.
  await vi.waitFor(async () => expect(await load()).toEqual({ versions: [] }), 20_000);
  expect(await compose.loadDraftVersions('other')).toEqual(kept);
});
