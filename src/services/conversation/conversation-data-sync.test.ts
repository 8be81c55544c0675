/*
 * Checks how one conversation is kept in step between local storage, the cloud, other instances
 * and the text the user is writing. The cloud is a set of mocks whose answers a test can replace,
 * hold back or reject, while storage, the broadcaster and the record of open answers are real. A
 * test usually sets the cloud's copy, opens a sync, changes one side and waits until the merged
 * state appears. Storage is new for each test, and the sync opened last is disposed afterwards.
 */
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type {
  Conversation,
  ConversationMessage,
  ConversationMetadata,
} from '#chat-model/conversation.ts';
import { progressUpdateFromProto } from '#chat-model/message-conversion.ts';
import type { ConversationServerClient, StoredConversation } from '#chat-model/server-client.ts';
import { ProgressUpdateSchema } from '#schemas/conversation.ts';
import { CloudClock } from './cloud-clock.ts';
import { ConversationBroadcaster } from './conversation-broadcaster.ts';
import { ConversationDataSync, type SyncOrigin } from './conversation-data-sync.ts';
import { createConversationKvStore } from './conversation-kv-store.ts';
import type { ConversationListCache } from './conversation-list-cache.ts';
import { ConversationStorage } from './conversation-storage.ts';
import { OpenAnswers } from './open-answers.ts';
import { createStorage, linesOf } from './testing/start-conversations.ts';

const getConversation = vi.fn<(id: string) => Promise<StoredConversation>>();
const updateConversationDraft = vi.fn();
/**
 * The draft is read through the same mock as the conversation, so the two can't disagree. Reading
 * a draft therefore also counts as a call of getConversation.
 */
const server = {
  getConversation,
  getDraft: async (id: string) => (await getConversation(id)).conversation.markdownDraft,
  updateConversationDraft,
} as unknown as ConversationServerClient;
const list = {
  updateCachedConversationMetadata: async () => {},
} as unknown as ConversationListCache;
const broadcaster = new ConversationBroadcaster();
let storage: ConversationStorage;
let openAnswers: OpenAnswers;
let sync: ConversationDataSync;

beforeEach(async () => {
  // Resetting also drops results that a test had queued or set, so the default for sending drafts
  // has to be given after it.
  vi.resetAllMocks();
  updateConversationDraft.mockResolvedValue({});
  const store = createConversationKvStore(await createStorage());
  storage = new ConversationStorage(store);
  openAnswers = new OpenAnswers(store, new CloudClock());
});
// A test may already have disposed its sync, so dispose has to bear a second call. The question
// mark covers a first test that fails before it opens one.
afterEach(() => sync?.dispose());

const onDeletedElsewhere = vi.fn();
/**
 * A function rather than an object, because storage and openAnswers are replaced before each test.
 * An object built here would hold them while still undefined.
 */
const surroundings = () => ({
  storage,
  server,
  list,
  broadcaster,
  openAnswers,
  onDeletedElsewhere,
});

/**
 * Remembers only the last sync opened. A test that opens several has to dispose the earlier ones
 * itself.
 */
function open(id: string, origin: SyncOrigin = {}) {
  const around = surroundings();
  sync = new ConversationDataSync(id, origin, around);
  return sync;
}

/**
 * The text defaults to the id, so said('1') reads as "success: 1" in the expected lines.
 */
const said = (id: string, text = id, status: ConversationMessage['status'] = 'success') =>
  ({
    id,
    status,
    timestamp: new Date(),
    messageType: { case: 'assistantMessage', value: { text, cited: [], context: [] } },
  }) satisfies ConversationMessage;

const chat = (messages: ConversationMessage[], more: Partial<Conversation> = {}): Conversation => ({
  messages,
  suggestedQueries: [],
  serverConversationId: 'chat',
  ...more,
});
/**
 * Sets the lasting answer of the cloud until the next call. Without a date the metadata is
 * undefined; a result queued with a Once method goes first.
 */
