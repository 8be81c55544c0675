/*
 * Runs several machines in one process against one pretended cloud, and checks that no text is
 * lost and no deletion undone, whatever order things happen in. Each machine is a `SyncedRecords`
 * on its own namespace of an in-memory database, while `inCloud`, `isAway` and `beforeSave` are
 * shared by all of them and reset before each test. A typical test writes on one machine, waits
 * with `cloudHas` until the text has arrived, and then lets the other machine `look`.
 */
import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { findMarkdownDraft } from '#chat-model/markdown-draft.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import type { ComposeSession, PageView } from '#services/assist-data/records.ts';
import { type CloudCopies, SyncedRecords } from '#services/assist-data/synced-records.ts';
import { createSessionRules } from './session-rules.ts';

// These settings are shared by the whole process and `beforeEach` doesn't restore them, so a test
// that changes one has to set it back itself.
Object.assign(buildSettings, {
  draftSendIntervalMs: 0,
  draftSendRestFactor: 0,
  draftSettleMs: 0,
  resendDelayMs: 10,
  longestResendDelayMs: 20,
});

/** By their keys, as JSON: nobody shares objects with it. */
const inCloud = new Map<string, { text: string; rev: number }>();
let isAway = false;
/**
 * Goes on rising from test to test, so a later save has a higher revision than the ones before it.
 */
let lastRevision = 0;
/** What happens between a look at the cloud and the save that follows it. */
let beforeSave: (() => Promise<void>) | undefined;

/**
 * Saves without comparing revisions: the last one to arrive replaces what was there. The tests
 * about texts that are saved over, unseen, depend on this.
 */
const cloud: CloudCopies<ComposeSession> = {
  async list() {
    if (isAway) throw new Error('offline');
    const items = [...inCloud].map(([dataId, { text, rev }]) => ({
      ...JSON.parse(text),
      dataId,
      rev,
    }));
    return { items, keys: new Set(inCloud.keys()) };
  },
  async save(item) {
    // Taken out before it runs, because the interruption itself leads to saves. Left in place, it
    // would start again within each of them.
    const interruption = beforeSave;
    beforeSave = undefined;
    await interruption?.();
    if (isAway) throw new Error('offline');
    // Two machines that both create 'draft' get the same 'key of draft' and so meet in one entry.
    // An empty `dataId` counts as none.
    const dataId = item.dataId || `key of ${item.id}`;
    lastRevision += 1;
    inCloud.set(dataId, { text: JSON.stringify(item), rev: lastRevision });
    // The new revision isn't part of the answer; machines find it through `list`.
    return { ...item, dataId };
  },
  async delete({ dataId = '' }) {
    if (isAway) throw new Error('offline');
    inCloud.delete(dataId);
  },
};

/** Machines that run. */
const running = new Set<{ isOver: boolean }>();
const database = await openKvStorage(':memory:');
let machines = 0;

/**
 * Without a namespace the machine gets a new, empty one. The counter isn't reset between tests, so
 * no machine finds the records of an earlier test.
 */
async function startMachine(namespace?: KvNamespace) {
  machines += 1;
  const disk = namespace ?? database(`machine ${machines}`);
  const life = { isOver: false };
  running.add(life);
  const records = new SyncedRecords<ComposeSession>({
    namespace: disk,
    cloud: {
      ...cloud,
      // A machine that is over can't be killed inside this process, so its looks at the cloud are
      // made to fail instead.
      list: () => (life.isOver ? Promise.reject(new Error('over')) : cloud.list()),
    },
    rules: createSessionRules(),
    former: { load: async () => [], clear: async () => {} },
  });
  await records.ready();
  const get = async () => (await records.getItems()).find(({ id }) => id === 'draft');
  return {
    records,
    /** As after a crash. */
    async restart() {
      // Set before the successor starts on the same namespace. What the old machine held only in
      // memory doesn't reach the new one.
      life.isOver = true;
      return startMachine(disk);
    },
    get,
    getText: async () => textOf(await get()),
    write: (text: string, view?: PageView) => records.put(draft(text), view),
    getAll: async () => allTextsOf(await get()),
  };
}

/**
 * The id is fixed, so whatever machine or page writes it, it is the same record.
 */
function draft(markdownContent: string): ComposeSession {
  const artifact = { id: 'text', type: 'markdown_draft', markdownContent, draftConfig: {} };
  return { id: 'draft', messagesHistory: [], sources: [], artifacts: [artifact] };
}

