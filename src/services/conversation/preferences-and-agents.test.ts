/*
 * Checks what the conversation service remembers beside the chats: chosen model and agent, web
 * search, workflow agents and the sources of agents. The tests set feature flags and cloud
 * answers, call the service, and then count the recorded cloud calls or read the storage directly.
 * Flags and the faked clock outlive a single run, so they are reset after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import type { WorkflowAgent } from './contract.ts';
import {
  type ConversationsRun,
  flags,
  signOut,
  startConversations,
} from './testing/start-conversations.ts';

let run: ConversationsRun;
beforeEach(async () => {
  run = await startConversations();
});
afterEach(() => {
  vi.useRealTimers();
  run[Symbol.dispose]();
  flags.clear();
});

test('a chosen model and agent are remembered for a while, web search for good', async () => {
  const { conversations } = run;
  expect(await conversations.loadIsWebSearchEnabled()).toBe(true);
  // All three go into the one userPreferences record, so saving them at the same time also shows
  // that none overwrites another.
  await Promise.all([
    conversations.saveSelectedModel(''),
    conversations.saveSelectedAgent('sales'),
    conversations.saveIsWebSearchEnabled(false),
  ]);
  expect(await conversations.loadSelectedModel()).toBe('');
  expect(await conversations.loadSelectedAgent()).toBe('sales');
  // Just Date is faked, one millisecond past the lifetime; timers go on as usual, so the awaited
  // storage calls can still finish.
  vi.useFakeTimers({
    now: Date.now() + buildSettings.chatPreferenceLifetimeMs + 1,
    toFake: ['Date'],
  });
  expect(await conversations.loadSelectedModel()).toBeNull();
  expect(await conversations.loadSelectedAgent()).toBeNull();
  expect(await conversations.loadIsWebSearchEnabled()).toBe(false);
  // What has run out is removed from the storage as well, not merely hidden when loading.
  expect(await run.storage.get('userPreferences')).toEqual({ version: 1, enableWebSearch: false });
});

/**
 * The cast lets the test leave out fields of WorkflowAgent that it doesn't need.
 */
const agent = { id: 'a', name: 'Scout', accessType: 'private' } as WorkflowAgent;
const mode = 'vesk_assist_2025_03_11_workflow_agents_tool';

test('agents are kept in the cloud as the user’s or the team’s, and loaded once for all callers', async () => {
  const { conversations, calls, answers } = run;
  expect(await conversations.getWorkflowAgents()).toEqual([]);
  flags.set(mode, 'ON').set('vesk_chat_2025_12_03_sales_agent', 'ON');
  flags.set('context_engine_2026_01_30_patent_discovery_agent', 'OFF');
  answers.contextEngineAssistApiSaveUserData = () => ({ data_id: 'key' });
  expect(await conversations.saveWorkflowAgent(agent)).toMatchObject({ dataId: 'key' });
  await conversations.saveWorkflowAgent({ ...agent, id: 'b', accessType: 'team' });
  expect(calls.map(([, argument]) => argument)).toMatchObject([
    { access_type: { '.tag': 'individual' }, data_item: { user_data_key: 'a' } },
    { access_type: { '.tag': 'team' } },
  ]);
  expect(await conversations.getWorkflowAgent('a')).toMatchObject({ name: 'Scout' });
  expect(await conversations.getWorkflowAgent('unknown')).toEqual({});

  await conversations.saveWorkflowAgent({ ...agent, id: 'preview' });
  // Forgets the calls made by saving, so that the count below covers the loading alone.
  calls.length = 0;
  // Answers by access type: two items for the team, one of them with JSON that can't be parsed,
  // and one for the user. The broken item must drop out without taking "t" with it.
  answers.contextEngineAssistApiListUserData = ({ access_type }: { access_type: object }) => ({
    items: JSON.stringify(access_type).includes('team')
      ? { t: { user_data: '{"id":"t"}' }, broken: { user_data: '{' } }
      : { o: { user_data: '{"id":"o","name":"Own"}' } },
  });
  const lists = await Promise.all([1, 2].map(() => conversations.loadApiWorkflowAgents()));
  for (const list of lists) expect(list.map(({ id }) => id)).toEqual(['sales', 'o', 't']);
  // One call for the user's agents and one for the team's; two callers that didn't share the load
  // would make four.
  expect(calls).toHaveLength(2);
  // The saved "a" and "b" are gone, because the loaded lists take their place. The key of an item
  // becomes its dataId.
  expect((await conversations.getWorkflowAgents()).map(({ dataId }) => dataId)).toEqual(['o', 't']);
  // One that is being made can be tried meanwhile, and stands in no list.
  expect(await conversations.getWorkflowAgent('preview')).toMatchObject({ id: 'preview' });
});

test('agents that arrive after a sign-out are not kept for the next user', async () => {
  const { conversations, calls, answers, storage } = run;
  flags.set(mode, 'ON');
  // Holds back the cloud's answer until the sign-out has emptied the storage.
  const answer = Promise.withResolvers<object>();
  answers.contextEngineAssistApiListUserData = () => answer.promise;
  // Puts something into the storage first, so that finding it empty later means it was cleared.
  await conversations.saveSelectedModel('tide');
  const loading = conversations.loadApiWorkflowAgents();
  // Both list calls, the user's and the team's, must be under way before the sign-out; they wait
  // for the same promise.
  await vi.waitFor(() => expect(calls).toHaveLength(2), 20_000);
  signOut();
  await vi.waitFor(async () => expect(await storage.getAll()).toEqual({}), 20_000);
  answer.resolve({ items: { o: { user_data: '{"id":"o"}' } } });
  await loading;
  expect(await storage.getAll()).toEqual({});
});

test('sources of agents are fetched once; what is known comes without the cloud', async () => {
  const { conversations, calls, answers } = run;
  answers.nzqGetLinkMetadata = ({ url_or_uuids }: { url_or_uuids: { link_type: object }[] }) => ({
    results: url_or_uuids.map(({ link_type }) => link_type),
  });
  const source = (uuid: string) => ({
    type: 'vesk_search_result',
    searchResult: { uuid },
    inclusionType: 'scope',
  });
  expect(await conversations.getChatSourcesByIds(['a', 'b'])).toMatchObject([
    source('a'),
    source('b'),
  ]);
  // Known sources come first in the order asked for, then the fetched one: b, c, a gives b, a, c.
  expect(await conversations.getChatSourcesByIds(['b', 'c', 'a'])).toMatchObject([
    source('b'),
    source('a'),
    source('c'),
  ]);
  // Counts the uuids in each request: a and b in the first, just c in the second.
  expect(calls.map(([, argument]) => JSON.stringify(argument).match(/"uuid":/g)?.length)).toEqual([
    2, 1,
  ]);
  answers.nzqGetLinkMetadata = () => {
    throw new Error('offline');
  };
  // The failed request for "d" doesn't reject the call; the known "a" still comes back.
  expect(await conversations.getChatSourcesByIds(['a', 'd'])).toMatchObject([source('a')]);
});
