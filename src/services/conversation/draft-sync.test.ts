/*
 * Runs several DraftSync instances against one shared string, `cloud`, on a faked clock, and
 * checks which text ends up there and on each machine. Every machine has its own state and queue,
 * so they affect each other only through `cloud`. A test has to set `cloud` before it calls
 * startMachine, which copies it as the machine's first draft. A write resolves once the local
 * state has changed; sending goes on only while the test advances the clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Conversation } from '#chat-model/conversation.ts';
import { CancellableOpQueue } from './cancellable-op-queue.ts';
import { type DraftSurroundings, DraftSync } from './draft-sync.ts';

let cloud: string;
const sent: string[] = [];
/** Milliseconds that each way to the cloud takes. */
const wayMs = 100;
const machines: DraftSync[] = [];

beforeEach(() => {
  sent.length = 0;
  // DraftSync measures its rest with performance.now(), so that clock must move together with the
  // timers, or the rest wouldn't end when a test advances them.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
});
afterEach(() => {
  // Disposing comes before the real timers return, because clearTimeout has to be the faked one
  // that knows the pending looks. The splice also empties the list for the next test.
  for (const machine of machines.splice(0)) machine.dispose();
  vi.useRealTimers();
});

const way = () => new Promise((resolve) => setTimeout(resolve, wayMs));

/**
 * The action runs halfway: a request made at 0 ms reads or writes `cloud` at 100 ms and resolves
 * at 200 ms. This gap lets two machines miss each other's words.
 */
async function answer<Result>(act: () => Result): Promise<Result> {
  await way();
  const result = act();
  await way();
  return result;
}

function startMachine() {
  let state: Conversation = {
    messages: [],
    suggestedQueries: [],
    serverConversationId: 'chat',
    markdownDraft: cloud,
  };
  const server = {
    getDraft: () => answer(() => cloud),
    getConversation: () =>
      answer(() => ({
        conversation: { ...state, markdownDraft: cloud },
        metadata: undefined,
      })),
    updateConversationDraft: (_: string, draft: string) =>
      answer(() => {
        cloud = draft;
        sent.push(draft);
        return { serverConversationId: 'chat', title: '', preview: '' };
      }),
  } satisfies DraftSurroundings['server'];
  const change = (next: (old: Conversation) => Conversation) => {
    state = next(state);
    return state;
  };
  const sync = new DraftSync({
    server,
    queue: new CancellableOpQueue(),
    get: async () => state,
    change: async (next) => change(next),
    note: change,
    isAnswering: () => false,
    isDraftStopped: () => false,
    getFormerDraft: () => undefined,
  });
  machines.push(sync);
  return {
    // Replaces only the first occurrence. Without a basis, update takes the result as the whole
    // new draft.
    write: (from: string, to: string) => sync.update((state.markdownDraft ?? '').replace(from, to)),
    look: () => sync.catchUp(state),
    /** As the assistant does. */
    rewrite(draft: string) {
      cloud = draft;
      state = { ...state, markdownDraft: draft, isDirty: false, draftBase: undefined };
    },
    get draft() {
      return state.markdownDraft;
    },
  };
}

test('two machines that write at the same moment both keep their words', async () => {
  cloud = 'One.\n\nTwo.';
  const [office, home] = [startMachine(), startMachine()];
  await office.write('One', 'One and a half');
  // With no wait in the queue, office looks at 100 ms and writes at 300 ms, while home looks at
  // 200 ms and writes at 400 ms.
  await vi.advanceTimersByTimeAsync(wayMs);
  // Looks before the other one’s words are there, and overwrites them.
  await home.write('Two', 'Two and a half');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(cloud).toBe('One and a half.\n\nTwo and a half.');
  expect(office.draft).toBe(cloud);
});

test('who goes on at the other machine at once can take words out again', async () => {
  cloud = 'One. Two.';
  const office = startMachine();
  await office.write('Two', 'Two and three');
  await vi.advanceTimersByTimeAsync(10 * wayMs);
  const home = startMachine();
  await home.write('One. ', '');
  // The first machine has only just looked, and nobody writes there any more.
  await vi.advanceTimersByTimeAsync(6000);
  expect(office.draft).toBe('Two and three.');
  sent.length = 0;
  await home.write('Two and three.', 'One. Two.');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(sent).toEqual(['One. Two.']);
});

test('two machines don’t go on putting back what the other one has changed', async () => {
  cloud = 'One.';
  const office = startMachine();
  await office.write('One', 'One and two');
  await vi.advanceTimersByTimeAsync(10 * wayMs);
  const home = startMachine();
  await home.write('One and two', 'One');
  await vi.advanceTimersByTimeAsync(60_000);
  expect([cloud, office.draft, home.draft]).toEqual(['One.', 'One.', 'One.']);
  // Looks 5 seconds apart leave room for far more sends in a minute if the machines kept undoing
  // each other.
  expect(sent.length).toBeLessThan(6);
});

test('a draft that was cleared, and that the assistant has written once more, can be written on', async () => {
  const draft = 'One.\n\n- Two.\n- Three.';
  cloud = draft;
  const office = startMachine();
  await office.write(draft, '');
  await vi.advanceTimersByTimeAsync(10 * wayMs);
  // Bypasses update, so the sync still remembers the cleared draft when the same text reappears.
  office.rewrite(draft);
  // Whoever goes to the draft later has it looked after.
  await vi.advanceTimersByTimeAsync(3000);
  office.look();
  await vi.advanceTimersByTimeAsync(10 * wayMs);
  await office.write('Two', 'Twenty');
  await vi.advanceTimersByTimeAsync(60_000);
  expect([cloud, office.draft]).toEqual(Array(2).fill(draft.replace('Two', 'Twenty')));
});
