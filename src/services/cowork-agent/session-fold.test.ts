/*
 * Checks the state that a session shows after a series of events. Messages are written as the
 * agent or a client would send them, go through readSessionEvent as JSON text, and the signals
 * that come out are applied to a new SessionFold. So the tests cover reading and folding together.
 * The small builders below fill in what a message needs, with 't1' as the usual turn.
 */
import { expect, it } from 'vitest';
import type { CodingSessionEvent, CodingSessionEventType } from '#api/records/cowork.ts';
import { readSessionEvent } from './session-events.ts';
import { SessionFold } from './session-fold.ts';

/** What a session shows after these messages of its agent, or events of other types. */
function foldAll(...messages: (object | [CodingSessionEventType, object | string])[]) {
  const fold = new SessionFold();
  for (const [index, entry] of messages.entries()) {
    // A plain object stands for a message of the agent; a pair names another event type, and its
    // text goes in without JSON.stringify.
    const [type, message] = Array.isArray(entry) ? entry : (['system_event', entry] as const);
    // Revisions count from '1', so two equal events still have ids of their own in the fold.
    const event: CodingSessionEvent = {
      event: {
        event_type: { '.tag': type },
        message: typeof message === 'string' ? message : JSON.stringify(message),
      },
      revision: String(index + 1),
    };
    for (const signal of readSessionEvent(event)) fold.apply(signal);
  }
  return fold.state;
}

/**
 * Params come last, so a turnId given there replaces 't1'.
 */
const notify = (method: string, params: object) => ({
  method,
  params: { turnId: 't1', ...params },
});
const turn = (method: string, id = 't1', status = 'completed') =>
  notify(method, { turn: { id, status } });
const started = (item: object) => notify('item/started', { item });
const command = { type: 'commandExecution', id: 'c1', command: 'ls', status: 'inProgress' };
const updatePlan = (statuses: string[], turnId = 't1', explanation: string | null = null) =>
  notify('turn/plan/updated', {
    turnId,
    explanation,
    plan: statuses.map((status, index) => ({ step: `Step ${index}`, status })),
  });

it('items grow where they stand; what makes no sense changes nothing', () => {
  // Deltas for an item that isn't there, or of a kind that doesn't fit it, must leave the items
  // alone. The index 1e12 must not make a list of that length.
  const { items, turnProgress } = foldAll(
    turn('turn/started'),
    started({ type: 'agentMessage', id: 'm1', text: 'Hel' }),
    started(command),
    notify('item/agentMessage/delta', { itemId: 'm1', delta: 'lo' }),
    notify('item/agentMessage/delta', { itemId: 'unknown', delta: 'lost' }),
    notify('item/agentMessage/delta', { itemId: 'c1', delta: 'lost' }),
    notify('item/commandExecution/outputDelta', { itemId: 'c1', delta: 'a.md' }),
    started({ type: 'reasoning', id: 'r1' }),
    notify('item/reasoning/textDelta', { itemId: 'r1', delta: 'Hm', contentIndex: 1 }),
    notify('item/reasoning/summaryTextDelta', { itemId: 'r1', delta: 'x', summaryIndex: 1e12 }),
    started({ type: 'hologram', id: 'h1' }),
    notify('agent/danced', {}),
    { nothing: 'of this' },
    ['system_event', 'no JSON'],
  );
  // 'Hel' and 'lo' join in the first place, though c1 began in between. Text for contentIndex 1
  // leaves an empty string at index 0.
  expect(Array.from(items.values())).toMatchObject([
    { id: 'm1', text: 'Hello' },
    { id: 'c1', aggregatedOutput: 'a.md', exitCode: null },
    { id: 'r1', content: ['', 'Hm'] },
  ]);
  // An accepted 'item/started' would have set 'processing', so this also shows that the hologram
  // was dropped.
  expect(turnProgress).toEqual({ status: 'reasoning' });
});

