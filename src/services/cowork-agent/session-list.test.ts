/*
 * Drives the cowork service through its public calls against a cloud whose answers each test sets,
 * and checks both what the session list shows and which routes were called. A test starts its own
 * run with `start` and may swap entries of `answers` while the service is running. The run sits in
 * a shared variable so that `afterEach` can dispose of it, after a failed test too. Tests that
 * change `buildSettings`, which the whole process shares, put the usual value back at their end.
 */
import { isDeepStrictEqual } from 'node:util';
import { afterEach, expect, it, vi } from 'vitest';
import { ApiResponseError } from '#api/api-response-error.ts';
import type { CodingSessionRecord } from '#api/records/cowork.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { CoworkSession } from './contract.ts';
import { type AnsweredCowork, startWithAnswers } from './testing/start-with-answers.ts';

const mode = { mode: 'default', settings: { model: null } } as const;
/**
 * Complete enough for `isListed`: ID, folder and creation time are there. `more` is spread last,
 * so a test can override each of them.
 */
const record = (session_id: string, more: CodingSessionRecord = {}): CodingSessionRecord => ({
  session_id,
  havlund_path: `/${session_id}`,
  created_at: 1000,
  title: `Title of ${session_id}`,
  ...more,
});

let run: AnsweredCowork;
async function start(sessions: CodingSessionRecord[]) {
  run = await startWithAnswers({ codingAgentListSessions: () => ({ sessions }) });
  return run;
}
afterEach(() => run[Symbol.dispose]());

it('lists what can be opened, and opens each session once', async () => {
  // The second record has neither folder nor creation time and must be skipped without spoiling
  // the rest. The third has an empty title and a folder whose path marks it as temporary.
  const { cowork, callsOf } = await start([
    record('a', { last_updated: 2000 }),
    { session_id: 'broken' },
    record('b', { title: '', havlund_path: '/Maya/Cowork/temp_2026-03-05-09-07-02' }),
  ]);
  const [first, second, ...others] = await cowork.sessionGetAll();
  expect(others).toEqual([]);
  expect(first).toEqual({
    id: 'a',
    title: 'Title of a',
    rootDirectory: '/a',
    isTemporaryRoot: false,
    createdAt: 1000,
    lastUpdatedAt: 2000,
    isActive: false,
    status: 'offline',
  });
  // The general title replaces the empty one, and without `last_updated` the creation time of 1000
  // stands in.
  const untitled = { title: 'New session', isTemporaryRoot: true, lastUpdatedAt: 1000 };
  expect(second).toMatchObject(untitled);
  // Two calls at the same moment and one after them must lead to a single opening.
  await Promise.all([cowork.sessionEnsure('a'), cowork.sessionEnsure('a')]);
  await cowork.sessionEnsure('a');
  // Readings with exactly the shutdown filter are what is counted as openings here; other readings
  // of events don't matter.
  const readings = callsOf('codingAgentGetSessionEvents').map(({ filter }) => filter);
  const shutdown = { event_type: { '.tag': 'shutdown' } };
  expect(readings.filter((filter) => isDeepStrictEqual(filter, shutdown))).toHaveLength(1);
  expect(await cowork.sessionGetAll()).toMatchObject([{ isActive: true, status: 'idle' }, {}]);
  // Neither the cached list nor a newly read one has "c", so the search gives up.
  await expect(cowork.sessionEnsure('c')).rejects.toThrow('Session c not found');
});