const inCloud = (conversation: Conversation, updated?: Date) => {
  const metadata = { serverConversationId: 'chat', title: '', preview: '', updated };
  getConversation.mockResolvedValue({ conversation, metadata: updated && metadata });
};
const eventually = (check: () => unknown) => vi.waitFor(check, 20_000);

test('the stored copy shows at once, the cloud’s when it comes, with what only this machine has', async () => {
  // The note is in none of the cloud's copies below, so it shows whether merging keeps local
  // messages.
  const note = said('', 'note');
  const messages = [said('1'), said('2', 'half', 'streaming'), note];
  await storage.saveConversation('a', chat(messages, { isDirty: true, markdownDraft: 'mine' }));
  // Held back by hand, so that the stored copy can be looked at while the cloud's is still on its
  // way.
  const late = Promise.withResolvers<StoredConversation>();
  getConversation.mockReturnValue(late.promise);
  let state: Conversation | undefined;
  open('a')
    .getObservable()
    .subscribe((next) => {
      state = next;
    });
  await eventually(() => expect(getConversation).toHaveBeenCalled());
  const interrupted = 'error: Connection interrupted, please try again';
  const local = ['success: note', interrupted];
  // The stored answer was still streaming. It is shown as finished with the text it had, and the
  // notice is added at the end, behind the note.
  expect(linesOf(state)).toEqual(['success: 1', 'success: half', ...local]);
  // A draft that hadn't got through goes out before the cloud's is taken.
  expect(updateConversationDraft).toHaveBeenCalledWith('chat', 'mine');

  const more = { markdownDraft: 'mine', title: 'Chat' };
  // The cloud has no more of the answer than the stored copy, so the note and the notice both stay
  // behind the two cloud messages.
  late.resolve({ conversation: chat([said('1'), said('2', 'half')], more), metadata: undefined });
  await eventually(() => expect(state).toMatchObject({ ...more, clientConversationId: 'a' }));
  expect(linesOf(state).slice(2)).toEqual(local);

  // More text has come, but "half, then" doesn't end a sentence, so the notice stays. With "half,
  // then whole." below it goes, and the note remains.
  inCloud(chat([said('1'), said('2', 'half, then')]));
  await sync.refresh();
  expect(linesOf(await sync.get())).toEqual(['success: 1', 'success: half, then', ...local]);
  inCloud(chat([said('1'), said('2', 'half, then whole.')]));
  await sync.refresh();
  const whole = ['success: 1', 'success: half, then whole.', 'success: note'];
  expect(linesOf(await sync.get())).toEqual(whole);
});

test('half an answer that ends with a sentence keeps its notice until the cloud has written on', async () => {
  const notice = 'error: Connection interrupted, please try again';
  const question = said('1');
  await storage.saveConversation('a', chat([question, said('2', 'One. T', 'streaming')]));
  const justBegun = chat([said('pending-1', '1', 'pending')], { serverConversationId: 'new' });
  await storage.saveConversation('b', justBegun);
  // The server ids of all three chats are made known as open answers before any sync starts. That
  // is why "One. Two." keeps its notice although it ends with a full stop.
  await Promise.all(['chat', 'new', 'elsewhere'].map((id) => openAnswers.hear(id)));
  const half = [question, said('2', 'One. Two.')];
  inCloud(chat(half), new Date());
  const shown = ['success: 1', 'success: One. Two.', notice];
  // Three starting points lead to the same lines: b has only a pending message stored, c has
  // nothing, and a has part of the answer. Chat a comes last and stays open, as the refreshes
  // further down work on it.
  for (const [id, serverId] of [['b', 'new'], ['c', 'elsewhere'], ['a']] as const) {
    open(id, { serverId });
    await eventually(async () => expect(linesOf(await sync.get())).toEqual(shown));
    if (id !== 'a') await sync.dispose();
  }

  // Only further questions were still to come of this one.
  const progressUpdates = [progressUpdateFromProto(create(ProgressUpdateSchema, { step: 4 }))];
  await storage.saveConversation(
    'd',
    chat([said('1', 'Whole.', 'streaming')], { progressUpdates }),
  );
  // Built without the helper, so that sync still refers to chat a. The stored answer was streaming
  // too, but its progress update lets it count as complete, without a notice.
  const whole = new ConversationDataSync('d', {}, surroundings());
  expect(linesOf(await whole.get())).toEqual(['success: Whole.']);
  await whole.dispose();

  // Whatever else changes, such as a pin.
  const later = new Date(Date.now() + 60_000);
  inCloud(chat(half), later);
  await sync.refresh();
  expect(linesOf(await sync.get())).toEqual(shown);
  // The date is the same as in the step before and only the text differs. So it is the added
  // sentence that removes the notice, not a newer timestamp.
  inCloud(chat([question, said('2', 'One. Two. Three.')]), later);
  await sync.refresh();
  expect(linesOf(await sync.get())).toEqual(['success: 1', 'success: One. Two. Three.']);
});

