/*
 * Tests agents from end to end against a cloud started for this file, through the same calls that
 * clients make. The owner builds and publishes agents, and a colleague runs, edits or schedules
 * what is shared with her. Plain routes go through a RouteClient, while building and running
 * stream over a Connect client. The cloud is shared by all tests, so each creates its own agents
 * and looks only at records that carry their ids.
 */
import { inspect } from 'node:util';
import { createClient } from '@connectrpc/connect';
import { createGrpcWebTransport } from '@connectrpc/connect-node';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import { AgenticApps, BuildAppInputType } from '#schemas/agentic-apps.ts';
import { makeWordFile } from '../files/make-sample-word-file.ts';
import { connectAs, signIn } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

const mayaEmail = 'maya.lindqvist@brightwater.example';
const harukaEmail = 'haruka.ishida@brightwater.example';

let cloud: Cloud;
let maya: RouteClient;
let haruka: RouteClient;
let agents: Awaited<ReturnType<typeof connectAgents>>;
// The cloud must be up before anybody can sign in, so these steps run one after the other.
beforeAll(async () => {
  cloud = await startCloud();
  maya = await connectAs(cloud, mayaEmail);
  haruka = await connectAs(cloud, harukaEmail);
  agents = await connectAgents(cloud, mayaEmail);
});
afterAll(() => cloud.close());

async function connectAgents(of: Cloud, email: string) {
  const { accessToken } = await signIn(of, email);
  const transport = createGrpcWebTransport({
    baseUrl: `${of.origin}/web-grpc/2`,
    httpVersion: '1.1',
    interceptors: [
      (next) => (request) => {
        // The streaming client knows nothing of the sign-in, so the token is added to each of its
        // requests here.
        request.header.set('authorization', `Bearer ${accessToken}`);
        return next(request);
      },
    ],
  });
  return createClient(AgenticApps, transport);
}

/**
 * The title is left empty so that the first building has to find one, which some tests check.
 */
async function createAgent(): Promise<string> {
  const { result } = await maya.callRoute('contextEngineAgenticAppsCreateApp', {
    title: '',
    summary: '',
  });
  return result.app?.app_id ?? '';
}

/** The kinds of the events, each run of the same kind once. */
async function build(appId: string, input: string, more = {}): Promise<string[]> {
  const kinds: string[] = [];
  // The loop reads the stream to its end, so the turn is over when build returns.
  for await (const { events, output } of agents.buildApp({ appId, input, ...more })) {
    kinds.push(...events.map(({ event }) => event.case ?? ''), ...(output ? ['output'] : []));
  }
  // Only neighbours are compared: progress, progress, ready, progress becomes progress, ready,
  // progress. The order thus stays visible, while the number of updates may vary.
  return kinds.filter((kind, index) => kind !== kinds[index - 1]);
}

/**
 * Publishing is needed before viewers can find the agent at all, and before a schedule may run it.
 */
async function buildAndPublish(wish: string): Promise<string> {
  const appId = await createAgent();
  await build(appId, wish);
  const version_id = (await read(appId)).latest_version_id ?? '';
  await maya.callRoute('contextEngineAgenticAppsPublishAppVersion', { version_id });
  return appId;
}

async function read(app_id: string, client = maya) {
  const { result } = await client.callRoute('contextEngineAgenticAppsGetApp', { app_id });
  return result.app ?? {};
}

/**
 * Gives the lines of each version, the newest version first, so index 0 is what the agent does now
 * and index 1 what it did before.
 */
async function instructionsOf(app_id: string): Promise<string[][]> {
  const { result } = await maya.callRoute('contextEngineAgenticAppsListAppVersions', { app_id });
  return Promise.all(
    (result.versions ?? []).map(async ({ version_id = '' }) => {
      // Instructions come only with debug, and only for editors; the owner asks here.
      const argument = { version_id, debug: true };
      const answer = await maya.callRoute('contextEngineAgenticAppsGetAppVersion', argument);
      const { enriched_prompt } = JSON.parse(answer.result.debug_info?.system_prompt ?? '');
      return enriched_prompt.split('\n');
    }),
  );
}

async function historyOf(app_id: string) {
  const route = 'contextEngineAgenticAppsGetBuildAppConversationHistory';
  return (await maya.callRoute(route, { app_id })).result;
}