function textOf(session: ComposeSession | undefined): string | undefined {
  return session && findMarkdownDraft(session.artifacts)?.markdownContent;
}

/** The draft and what stands beside it. */
function allTextsOf(session: ComposeSession | undefined): (string | undefined)[] {
  return [textOf(session), ...(session?.otherTexts ?? []).map(({ markdown }) => markdown)];
}

const eventually = (check: () => unknown) => vi.waitFor(check, 20_000);
/**
 * Looks for a part of the JSON of all entries. 'Plan' is also found in 'Plan B', so wait for words
 * that only the new text has, and not across a line break, which JSON escapes.
 */
const cloudHas = (text: string) =>
  eventually(() => expect([...inCloud.values()].map((kept) => kept.text).join()).toContain(text));

beforeEach(() => {
  // Machines of earlier tests may still have work under way; this keeps them from reading the next
  // test's cloud.
  for (const life of running) life.isOver = true;
  running.clear();
  inCloud.clear();
  isAway = false;
  beforeSave = undefined;
});

test('what one machine writes arrives at the other, and goes on there', async () => {
  const [office, home] = [await startMachine(), await startMachine()];
  await office.write('Plan');
  await cloudHas('Plan');
  await home.records.look();
  expect(await home.getText()).toBe('Plan');
  await home.write('Plan B');
  await cloudHas('Plan B');
  await office.records.look();
  // A single text, as home had taken in 'Plan' before it wrote 'Plan B': that is a continuation
  // and not a second version.
  expect(await office.getAll()).toEqual(['Plan B']);
});

test('written on both while the cloud is away, the later text is the draft and the other one stays', async () => {
  const [office, home] = [await startMachine(), await startMachine()];
  await office.write('Plan');
  await cloudHas('Plan');
  await home.records.look();
  isAway = true;
  await office.write('Plan of the office');
  await home.write('Plan from home');
  isAway = false;
  // Both machines may need several looks, since each can only find what the other has already
  // sent. Sorting leaves open which text comes first, but the last check demands the same draft on
  // both.
  await eventually(async () => {
    for (const machine of [office, home]) {
      await machine.records.look();
      expect((await machine.getAll()).toSorted()).toEqual(['Plan from home', 'Plan of the office']);
    }
    expect(await office.getText()).toBe(await home.getText());
  });
  // What has been written on is no version of its own.
  await home.records.put(draft((await home.getText()) ?? ''));
  await home.write(`${await home.getText()}, and on`);
  expect(await home.getAll()).toHaveLength(2);
});

test('what both write in other places while the cloud is away is one draft', async () => {
  const [office, home] = [await startMachine(), await startMachine()];
  await office.write('The plan is ready.\n\nBy Maya.');
  await cloudHas('Maya');
  await home.records.look();
  isAway = true;
  await office.write('The new plan is ready.\n\nBy Maya.');
  // The restart comes before the cloud has heard of the change, so both the new text and what it
  // was based on have to come from the disk.
  const restarted = await office.restart();
  await home.write('The plan is ready. Read it.\n\nBy Kenji.');
  isAway = false;
  await eventually(async () => {
    for (const machine of [restarted, home]) {
      await machine.records.look();
      // Seen from the common text, the office added 'new', while home added 'Read it.' and turned
      // Maya into Kenji. None of these touch each other, so all of them go into one text and
      // nothing stands beside it.
      expect(await machine.getAll()).toEqual(['The new plan is ready. Read it.\n\nBy Kenji.']);
    }
  });
});

test('a save that takes the place of another one, unseen, loses nothing', async () => {
  const [office, home] = [await startMachine(), await startMachine()];
  await office.write('Plan');
  await cloudHas('Plan');
  await home.records.look();
  // Runs inside the office's save: home's text reaches the cloud first and is then replaced by the
  // office's, without the office having seen it.
  beforeSave = async () => {
    await home.write('From home');
    await home.records.sendAll();
  };
  await office.write('From the office');
  await cloudHas('office');
  // Only home still has its text now, so it has to look and notice the loss before the office can
  // find both.
  await home.records.look();
  await eventually(async () => {
    await office.records.look();
    expect((await office.getAll()).toSorted()).toEqual(['From home', 'From the office']);
  });
});