test('a change while the cloud’s copy is on its way isn’t overwritten, nor is a running turn', async () => {
  inCloud(chat([said('1')]));
  await open('a', { serverId: 'chat' }).get();
  const late = Promise.withResolvers<StoredConversation>();
  getConversation.mockReturnValueOnce(late.promise);
  const refresh = sync.refresh();
  // Makes sure that the request is really under way before the turn begins. The first call was the
  // initial load.
  await eventually(() => expect(getConversation).toHaveBeenCalledTimes(2));
  const endTurn = sync.beginTurn();
  await sync.updateMessages([said('1'), said('2')]);
  // An empty copy arrives after the local change. Taking it would leave no lines, so the two that
  // remain prove that it was dropped.
  late.resolve({ conversation: chat([]), metadata: undefined });
  await refresh;
  expect(linesOf(await sync.get())).toHaveLength(2);
  // During a turn a refresh doesn't even ask the cloud: the count stays at two.
  await sync.refresh();
  expect(getConversation).toHaveBeenCalledTimes(2);
  inCloud(chat([said('1'), said('2'), said('3')]));
  // Ending the turn is enough to fetch the cloud's copy; no refresh is called for the third line.
  endTurn();
  await eventually(async () => expect(linesOf(await sync.get())).toHaveLength(3));
});

test('what was said on another device comes when the user comes back, but not right after a change', async () => {
  inCloud(chat([said('1')]));
  await open('a', { serverId: 'chat' }).get();
  inCloud(chat([said('1'), said('2')]));
  // The load has only just happened, so this call sends nothing and the count stays at one.
  sync.catchUp();
  expect(getConversation).toHaveBeenCalledTimes(1);
  // Puts the clock one minute ahead. The inner call still gets the real time, as the fixed value
  // is set only after its argument has been worked out.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 60_000);
  sync.catchUp();
  await eventually(async () =>
    expect(linesOf(await sync.get())).toEqual(['success: 1', 'success: 2']),
  );
});

test('of two drafts the last one counts; one that the cloud doesn’t take stays to be sent', async () => {
  inCloud(chat([]));
  await open('a', { serverId: 'chat' }).get();
  // Keeps the first send open while the second draft is written. One call at that point means that
  // sends don't overlap; "two" goes out after the first has finished.
  const first = Promise.withResolvers<void>();
  updateConversationDraft.mockReturnValueOnce(first.promise);
  await sync.updateDraft('one');
  await sync.updateDraft('two');
  expect(updateConversationDraft).toHaveBeenCalledTimes(1);
  first.resolve();
  await eventually(async () =>
    expect(await sync.get()).toMatchObject({ markdownDraft: 'two', isDirty: false }),
  );
  updateConversationDraft.mockRejectedValue(new Error('offline'));
  await sync.updateDraft('three');
  // One call for each of the three drafts, the last of them rejected.
  await eventually(() => expect(updateConversationDraft).toHaveBeenCalledTimes(3));
  await sync.dispose();
  // Read from storage after the sync is gone: the draft and its dirty mark must outlast it to be
  // sent another time.
  const stored = (await storage.loadConversations()).get('a');
  expect(stored).toMatchObject({ markdownDraft: 'three', isDirty: true });
});