it.each([
  ['goes on with it', 'Step', 't1'],
  ['makes another one', 'Other step', 't2'],
])('a plan is left with its turn, until the agent %s', (_, name, startTurnId) => {
  // The plan of t1 stops with Step 1 under way. c1 belongs to that step; c2 begins after t2 has
  // put the plan aside, so it belongs to none.
  const messages = [
    turn('turn/started'),
    updatePlan(['completed', 'inProgress']),
    started(command),
    turn('turn/completed', 't1', 'interrupted'),
    turn('turn/started', 't2'),
    started({ ...command, id: 'c2' }),
  ];
  const left = foldAll(...messages);
  expect(left.currentPlan).toBeNull();
  expect([...left.planStepByItem.keys()]).toEqual(['c1']);

  // 'Step 1' is also in the plan put aside, which goes on and keeps t1 as its start. 'Other step
  // 1' is not, so that plan starts with t2.
  const plan = [1, 2].map((index) => ({ step: `${name} ${index}`, status: 'inProgress' }));
  const { currentPlan } = foldAll(
    ...messages,
    notify('turn/plan/updated', { turnId: 't2', explanation: null, plan }),
  );
  expect(currentPlan).toMatchObject({ startTurnId });
});

it('a plan goes on until it is done; work belongs to the step under way', () => {
  // No 'turn/started' comes here, so nothing puts the plan aside, and updates from t2 still
  // continue the plan of t1.
  const state = foldAll(
    started({ ...command, id: 'before' }),
    updatePlan(['inProgress', 'pending'], 't1', 'First I look'),
    started(command),
    started({ type: 'agentMessage', id: 'm1' }),
    updatePlan(['completed', 'inProgress'], 't2'),
    started({ ...command, id: 'c2' }),
    updatePlan(['completed', 'completed'], 't2'),
    updatePlan(['completed', 'completed'], 't2'),
    updatePlan(['inProgress'], 't3', 'Once more'),
    updatePlan([], 't3', 'And again'),
  );
  const step = (stepIndex: number, planStartTurnId = 't1') => ({ planStartTurnId, stepIndex });
  // 'before' came ahead of the plan, and m1 is a message, not work on a step. The last explanation
  // has no step to belong to, as its plan is empty.
  expect(Object.fromEntries(state.planStepByItem)).toEqual({
    'plan-explanation-t1': step(0),
    c1: step(0),
    c2: step(1),
    'plan-explanation-t3': step(0, 't3'),
  });
  // The second report of the finished plan adds no other checklist. The second explanation in t3
  // gets the suffix -2.
  expect(Array.from(state.items.keys())).toEqual([
    ...['before', 'plan-explanation-t1', 'c1', 'm1', 'c2', 'plan-checklist-t2'],
    ...['plan-explanation-t3', 'plan-explanation-t3-2'],
  ]);
  expect(state.currentPlan).toEqual({ explanation: 'And again', steps: [], startTurnId: 't3' });
});

const ask = (id: number) => ({
  id,
  method: 'item/tool/requestUserInput',
  params: { questions: [{ id: 'q', question: `Question ${id}?` }] },
});

it('a question stays above what the agent writes meanwhile, until somebody answers it', () => {
  // The command begins after both questions and sets 'processing', yet the older question, 3, is
  // what shows.
  const begin = [turn('turn/started'), ask(3), ask(4), started(command)];
  expect(foldAll(...begin).turnProgress).toMatchObject({
    status: 'user_input_requested',
    requestId: 3,
    params: { questions: [{ question: 'Question 3?', options: [], isOther: false }] },
  });
  // The agent's own answers have ids, too.
  expect(foldAll(...begin, { id: 3, result: {} }).turnProgress).toMatchObject({ requestId: 3 });
  const answered = [
    ...begin,
    ['user_message', { id: 3, result: {} }] as [CodingSessionEventType, object],
  ];
  expect(foldAll(...answered).turnProgress).toMatchObject({ requestId: 4 });
  // With the last question gone, the progress beneath it shows again.
  expect(foldAll(...answered, ['user_message', { id: 4, result: {} }]).turnProgress).toEqual({
    status: 'processing',
  });
  // The end of a turn drops its open questions.
  expect(foldAll(...begin, turn('turn/completed')).turnProgress).toEqual({ status: 'idle' });
  expect(foldAll({ id: 5, method: 'unknown/request', params: {} }).turnProgress).toEqual({
    status: 'idle',
  });
});