it('only a session without a title is named after a prompt, by the words of the user', async () => {
  const { cowork, callsOf } = await start([record('named'), record('new', { title: '' })]);
  // The open session is looked up before a title is given, so this refused prompt must not name
  // the session.
  await expect(cowork.sessionSendPrompt('new', 'Hello', mode)).rejects.toThrow('new is not open');
  for (const id of ['named', 'new']) {
    await cowork.sessionEnsure(id);
    // The line break and the space become one space. "Tidy up " takes 8 of the 80 characters,
    // which leaves room for 72 of the 100 letters.
    await cowork.sessionSendPrompt(id, `Tidy up\n ${'a'.repeat(100)}`, mode);
    await cowork.sessionSendPrompt(id, 'Execute the plan.', mode);
  }
  const title = `Tidy up ${'a'.repeat(72)}`;
  // One call in all: "named" has a title in its record, and the second prompt to "new" finds the
  // title that the first one gave.
  expect(callsOf('codingAgentUpdateSessionMetadata')).toEqual([{ session_id: 'new', title }]);
  // The list of the cloud still has an empty title for "new", so the one seen here is the title
  // kept locally.
  await vi.waitFor(async () => {
    expect(await cowork.sessionGetAll()).toMatchObject([{ title: 'Title of named' }, { title }]);
  });
});

it('a session that the list of the cloud lacks is there all the same', async () => {
  const { cowork, calls, answers, callsOf } = await start([]);
  // A relative folder is refused before the first request, hence no calls at all.
  await expect(cowork.sessionCreate({ rootDirectory: 'a' })).rejects.toThrow('got: "a"');
  expect(calls).toEqual([]);
  answers.codingAgentCreateSession = () => ({ session: record('new') });
  // A folder that was given is used as it is, even an empty one: no temporary folder is made.
  const created = await cowork.sessionCreate({ rootDirectory: '', agentModel: 'large' });
  expect(created).toMatchObject({ id: 'new', isActive: true, agentModel: 'large' });
  expect(callsOf('filesCreateFolderV2')).toEqual([]);
  expect(callsOf('codingAgentCreateSession')).toEqual([
    { havlund_path: '', agent_model: 'large', origin: { '.tag': 'direct' } },
  ]);
  // The cloud still lists nothing; this entry comes from the answer to the creation.
  expect(await cowork.sessionGetAll()).toMatchObject([{ id: 'new' }]);
  // The temporary folder is made before the session, so its request is seen although the creation
  // then fails.
  answers.codingAgentCreateSession = () => ({});
  await expect(cowork.sessionCreate()).rejects.toThrow('No session ID in response');
  // The home path of the account, then the year in four digits and five pairs: month, day, hour,
  // minute and second.
  const path = expect.stringMatching(/^\/Maya\/Cowork\/temp_\d{4}(-\d\d){5}$/);
  expect(callsOf('filesCreateFolderV2')).toEqual([{ path, autorename: true }]);
});

it('a removed session is gone at once, and back when the cloud refuses', async () => {
  const { cowork, window, answers } = await start([record('a'), record('b')]);
  const lists: string[][] = [];
  const follow = window
    .get('cowork-agent')
    .sessionObserve()
    .subscribe((list: CoworkSession[]) => void lists.push(list.map(({ id }) => id)));
  await cowork.sessionEnsure('a');
  let hasEnded = false;
  window
    .get('cowork-agent')
    .sessionObserveState('a')
    .subscribe({ complete: () => (hasEnded = true) });
  // Holds the deletion open, so that the list can be looked at before the cloud has answered.
  const refusal = Promise.withResolvers<void>();
  answers.codingAgentDeleteSession = () => refusal.promise;
  await cowork.sessionRemove('a');
  await vi.waitFor(() => expect(lists.at(-1)).toEqual(['b']));
  expect(hasEnded).toBe(true);
  // The records still contain "a", whether cached or read again; only the mark of removal hides
  // it.
  expect((await cowork.sessionGetAll()).map(({ id }) => id)).toEqual(['b']);
  // The refusal takes the mark away. The record was never dropped, so "a" returns to its old place
  // before "b".
  refusal.reject(new ApiResponseError('delete', 500, {}));
  await vi.waitFor(() => expect(lists.at(-1)).toEqual(['a', 'b']));
  await expect(cowork.sessionRemove('c')).rejects.toThrow('Session c not found');
  follow.unsubscribe();
});