it('builds an agent from a wish, and changes its instructions with the next', async () => {
  const appId = await createAgent();
  expect(await build(appId, 'Collect last week’s support questions')).toEqual([
    'progressUpdate',
    'classifierStageResult',
    'progressUpdate',
    'versionReady',
    'conversationResponse',
    'turnCompleted',
  ]);
  expect(await read(appId)).toMatchObject({ title: 'Support questions', icon: '🙋' });
  await build(appId, 'Make it shorter');
  const [after = [], before = []] = await instructionsOf(appId);
  // Equal length together with a single differing line shows that the rule about length was
  // replaced, not added below the old one.
  expect(after).toHaveLength(before.length);
  expect(after.filter((line, index) => line !== before[index])).toEqual([
    '- Answer in at most three sentences.',
  ]);
  const inputType = BuildAppInputType.EDIT_INSTRUCTIONS;
  await build(appId, 'Only say hello.', { inputType });
  // With this input type the text becomes the whole instructions instead of a wish to be worked
  // into them.
  expect((await instructionsOf(appId))[0]).toEqual(['Only say hello.']);
  const { messages = [] } = await historyOf(appId);
  // Three turns of building leave six messages, question and answer by turns.
  expect(messages.map(({ message_type }) => message_type?.['.tag'])).toEqual(
    Array(3).fill(['user_message', 'assistant_message']).flat(),
  );
});

it.each([
  [
    'Chaque lundi à 9 h, résume les nouvelles de mes projets',
    'Nouvelles de mes projets',
    ['Tâche', 'Plus court', '- Réponds en trois phrases au plus.'],
  ],
  [
    '毎週月曜の朝に、プロジェクトの進捗をまとめてください',
    'プロジェクトの進捗',
    ['タスク', 'もっと短く', '- 3 文以内で答える。'],
  ],
])('writes in the language of the wish: %s', async (wish, title, [heading, change = '', line]) => {
  const appId = await createAgent();
  await build(appId, wish);
  // The time named in the wish doesn't become part of the title.
  expect(await read(appId)).toMatchObject({ title });
  await build(appId, change);
  const [after = [], before] = await instructionsOf(appId);
  expect(after[0]).toBe(`# ${heading}`);
  // The second wish may change one line only, and the new line must be in the language of the
  // wish.
  expect(after.filter((one, index) => one !== before?.[index])).toEqual([line]);
});

it('plans what a wish says about time, and plans it anew instead of twice', async () => {
  const appId = await createAgent();
  await build(appId, 'List the risks of my projects every Monday morning');
  const list = async () => {
    const argument = { schedule_collection: 'agentic_apps' };
    const answer = await maya.callRoute('agentSchedulerListSchedulesForUser', argument);
    // Schedules of other tests belong to the same user, so those that don't mention this agent are
    // dropped.
    const own = answer.result.schedules?.filter((one) => JSON.stringify(one).includes(appId));
    // The last nine characters are the five cron fields, such as “0 9 * * 1”, without a time zone
    // in front. This works only while minute, hour and day have one digit each.
    return own?.map(({ schedule, paused }) => [schedule?.cron_expression?.slice(-9), paused]);
  };
  // The second value is the paused state: a plan made from a wish waits until somebody turns it
  // on.
  expect(await list()).toEqual([['0 9 * * 1', true]]);
  // A wish that is only about time moves the plan and makes no new version.
  expect(await build(appId, 'Run it every Friday instead')).not.toContain('versionReady');
  expect(await list()).toEqual([['0 9 * * 5', true]]);
  // What the wish said about time has gone into the schedule and is missing from the task.
  expect((await instructionsOf(appId))[0]?.[1]).toBe('List the risks of my projects');

  await build(appId, 'Plutôt tous les mardis à 8 h');
  expect(await list()).toEqual([['0 8 * * 2', true]]);
  await build(appId, 'やっぱり毎週金曜日の9時にしてください。');
  expect(await list()).toEqual([['0 9 * * 5', true]]);
  await build(appId, 'Tous les jours à 7h05');
  expect(await list()).toEqual([['5 7 * * *', true]]);
  // A day without an hour keeps the hour: 7:05 on all days becomes 7:05 on Thursdays.
  await build(appId, 'Plutôt le jeudi');
  expect(await list()).toEqual([['5 7 * * 4', true]]);
  // An hour without a day keeps the day, here Thursday. The time zone isn't compared, as list cuts
  // it off.
  await build(appId, 'Make it 8 am Tokyo time instead');
  expect(await list()).toEqual([['0 8 * * 4', true]]);
  await build(appId, 'Lance-le plutôt à 7h05');
  expect(await list()).toEqual([['5 7 * * 4', true]]);
  // A plan that can't be made leaves the existing one as it was, and the answer has to say so.
  await build(appId, 'Run it on the last Friday of every month');
  expect(await list()).toEqual([['5 7 * * 4', true]]);
  const lastWords = async () => JSON.stringify((await historyOf(appId)).messages?.at(-1));
  expect(await lastWords()).toContain('I changed nothing. It can’t start by itself');
  // A rule that says so would be taken for a promise.
  expect(await build(appId, 'Stop running it every Friday')).not.toContain('versionReady');
  expect(await lastWords()).toContain('I changed nothing. You can choose under “Schedule”');
  expect(await build(appId, 'Share it with Haruka')).not.toContain('versionReady');
  // “Aussi” asks for one more plan, which takes over the hour of the first. Both are sorted before
  // comparing, so the order in which they are listed doesn't matter.
  await build(appId, 'Exécute-le aussi le samedi');
  expect((await list())?.toSorted()).toEqual([
    ['5 7 * * 4', true],
    ['5 7 * * 6', true],
  ]);
  // Here the week belongs to what is to be named, not to when the agent runs, so the wish becomes
  // a rule.
  await build(appId, 'Cite les tâches de chaque semaine');
  expect((await instructionsOf(appId))[0]).toContain('- Cite les tâches de chaque semaine.');
});

