/*
 * Drives the agent service from outside, as its callers do, against the cloud that startApi brings
 * up. The first tests go through whole turns: building, running, publishing and sharing, then a
 * stream that fails and lines broken on purpose through the cloud's control. They share one run
 * for the file, but each creates its own app, so none depends on what another left. The last tests
 * call the converting functions directly and check how they treat odd records.
 */
import { firstValueFrom, lastValueFrom, toArray } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { runtime } from '#mesh/services.ts';
import { type ApiRun, startApi } from '../hvk-api/testing/start-api.ts';
import { apiMessageToConversationMessage, toAgenticAppVersion } from './app-records.ts';
import { toBuildAppRequest } from './build-app-request.ts';
import type { BuildChatTurn } from './contract.ts';
import { toAppShareMember } from './sharing.ts';
import { startAgenticAppsService } from './start-agentic-apps-service.ts';

// Following a broken line waits a second between two looks at the cloud, so these tests need far
// more time than a plain unit test.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

let run: ApiRun;
// The run outlives a single function, so it can't be held by a using declaration; afterAll
// disposes of it by hand.
beforeAll(async () => {
  run = await startApi();
  startAgenticAppsService();
});
afterAll(async () => {
  // Undoes beforeAll in reverse: the service leaves discovery first, and then the run beneath it
  // is disposed.
  runtime.discoveryInstance.remove('agentic-apps');
  await run[Symbol.asyncDispose]();
});

/**
 * Functions, because run is still unassigned while the module loads. getp serves the calls that
 * are awaited; build and runApp go through get, as they give streams to subscribe to.
 */
const agents = () => run.main.getp('agentic-apps');
const build = (turn: BuildChatTurn) => run.main.get('agentic-apps').buildAppStream(turn);
const plan: SourceDocument = {
  uuid: 'd1',
  title: 'Offsite plan',
  url: 'https://example.com/plan',
  body: 'The offsite begins on Tuesday.',
};

// One long test, since each step needs what the step before gave: the app, its latest version,
// then the run and its conversation.
test('an agent is built, asked, published and shared', async () => {
  const { appId } = await agents().createApp();
  // toArray emits once, when the stream completes, so this waits for the whole turn and rejects if
  // the stream fails.
  const snapshots = await firstValueFrom(
    build({
      appId,
      input: 'Tell me when the offsite begins',
      displayInput: 'An agent for the offsite',
      attachmentsToAdd: [{ document: plan, role: 'knowledge' }],
    }).pipe(toArray()),
  );
  expect(snapshots[0]).toMatchObject({ isStreaming: true, versions: [] });
  const last = snapshots.at(-1);
  // Every snapshot holds the whole state, so the last one suffices. The chat shows displayInput;
  // the longer input turns up only in the instructions of the version, checked below.
  expect(last).toMatchObject({
    isStreaming: false,
    appId,
    attachmentsUpdatedSeq: 1,
    latestVersion: { appId, versionNumber: 1 },
    messages: [
      { messageType: { value: { text: 'An agent for the offsite' } } },
      { status: 'success', messageType: { value: { text: expect.stringContaining('ready') } } },
    ],
  });
  const { latestVersionId = '', attachments } = await agents().getApp(appId);
  expect(attachments).toMatchObject([{ document: { uuid: 'd1', body: plan.body } }]);
  expect(await agents().getAppVersion(latestVersionId, true)).toMatchObject({
    versionNumber: 1,
    enrichedPrompt: expect.stringContaining('Tell me when the offsite begins'),
  });

  // An empty input still leaves a message of the user with empty text, so the answer is the second
  // one. Its Tuesday can only stem from the body of the attached plan.
  const answer = await lastValueFrom(run.main.get('agentic-apps').runApp({ appId, input: '' }));
  expect(answer.messages.map(({ messageType }) => messageType.value)).toMatchObject([
    { text: '' },
    { text: expect.stringContaining('begins on Tuesday') },
  ]);
  // The request id must have at least one character, while the span id may be empty.
  expect(answer).toMatchObject({
    requestId: expect.stringMatching(/./),
    spanId: expect.any(String),
  });
  const { runs } = await agents().listAppRuns(appId);
  expect(runs).toMatchObject([{ runId: answer.runId, conversationId: answer.conversationId }]);
  expect(await agents().listAgenticAppRunConversations(appId)).toMatchObject([
    { serverConversationId: answer.conversationId },
  ]);

  expect(await agents().publishAppVersion(latestVersionId)).toMatchObject({ appId });
  const memberKey = { hvkAccountId: 'account-haruka-ishida' };
  const membersToAdd = [{ memberKey, permission: 'edit' as const }];
  await agents().shareApp(appId, { accessLevel: 'team', membersToAdd });
  expect(await agents().listAppShareMembers(appId)).toMatchObject([
    { displayName: 'Haruka Ishida', permission: 'edit', isSameTeamAsOwner: true },
  ]);
  const own = (await agents().listApps()).filter(({ listScope }) => listScope === 'own');
  // shareApp gave the team access without naming a role for it, so the general permission reads
  // 'use'. 'edit' belongs to the one member added above.
  expect(own[0]).toMatchObject({ appId, sharing: { accessLevel: 'team', permission: 'use' } });
});