it('a session that another device has deleted is open no longer', async () => {
  const { cowork, answers } = await start([record('a')]);
  await cowork.sessionEnsure('a');
  // The refresh that follows the next prompt brings in this empty list.
  answers.codingAgentListSessions = () => ({ sessions: [] });
  await cowork.sessionSendPrompt('a', 'Hello', mode);
  // Gives the ID while the session still counts as known, and the text of the error afterwards.
  // The refresh runs in the background, so this has to be polled.
  const openAgain = () => cowork.sessionEnsure('a').catch(String);
  await expect.poll(openAgain).toContain('Session a not found');
  // The failed search has also closed the session.
  await expect(cowork.sessionSendPrompt('a', 'Hello', mode)).rejects.toThrow('a is not open');
});

it('what was planned for a removed session goes along', async () => {
  const { cowork, answers, callsOf } = await start([record('a'), record('b')]);
  const plan = (id: string, session_id: string) => ({ id, trigger: { payload: { session_id } } });
  // Two pages, joined by the cursor. Schedule 2 belongs to another session and 4 has no trigger,
  // so just 1 and 3 may be deleted.
  const pages = [
    { schedules: [plan('1', 'a'), plan('2', 'b'), { id: '4' }], next_cursor: 'more' },
    { schedules: [plan('3', 'a')] },
  ];
  answers.agentSchedulerListSchedulesForUser = () => pages.shift();
  await cowork.sessionRemove('a');
  await expect
    .poll(() => callsOf('agentSchedulerDeleteSchedule'))
    .toEqual([{ schedule_id: '1' }, { schedule_id: '3' }]);
});

it('opens the folder of a session in the browser, as its user', async () => {
  // The folder of "b" lacks the leading slash: the call ends without an error, but opens nothing.
  const { cowork, opened } = await start([record('a'), record('b', { havlund_path: 'b' })]);
  await cowork.sessionOpenFolder('a');
  await cowork.sessionOpenFolder('b');
  expect(opened).toEqual([expect.stringMatching(/^https:\/\/[^/]+\/home\/a\?luid=7$/)]);
});

it('sessions that nobody looks at are closed after a while, and open again', async () => {
  const { cowork, window } = await start([record('seen'), record('left')]);
  const ids = ['seen', 'left'];
  for (const id of ids) await cowork.sessionEnsure(id);
  const changes = window.get('cowork-agent').sessionObserveState('seen');
  // Waiting for the first change makes sure that "seen" is really being observed before the time
  // limit shrinks.
  const first = Promise.withResolvers<unknown>();
  const page = changes.subscribe(first.resolve);
  await first.promise;
  const usualMs = buildSettings.coworkIdleLimitMs;
  Object.assign(buildSettings, { coworkIdleLimitMs: 1 });
  // The time begins anew with each call; there is nothing to interrupt.
  for (const id of ids) await cowork.sessionInterruptTurn(id);
  const open = async () =>
    (await cowork.sessionGetAll()).filter(({ isActive }) => isActive).map(({ id }) => id);
  await expect.poll(open).toEqual(['seen']);
  page.unsubscribe();
  await expect.poll(open).toEqual([]);
  // The usual limit must be back before "left" is opened, or it could be closed again before the
  // check.
  Object.assign(buildSettings, { coworkIdleLimitMs: usualMs });
  await cowork.sessionEnsure('left');
  expect(await open()).toEqual(['left']);
});

it('takes no answer to another device for its own', async () => {
  const { cowork, answers } = await start([record('a')]);
  await cowork.sessionEnsure('a');
  const usualMs = buildSettings.coworkAnswerLimitMs;
  // No fitting answer will come, so the prompt has to fail by itself; a short limit keeps the wait
  // short. The default answer repeats the ID of the request, while the one below says 1 whatever
  // was asked.
  Object.assign(buildSettings, { coworkAnswerLimitMs: 50 });
  // All begin to count in the same session.
  answers.codingAgentUserInteraction = () => ({
    agent_message: JSON.stringify({ id: 1, result: { turn: { id: 't1' } } }),
  });
  await expect(cowork.sessionSendPrompt('a', 'Hello', mode)).rejects.toThrow();
  Object.assign(buildSettings, { coworkAnswerLimitMs: usualMs });
});