it('asks back when a wish says too little', async () => {
  const appId = await createAgent();
  expect(await build(appId, 'Help me')).toContain('refinementHints');
  // Asking back makes no version, and a missing one is reported as an empty text.
  expect(await read(appId)).toMatchObject({ latest_version_id: '' });
  // The answer to the question comes as a chosen value together with the text, and is enough to
  // build the first version.
  const cardActions = [{ dimension: 'subject', selectedValue: 'customers' }];
  expect(await build(appId, 'Customers', { cardActions })).toEqual(
    expect.arrayContaining(['cardUpdates', 'versionReady']),
  );
});

it.each([
  ['Please fail on purpose now', ['progressUpdate', 'conversationResponse', 'error']],
  ['Please ask in JSON for once', ['progressUpdate', 'conversationResponse', 'turnCompleted']],
  ['Please talk like an old server', ['progressUpdate', 'output']],
])('shows developers what else may come: %s', async (prompt, expected) => {
  // The failure arrives as an event of its own kind, so the stream ends normally and build doesn't
  // throw.
  expect(await build(await createAgent(), prompt)).toEqual(expected);
});

it('goes on building when its page leaves', async () => {
  const appId = await createAgent();
  // Leaving the loop closes the stream after its first response, as a page does that is left.
  for await (const _ of agents.buildApp({ appId, input: 'Collect all support questions' })) break;
  // Only the wish is stored so far, which shows that building was still under way when the stream
  // was closed.
  expect((await historyOf(appId)).messages).toHaveLength(1);
  // Nobody listens any more, so the end can only be seen by asking again and again.
  await expect.poll(async () => (await historyOf(appId)).is_building).toBe(false);
  expect(await read(appId)).toMatchObject({ title: 'Support questions' });
});