test('a draft keeps what another window and another machine have written in it meanwhile', async () => {
  const draft = 'Our offer.\n\nBest regards';
  inCloud(chat([said('1')], { markdownDraft: draft }));
  await open('a', { serverId: 'chat' }).get();
  inCloud(chat([said('1')], { markdownDraft: `${draft}, Maya` }));
  // Only the first send fails, so the greeting is still unsent when the second change comes.
  updateConversationDraft.mockRejectedValueOnce(new Error('offline'));
  // Both changes start from this same basis, like two windows that opened the same draft. The
  // second text lacks the greeting, which mustn't be taken as a deletion.
  const basis = { owned: draft, text: draft };
  await sync.updateDraft(`Dear Ann\n\n${draft}`, basis);
  await sync.updateDraft(draft.replace('offer', 'best offer'), basis);
  // Three changes in one text: "Dear Ann" from the first update, "best" from the second and ",
  // Maya" from the cloud.
  const joined = 'Dear Ann\n\nOur best offer.\n\nBest regards, Maya';
  await eventually(async () =>
    expect(await sync.get()).toMatchObject({ markdownDraft: joined, isDirty: false }),
  );
  expect(updateConversationDraft).toHaveBeenLastCalledWith('chat', joined);
  // Steps back in a window leave it.
  expect(await sync.get()).toMatchObject({ arrivedDraft: joined });
});

test('whoever goes on at this machine at once finds the draft as the other one has left it', async () => {
  inCloud(chat([said('1')], { markdownDraft: 'One.' }));
  await open('a', { serverId: 'chat' }).get();
  inCloud(chat([said('1')], { markdownDraft: 'One. Two.' }));
  // The clock isn't moved here: even right after a load, catching up brings in a draft that has
  // changed in the cloud.
  sync.catchUp();
  await eventually(async () =>
    expect(await sync.get()).toMatchObject({ markdownDraft: 'One. Two.' }),
  );
  // A draft taken over from the cloud isn't a local change and mustn't be sent back.
  expect(updateConversationDraft).not.toHaveBeenCalled();
});

test('what the cloud has of a stopped draft doesn’t come back over the one before', async () => {
  const messages = [said('1'), said('2')];
  inCloud(chat(messages, { markdownDraft: 'One. Two.' }));
  await open('a', { serverId: 'chat' }).get();
  const endTurn = sync.beginTurn();
  // The turn has begun to rewrite the draft and got as far as "On" when it is stopped.
  const response = { serverConversationId: 'chat', markdownDraft: 'On' };
  await sync.updateMessages(messages, { response });
  // Has to be set before the turn ends, because ending it can fetch the cloud's copy, which holds
  // "One." from the stopped rewrite.
  sync.hasStoppedAnswer = true;
  inCloud(chat(messages, { markdownDraft: 'One.' }));
  endTurn();
  await sync.updateDraft('One. Two.');
  await eventually(async () => expect(await sync.get()).toMatchObject({ isDirty: false }));
  // The whole list of calls is compared. A single send with the earlier text shows that neither
  // "On" nor "One." was sent or mixed into it.
  expect(updateConversationDraft.mock.calls).toEqual([['chat', 'One. Two.']]);
});

test('where two windows have changed the same words of a draft, both lines are there', async () => {
  const draft = '- Who';
  inCloud(chat([], { markdownDraft: draft }));
  await open('a', { serverId: 'chat' }).get();
  const basis = { owned: draft, text: draft };
  await sync.updateDraft('- Who comes', basis);
  await sync.updateDraft('- Who pays', basis);
  // Both windows have added to "- Who" at the same place, so the changes can't be joined within
  // the line. The later one comes first, then a blank line and the earlier one.
  const both = '- Who pays\n\n- Who comes';
  // Steps back in either window leave what was written in the other one.
  expect(await sync.get()).toMatchObject({ markdownDraft: both, arrivedDraft: both });
});