it('what was under way when a turn ended has failed', () => {
  const { items } = foldAll(turn('turn/started'), started(command), turn('turn/completed'));
  // c1 never got its 'item/completed', so the end of the turn settles it, even though the turn
  // itself completed.
  expect(items.get('c1')).toMatchObject({ status: 'failed' });
});

it('counts tokens from where it began to look', () => {
  const count = (totalTokens: number) => ({ totalTokens });
  const use = (total: number, last: number) =>
    notify('thread/tokenUsage/updated', {
      tokenUsage: { total: count(total), last: count(last), modelContextWindow: 1000 },
    });
  // The first report gives 150 - 50 = 100 as the baseline. The second keeps it; 190 - 40 would
  // give 150.
  const { tokenUsage, items } = foldAll(use(150, 50), use(190, 40));
  expect(tokenUsage).toMatchObject({ baseline: count(100), total: count(190) });
  expect(Array.from(items.keys())).toEqual(['tokenUsage-t1', 'tokenUsage-t1-2']);
});

it('tells how far a restore is, of refused calls, and what ended an agent at work', () => {
  const restore = (tag: string): [CodingSessionEventType, object] => [
    'restoration_event',
    { status: { '.tag': tag } },
  ];
  // Items with a text show it, others their type: the steps of a restore are 'reasoning' items,
  // its outcome is a message.
  const shown = (state: ReturnType<typeof foldAll>) =>
    Array.from(state.items.values(), (item) => ('text' in item ? item.text : item.type));
  // 'something_else' is no known status and adds no item.
  expect(
    shown(
      foldAll(
        restore('restoration_started'),
        restore('restoration_in_progress'),
        restore('something_else'),
        restore('restoration_completed'),
        restore('restoration_failed'),
        ['restricted_api_denied', { api_path: '/2/nzq/search' }],
      ),
    ),
  ).toEqual([
    ...['reasoning', 'reasoning', 'Your files have been restored'],
    ...['Failed to restore task changes', 'restrictedApiDeniedNotice'],
  ]);
  const quota: [CodingSessionEventType, string] = ['over_quota', 'No more today'];
  const failed = turn('turn/completed', 't1', 'failed');
  // One of the two says it.
  expect(shown(foldAll(turn('turn/started'), quota, failed))).toHaveLength(1);
  // Who refuses a step learns that nothing follows; an answer that was stopped speaks for itself.
  const asks = [turn('turn/started'), started({ type: 'userMessage', id: 'u1', content: [] })];
  const interrupted = turn('turn/completed', 't1', 'interrupted');
  expect(shown(foldAll(...asks, started(command), interrupted)).at(-1)).toBe('Turn cancelled');
  const answer = started({ type: 'agentMessage', id: 'm1', text: 'First' });
  expect(shown(foldAll(...asks, answer, interrupted)).at(-1)).toBe('First');
  // An agent without work may rest.
  expect(shown(foldAll(turn('turn/started'), turn('turn/completed'), ['shutdown', '']))).toEqual(
    [],
  );
});

it.each([
  [{ mode: 'default' }, 'default'],
  [undefined, 'plan'],
])('a prompt with the mode %o', (collaborationMode, mode) => {
  // JSON.stringify leaves out an undefined mode, so the second prompt arrives without one and
  // counts as 'plan'.
  const start = { id: 1, method: 'turn/start', params: { collaborationMode } };
  expect(foldAll(['user_message', start]).collaborationMode).toBe(mode);
});