it('lets others run what was shared with them, and change nothing', async () => {
  const app_id = await buildAndPublish('Tell me how long the buoy battery lasts');
  // Before sharing, the agent looks as if it didn't exist: 404, not 403.
  await expect(read(app_id, haruka)).rejects.toMatchObject({ status: 404 });
  await maya.callRoute('contextEngineAgenticAppsShareApp', {
    app_id,
    access_level: { '.tag': 'invited' },
    members_to_add: [{ hvk_account_id: 'account-haruka-ishida', role: { '.tag': 'viewer' } }],
  });
  const shared = await read(app_id, haruka);
  expect(shared).toMatchObject({ own_role: { '.tag': 'viewer' } });
  // She may open the published version, so it is debug that is refused with 403.
  const argument = { version_id: shared.published_version_id ?? '', debug: true };
  const instructions = haruka.callRoute('contextEngineAgenticAppsGetAppVersion', argument);
  await expect(instructions).rejects.toMatchObject({ status: 403 });
  const change = haruka.callRoute('contextEngineAgenticAppsUpdateApp', { app_id, title: 'Mine' });
  await expect(change).rejects.toMatchObject({ status: 403 });
  const hers = await connectAgents(cloud, harukaEmail);
  // The error comes through the stream, so it shows only when the stream is read.
  await expect(
    drain(hers.buildApp({ appId: app_id, input: 'Be rude to everybody' })),
  ).rejects.toThrow('no_permission');
  // Without input the run answers the version's wish, and the last response still holds two
  // messages: the question and the answer.
  const last = (await drain(hers.runApp({ appId: app_id }))).at(-1);
  const value = last?.payload.value;
  expect(JSON.stringify(value?.messages.map(({ messageType }) => messageType.case))).toBe(
    '["userMessage","assistantMessage"]',
  );

  // Her run goes on when there is another version.
  const { published_version_id: versionId = '' } = await read(app_id);
  // A second version is built and published, so versionId now names one that viewers can't open
  // any more.
  await build(app_id, 'Make it shorter');
  const { latest_version_id: version_id = '' } = await read(app_id);
  await maya.callRoute('contextEngineAgenticAppsPublishAppVersion', { version_id });
  const next = { appId: app_id, versionId, input: 'And the antenna?' };
  // A new run with the outdated version is refused. The same order with the id of her run passes,
  // since findVersion then ignores the version and takes the published one.
  await expect(drain(hers.runApp(next))).rejects.toThrow('no_permission');
  expect(await drain(hers.runApp({ ...next, runId: last?.runId ?? '' }))).not.toEqual([]);
});

it('lets two people, one at two machines, ask for changes at the same time, one after the other', async () => {
  const app_id = await buildAndPublish('Tell me how long the buoy battery lasts');
  await maya.callRoute('contextEngineAgenticAppsShareApp', {
    app_id,
    access_level: { '.tag': 'invited' },
    members_to_add: [{ hvk_account_id: 'account-haruka-ishida', role: { '.tag': 'editor' } }],
  });
  const hers = await connectAgents(cloud, harukaEmail);
  // All three ask at once. Their wishes differ, so none takes the place of another, and each must
  // build on the result of the one before for the latest version to hold all three rules.
  await Promise.all([
    build(app_id, 'Always name the customer'),
    build(app_id, 'Always name the harbour'),
    drain(hers.buildApp({ appId: app_id, input: 'Never mention the antenna' })),
  ]);
  const [latest = []] = await instructionsOf(app_id);
  expect(latest).toEqual(
    expect.arrayContaining([
      '- Always name the customer.',
      '- Always name the harbour.',
      '- Never mention the antenna.',
    ]),
  );

  // What the one has written by hand stays a version when the other's takes its place.
  const inputType = BuildAppInputType.EDIT_INSTRUCTIONS;
  await Promise.all([
    build(app_id, 'Only say hello.', { inputType }),
    drain(hers.buildApp({ appId: app_id, input: 'Only say goodbye.', inputType })),
  ]);
  const written = (await instructionsOf(app_id)).slice(0, 2);
  // Either text may come first, so only the presence of both among the two newest versions is
  // checked.
  expect(written).toEqual(expect.arrayContaining([['Only say hello.'], ['Only say goodbye.']]));
});

/**
 * Reads a stream to its end; an error in the stream rejects the promise, on which the tests of
 * refusals rely.
 */
async function drain<Value>(values: AsyncIterable<Value>): Promise<Value[]> {
  const all: Value[] = [];
  for await (const value of values) all.push(value);
  return all;
}

async function readRun(run_id: string) {
  const { result } = await maya.callRoute('contextEngineAgenticAppsGetAppRun', { run_id });
  return result.run ?? {};
}