test('a draft that the cloud has refused goes out when the history loads again', async () => {
  inCloud(chat([]));
  await open('a', { serverId: 'chat' }).get();
  updateConversationDraft.mockRejectedValueOnce(new Error('refused'));
  await sync.updateDraft('mine');
  await eventually(() => expect(updateConversationDraft).toHaveBeenCalledTimes(1));
  // The comparison is repeated with each attempt, since the refused send is counted before its
  // rejection has been dealt with. One call made too early might not lead to a new send.
  await eventually(async () => {
    sync.compareWith({ serverConversationId: 'chat' } as ConversationMetadata);
    expect(await sync.get()).toMatchObject({ markdownDraft: 'mine', isDirty: false });
  });
});

test('what another instance shows is shown here; nobody else’s news are', async () => {
  const other = new ConversationBroadcaster();
  open('a');
  // A bare channel with the name the broadcaster uses for this chat, so that a message of another
  // type can be put on it.
  const channel = new BroadcastChannel('conversation-sync-a');
  channel.postMessage({ type: 'other', conversationId: 'a', messages: [], metadata: {} });
  // Goes out on the channel of chat b and doesn't reach this sync. The empty update for chat a
  // that follows isn't what get returns; the one with text is.
  other.broadcastUpdate('b', [said('b')], {}, true);
  other.broadcastUpdate('a', [], {}, true);
  other.broadcastUpdate('a', [said('1', 'Hel', 'streaming')], { spanId: 'span' }, true);
  expect(linesOf(await sync.get())).toEqual(['streaming: Hel']);
  // Showing what another instance has doesn't store it here.
  expect((await storage.loadConversations()).size).toBe(0);
  channel.close();
  other.dispose();
});

test('a conversation that can’t be loaded is tried again', async () => {
  getConversation.mockRejectedValueOnce(new Error('offline'));
  // The failure isn't kept: the next get on the same sync asks the cloud again and succeeds.
  await expect(open('a', { serverId: 'chat' }).get()).rejects.toThrow('offline');
  inCloud(chat([said('1')]));
  expect(linesOf(await sync.get())).toEqual(['success: 1']);
});

test('of thirty stored conversations the last ones stored and the last ones used stay', async () => {
  // Thirty chats: the first three have a message at minute 5, 40 and 30, and the other 27 have
  // none, since a minute of zero gives an empty chat.
  const times = [5, 40, 30, ...Array(27).fill(0)];
  const rows = times.map((minute, index) => {
    const message = { ...said('1'), timestamp: new Date(2026, 0, 1, 0, minute) };
    return [`chat-${index}`, chat(minute ? [message] : [])];
  });
  const namespace = await createStorage();
  await namespace.set('conversations', { rows: Object.fromEntries(rows), version: 1 });
  const kept = new ConversationStorage(createConversationKvStore(namespace));
  const ids = [...(await kept.loadConversations()).keys()];
  // The ten stored last, chat-20 to chat-29, come first, whatever their messages.
  expect(ids.slice(0, 10)).toEqual(Array.from({ length: 10 }, (_, index) => `chat-${index + 20}`));
  // The rest is ordered by the newest message: minute 40, then 30, then 5. Seven chats without
  // messages fill the list up to twenty.
  expect(ids.slice(10, 13)).toEqual(['chat-1', 'chat-2', 'chat-0']);
  expect(ids).toHaveLength(20);
  // Two saves started together must both be there afterwards; neither may write over the other's
  // row.
  await Promise.all([kept.saveConversation('x', chat([])), kept.saveConversation('y', chat([]))]);
  expect([...(await kept.loadConversations()).keys()]).toEqual(expect.arrayContaining(['x', 'y']));

  // The same rows without a version aren't taken over, and the storage starts empty.
  await namespace.set('conversations', { rows: Object.fromEntries(rows) });
  const unversioned = new ConversationStorage(createConversationKvStore(namespace));
  expect((await unversioned.loadConversations()).size).toBe(0);
});