test('a stream that breaks off is told in the chat, and fails', async () => {
  const { appId } = await agents().createApp({ title: '', summary: '' });
  const seen: unknown[] = [];
  const input = 'Please break off on purpose';
  const stream = build({ appId, input });
  // Subscribing by hand keeps the snapshots that come before the error, which lastValueFrom would
  // discard. Completion resolves the promise, so a stream that ends well fails the test at once
  // instead of hanging it.
  await expect(
    new Promise((resolve, reject) => {
      stream.subscribe({ next: (it) => seen.push(it), error: reject, complete: () => resolve('') });
    }),
  ).rejects.toThrow('builder_unavailable');
  // The chat is settled before the error arrives: nothing streams any more, and the answer is
  // marked as failed. An empty object matches any message, but the number of messages must be
  // exact.
  expect(seen.at(-1)).toMatchObject({
    isStreaming: false,
    messages: [{}, { status: 'error' }],
  });
});

test('what the cloud does when the line has broken is heard to its end', async () => {
  const { appId } = await agents().createApp();
  const { control } = run.cloud;
  const service = '/web-grpc/2/context_engine.AgenticApps';
  // The fault strikes once, after two chunks, so later calls get through. followBuild is made for
  // this case: it reads the kept history until the cloud no longer builds.
  await control.setFault(`${service}/BuildApp`, { kind: 'break', afterChunks: 2, times: 1 });
  const built = await lastValueFrom(build({ appId, input: 'List the risks of Harbor Buoy 2' }));
  expect(built).toMatchObject({
    isStreaming: false,
    messages: [{}, { messageType: { value: { text: expect.stringContaining('ready to try') } } }],
  });
  await control.setFault(`${service}/RunApp`, { kind: 'break', afterChunks: 3, times: 1 });
  const answer = await lastValueFrom(run.main.get('agentic-apps').runApp({ appId, input: '' }));
  expect(answer.messages).toMatchObject([
    {},
    { messageType: { value: { text: expect.stringContaining('takes eight weeks. [1]') } } },
  ]);
  const { runs } = await agents().listAppRuns(appId);
  // A second run here would mean that the broken one had been started again rather than followed.
  expect(runs).toHaveLength(1);
});

test('without a change of documents nobody is asked', async () => {
  expect(await agents().updateAppAttachment('none', { attachmentsToAdd: [] })).toEqual({
    added: [],
    removedAttachmentIds: [],
    updated: [],
    erroredDocuments: [],
  });
  const request = toBuildAppRequest({
    appId: 'app',
    input: '',
    attachmentsToAdd: [{ document: { title: 'Nowhere' }, role: 'knowledge' }],
  });
  // A document with nothing but a title gives the cloud nothing to attach, so the whole change is
  // absent rather than an empty list.
  expect(request.attachmentsChange).toBeUndefined();
});

test.each([
  ['no JSON', undefined],
  ['null', undefined],
  ['{"enriched_prompt": 7}', undefined],
  ['{"enriched_prompt": "Be kind."}', 'Be kind.'],
])('the instructions in %s are %s', (text, expected) => {
  // The record is empty, so only the text decides. The first text fails to parse, the second
  // parses to null, and the third holds a number where text is needed.
  expect(toAgenticAppVersion({}, text).enrichedPrompt).toBe(expected);
});

test('messages of an unknown kind stay, without a content', () => {
  const message_type = { '.tag': 'hologram' };
  expect(apiMessageToConversationMessage({ id: 'm1', message_type })).toMatchObject({
    id: 'm1',
    status: 'success',
    messageType: { case: undefined },
  });
});

// A user needs an email, which also stands in for a missing display name. An unknown role or a
// group gives no member at all, and a user id of 0 counts as none.
test.each([
  [{ '.tag': 'user', display_name: 'Ada' }, 'viewer', undefined],
  [{ '.tag': 'user', email: 'a@b.c', user_id: 0 }, 'viewer', { displayName: 'a@b.c' }],
  [{ '.tag': 'user', email: 'a@b.c' }, 'guest', undefined],
  [{ '.tag': 'unclaimed_email', unclaimed_email: 'a@b.c' }, 'editor', { permission: 'edit' }],
  [{ '.tag': 'group' }, 'editor', undefined],
])('%j as %s becomes %j', (subject, role, expected) => {
  const member = toAppShareMember({ role: { '.tag': role }, subject: { subject } } as never);
  // For rows without an expected member this passes undefined itself, so toEqual demands that
  // nothing comes out.
  expect(member).toEqual(expected && expect.objectContaining(expected));
  expect(member?.userId).toBeUndefined();
});