it('keeps one whole conversation of a run that is left and asked on', async () => {
  const appId = await buildAndPublish('Tell me how long the buoy battery lasts');
  let runId = '';
  for await (const response of agents.runApp({ appId })) {
    runId = response.runId;
    // More than one message means that the answer has begun, so the run is left in the middle of
    // it.
    if ((response.payload.value?.messages.length ?? 0) > 1) break;
  }
  // Asked again before the first answer has ended, and left at once.
  for await (const { payload } of agents.runApp({ appId, runId, input: 'And the antenna?' })) {
    // Clients get the new turn alone, which is just the question at first, although the
    // conversation already has earlier messages.
    expect(payload.value?.messages).toHaveLength(1);
    break;
  }
  // The second turn was left too, so its end has to be awaited by polling.
  await expect.poll(async () => (await readRun(runId)).status).toEqual({ '.tag': 'completed' });
  const { conversation_id = '' } = await readRun(runId);
  const { result } = await maya.callRoute('contextEngineConversationsGetUserConversation', {
    conversation_id,
  });
  // Two turns give four messages: the interrupted first answer is kept with what it had said, and
  // the second follows it.
  expect(result.messages?.map(({ message_type }) => message_type?.['.tag'])).toEqual(
    Array(2).fill(['user_message', 'assistant_message']).flat(),
  );
  // The question contains the words that make answer throw after its first output, so the run ends
  // as failed and the listener gets the error.
  await expect(drain(agents.runApp({ appId, runId, input: 'Fail on purpose' }))).rejects.toThrow(
    'agent_overloaded',
  );
  expect(await readRun(runId)).toMatchObject({ status: { '.tag': 'failed' } });
});

const runsOf = async (client: RouteClient, app_id: string) =>
  (await client.callRoute('contextEngineAgenticAppsListAppRuns', { app_id })).result.runs ?? [];

const planDaily = (client: RouteClient, app_id: string, paused = false) =>
  client.callRoute('agentSchedulerCreateSchedule', {
    schedule_collection: 'agentic_apps',
    schedule: { cron_expression: 'CRON_TZ=Europe/Stockholm 0 9 * * *' },
    trigger: { payload: { app_id, input: 'What is new?' } },
    paused,
  });

it('starts what is due, and forgets it with its agent', async () => {
  const app_id = await buildAndPublish('Tell me how long the buoy battery lasts');
  const { result } = await planDaily(maya, app_id);
  await planDaily(maya, app_id, true);
  // Two schedules exist but one is paused, so only one counts as due and only one run appears
  // below.
  expect(await cloud.control.makeSchedulesDue(mayaEmail)).toBe(1);
  expect(await runsOf(maya, app_id)).toMatchObject([{ schedule_id: result.schedule?.id }]);
  const list = async () => {
    const argument = { schedule_collection: 'agentic_apps' };
    const answer = await maya.callRoute('agentSchedulerListSchedulesForUser', argument);
    return JSON.stringify(answer.result.schedules);
  };
  expect(await list()).toContain(app_id);
  await maya.callRoute('contextEngineAgenticAppsDeleteApp', { app_id });
  // Both the running and the paused schedule are gone, as they belong to the user who deleted the
  // agent.
  expect(await list()).not.toContain(app_id);
});

it.each([
  ['taken back', true],
  ['deleted', false],
])('tells who has planned runs of an agent once that it was %s', async (_, isKept) => {
  const app_id = await buildAndPublish('Tell me how long the buoy battery lasts');
  const share = (changes: object) =>
    maya.callRoute('contextEngineAgenticAppsShareApp', {
      app_id,
      access_level: { '.tag': 'invited' },
      ...changes,
    });
  const member = { hvk_account_id: 'account-haruka-ishida', role: { '.tag': 'viewer' as const } };
  await share({ members_to_add: [member] });
  await planDaily(haruka, app_id);
  // In one case the agent still exists but she has no role in it, in the other it is gone. The
  // handler for due schedules tells these apart with exists.
  if (isKept) await share({ members_to_remove: [harukaEmail] });
  else await maya.callRoute('contextEngineAgenticAppsDeleteApp', { app_id });
  // Made due twice, the schedule may tell her only once: the first time pauses or deletes it, so
  // the second finds nothing to start.
  await cloud.control.makeSchedulesDue(harukaEmail);
  await cloud.control.makeSchedulesDue(harukaEmail);
  const [run, ...others] = await runsOf(haruka, app_id);
  expect(run).toMatchObject({ status: { '.tag': 'failed' } });
  // The run carries the news in her language, and the text is the same in both cases.
  expect(run?.conversation_preview).toContain('共有が解除されました');
  expect(others).toEqual([]);
  const { result } = await haruka.callRoute('agentSchedulerListSchedulesForUser', {
    schedule_collection: 'agentic_apps',
  });
  const left = result.schedules?.filter((one) => JSON.stringify(one).includes(app_id));
  // After a withdrawal the schedule stays, paused, so that she can turn it on if she gets the
  // agent back. After a deletion none is left.
  expect(left?.map(({ paused }) => paused)).toEqual(isKept ? [true] : []);
});