test('a text that another machine has saved over, unseen, comes back although its sign-in has ended', async () => {
  // With a minute to settle, home still counts its text as unsent after the cloud has taken it.
  // Otherwise `left` would have nothing to bring back.
  Object.assign(buildSettings, { draftSettleMs: 60_000 });
  const [office, home] = [await startMachine(), await startMachine()];
  await office.write('Plan');
  await cloudHas('Plan');
  await home.records.look();
  let left: readonly unknown[] = [];
  beforeSave = async () => {
    await home.write('From home');
    await cloudHas('home');
    left = await home.records.getUnsent();
    await home.records.clear();
  };
  await office.write('From the office');
  await cloudHas('office');
  // Makes sure that the cloud has lost home's text, so that its return can only come from `left`.
  expect([...inCloud.values()].map(({ text }) => text).join()).not.toContain('home');
  Object.assign(buildSettings, { draftSettleMs: 0 });
  await home.records.takeBack(left);
  await eventually(async () => {
    await office.records.look();
    expect((await office.getAll()).toSorted()).toEqual(['From home', 'From the office']);
  });
});

test('what comes back after a new sign-in isn’t written over by a page that hasn’t heard of it', async () => {
  const machine = await startMachine();
  await machine.write('Plan', { page: 'main', step: 0 });
  const {
    records: [seen],
  } = await firstValueFrom(machine.records.observe());
  // Counts one change by 'other' on top of those the page has seen, so the text that is taken back
  // is newer than what the page knows.
  const edits = { counts: { ...seen?.item.edits?.counts, other: 1 }, at: 1 };
  const left = { ...draft('Plan\n\nLeft'), edits, lastUpdated: 1 };
  await machine.records.takeBack([{ item: left, isUnsent: true }]);
  // Gives the step from before `takeBack`. From 'Plan', the page added ', and more' and the other
  // side added a paragraph, so both end up in the draft.
  await machine.write('Plan, and more', { page: 'main', step: seen?.step ?? 0 });
  expect(await machine.getAll()).toEqual(['Plan, and more\n\nLeft']);
});

test('what the cloud could not take is sent after a restart, and counts before signing out', async () => {
  const office = await startMachine();
  isAway = true;
  await office.write('Unsent');
  // Answers how many records are still unsent: 1 while the cloud is away, and 0 once it has taken
  // the text.
  expect(await office.records.sendAll()).toBe(1);
  const restarted = await office.restart();
  expect(await restarted.getText()).toBe('Unsent');
  isAway = false;
  expect(await restarted.records.sendAll()).toBe(0);
  await cloudHas('Unsent');
  await restarted.records.clear();
  expect(await (await restarted.restart()).getText()).toBeUndefined();
});

test('a deletion is remembered until the cloud has taken it, and followed elsewhere', async () => {
  const [office, home] = [await startMachine(), await startMachine()];
  await office.write('Plan');
  await cloudHas('Plan');
  await home.records.look();
  isAway = true;
  await office.records.delete('draft');
  const restarted = await office.restart();
  isAway = false;
  await restarted.records.look();
  // The deletion was made while the cloud was away, so it has to survive the restart on disk, and
  // a look must not bring the draft back.
  expect(await restarted.get()).toBeUndefined();
  await eventually(() => expect(inCloud.size).toBe(0));
  await home.records.look();
  expect(await home.get()).toBeUndefined();
});

test('what was written elsewhere since comes back after a deletion', async () => {
  const [office, home] = [await startMachine(), await startMachine()];
  await office.write('Plan');
  await cloudHas('Plan');
  await home.records.look();
  isAway = true;
  // The office deletes what it knows as 'Plan'. What home writes afterwards is a change it hasn't
  // seen, so the deletion gives way to it.
  await office.records.delete('draft');
  isAway = false;
  await home.write('Plan, and more');
  await cloudHas('and more');
  await office.records.look();
  expect(await office.getText()).toBe('Plan, and more');
});

test('a page that hasn’t heard of a newer text keeps it beside its own', async () => {
  const machine = await startMachine();
  // The step stays at 0 throughout, so this page never says that it has heard of the launcher's
  // text. Its own earlier writes don't count against it: 'Plan A' simply replaces 'Plan'.
  const seen = { page: 'main', step: 0 };
  await machine.write('Plan', seen);
  await machine.write('Plan A', seen);
  expect(await machine.getAll()).toEqual(['Plan A']);
  // Step 99 is higher than any reached here, so the launcher counts as having seen everything and
  // its text replaces 'Plan A'.
  await machine.write('By the launcher', { page: 'launcher', step: 99 });
  await machine.write('Plan AB', seen);
  await machine.write('Plan A', seen);
  expect(await machine.getAll()).toEqual(['Plan A', 'By the launcher']);
});