const answersOf = async (appId: string, order: { input?: string; runId?: string }) => {
  const responses = await drain(agents.runApp({ appId, ...order }));
  const { runId = '', payload } = responses.at(-1) ?? {};
  const answer = payload?.value?.messages.at(-1)?.messageType;
  // If the last message isn't an answer, only the run's id comes back, because spreading false
  // adds nothing.
  return { runId, ...(answer?.case === 'assistantMessage' && answer.value) };
};

it('asks once for leave to do something, and hears what came of it', async () => {
  const appId = await buildAndPublish('Create a folder called Reports');
  const { runId, toolCalls } = await answersOf(appId, {});
  // The agent doesn't create the folder by itself; the call waits for the user's leave.
  expect(toolCalls).toHaveLength(1);
  const [waiting] = await runsOf(maya, appId);
  expect(waiting?.conversation_preview).toContain('waits for your answer');
  // What came of the call is sent as the input of the next turn of the same run. A refusal must
  // not lead to asking again, hence the empty list of calls.
  const outcome = 'Cancelled by the user: create_folder';
  expect(await answersOf(appId, { runId, input: outcome })).toMatchObject({
    text: 'Then I leave everything as it is.',
    toolCalls: [],
  });
});

it.each([
  ['tides.txt', 'The second buoy goes out in March.'],
  ['minutes.docx', new Uint8Array(makeWordFile())],
])('knows %s as it is now, and says when it is gone', async (title, rewritten) => {
  const app_id = await buildAndPublish('Answer questions about the tide tables');
  const path = `/Tables/${title}`;
  const write = (contents: string | Uint8Array<ArrayBuffer>) =>
    maya.callRoute('filesUpload', { path, contents, mode: { '.tag': 'overwrite' } });
  const body = 'The second buoy goes out in May.';
  const { id: uuid } = (await write(body)).result;
  const role = { '.tag': 'knowledge' } as const;
  // The attachment carries a copy of the text that says May. Once the file is rewritten, only an
  // answer read from the file itself can say March.
  const document = { uuid, title, url: path, body };
  await maya.callRoute('contextEngineAgenticAppsUpdateAppAttachment', {
    app_id,
    attachments_change: { attachments_to_add: { attachments: [{ document, role }] } },
  });
  const ask = async () =>
    (await answersOf(app_id, { input: 'When does the second buoy go out?' })).text;
  expect(await ask()).toContain('in May.');
  await write(rewritten);
  expect(await ask()).toContain('in March.');
  // The copy in the attachment still exists, but it must not stand in for the deleted file.
  await maya.callRoute('filesDelete', { path });
  expect(await ask()).toContain(`I can’t read “${title}” any more`);
});

it('answers colleagues from texts that it doesn’t give them', async () => {
  const app_id = await buildAndPublish('Tell me how many days of leave people have');
  // The question is answered by the first paragraph; the second must not reach a colleague in any
  // form.
  const body = 'Everybody has 30 days of leave.\n\nOliver is to be dismissed.';
  const document = { uuid: 'own-text', title: 'Personnel.txt', body };
  const role = { '.tag': 'knowledge' } as const;
  await maya.callRoute('contextEngineAgenticAppsUpdateAppAttachment', {
    app_id,
    attachments_change: { attachments_to_add: { attachments: [{ document, role }] } },
  });
  // Access for the team without a role given is enough for her to run the agent, though nobody
  // invited her.
  await maya.callRoute('contextEngineAgenticAppsShareApp', {
    app_id,
    access_level: { '.tag': 'team' },
  });
  const hers = await connectAgents(cloud, harukaEmail);
  const snapshots = await drain(hers.runApp({ appId: app_id }));
  const { result } = await haruka.callRoute('contextEngineConversationsGetUserConversation', {
    conversation_id: snapshots.at(-1)?.payload.value?.conversationId ?? '',
  });
  expect(JSON.stringify(result)).toContain('30 days');
  // Everything she receives is searched: the streamed snapshots, the stored conversation and the
  // agent's record. Without depth null, inspect would shorten deeply nested objects and could hide
  // a leaked text.
  const seen = inspect([snapshots, result, await read(app_id, haruka)], { depth: null });
  // The title shows that the document is mentioned in what was searched, so the missing text below
  // means something.
  expect(seen).toContain('Personnel.txt');
  expect(seen).not.toContain('dismissed');
});