test('a page writes on what it has seen, and not on what it last wrote', async () => {
  const machine = await startMachine();
  await machine.write('One.', { page: 'main', step: 0 });
  await machine.write('One. Big.', { page: 'launcher', step: 99 });
  // Takes the step at which 'One. Big.' was current, before the launcher adds its second
  // paragraph.
  const { records } = await firstValueFrom(machine.records.observe());
  await machine.write('One. Big.\n\nTwo.', { page: 'launcher', step: 99 });
  // Compared with 'One. Big.', main changed one word and the launcher added 'Two.', so the two can
  // be joined. Main's own last text, 'One.', would be the wrong one to compare with.
  await machine.write('One. Small.', { page: 'main', step: records[0]?.step ?? 0 });
  expect(await machine.getAll()).toEqual(['One. Small.\n\nTwo.']);
});

test('what comes from elsewhere after a start is joined with what a page writes meanwhile', async () => {
  const [office, home] = [await startMachine(), await startMachine()];
  await office.write('One.');
  await cloudHas('One');
  await home.records.look();
  await home.write('One.\n\nFrom home.');
  await cloudHas('home');
  const restarted = await office.restart();
  await restarted.records.look();
  // Step 0 stands for a page that knows only what was there at the start, 'One.'. Home's paragraph
  // arrived after that and must not be taken for something the page removed.
  await restarted.write('One, and more.', { page: 'main', step: 0 });
  expect(await restarted.getAll()).toEqual(['One, and more.\n\nFrom home.']);
});

test('copies of versions that don’t count their changes lose nothing either', async () => {
  const machine = await startMachine();
  await machine.write('Plan');
  await cloudHas('Plan');
  const [[key, kept] = []] = inCloud;
  // The new text is laid over the saved JSON, so whatever else was saved, such as counts of
  // changes, stays as it was although the text differs. The early `lastUpdated` makes this the
  // older of the two texts.
  const old = { ...JSON.parse(kept?.text ?? ''), ...draft('By an old version'), lastUpdated: 1 };
  inCloud.set(key ?? '', { text: JSON.stringify(old), rev: 99 });
  await machine.write('Plan, newer');
  await eventually(async () =>
    expect(await machine.getAll()).toEqual(['Plan, newer', 'By an old version']),
  );
});

test('a full disk keeps no text from the cloud, and who writes hears of it', async () => {
  const disk = database('full');
  const set = vi.spyOn(disk, 'set').mockRejectedValue(new Error('ENOSPC'));
  const { write, records, restart, getText } = await startMachine(disk);
  // The disk fails but the cloud takes the text, so the error says where it is. With the cloud
  // away, the next write gets the disk's own error, and the text is still there in memory.
  await expect(write('Mine')).rejects.toMatchObject({ name: 'OnlyInCloudError' });
  await cloudHas('Mine');
  isAway = true;
  await expect(write('More')).rejects.toThrow('ENOSPC');
  expect(await getText()).toBe('More');
  isAway = false;
  await cloudHas('More');
  set.mockRestore();
  await records.put({ ...draft('Other'), id: 'other' });
  const later = await restart();
  expect(await later.getText()).toBe('More');
});

test('a draft that is deleted elsewhere goes here, too; what is written in it before that is heard stays, once', async () => {
  const [office, home] = [await startMachine(), await startMachine()];
  await office.write('Plan');
  await cloudHas('Plan');
  await home.records.look();
  await home.records.delete('draft');
  await eventually(() => expect(inCloud.size).toBe(0));
  // The office hasn't looked since the deletion, so it writes on a draft that the cloud no longer
  // has. The text must come back as exactly one entry.
  await office.write('Plan, and more');
  await cloudHas('Plan, and more');
  await home.records.look();
  expect([inCloud.size, await home.getText()]).toEqual([1, 'Plan, and more']);
  await home.records.delete('draft');
  await eventually(() => expect(inCloud.size).toBe(0));
  await office.records.look();
  expect(await office.get()).toBeUndefined();
});
