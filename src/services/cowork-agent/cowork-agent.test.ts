/*
 * Runs the service against a cloud that is started once for the whole suite, so sessions, faults
 * and pace outlive a single test. Each test starts its own application on that cloud, creates a
 * session and follows it as a window would, then waits on the followed state, since the work of a
 * turn goes on after the prompt has been taken. Whoever changes the pace or a shared setting sets
 * it back before ending, and faults either count down by `times` or are cleared.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { FollowedSession, startCowork } from './testing/start-cowork.ts';

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
  await cloud.control.setCoworkPace(0);
});
afterAll(() => cloud.close());

const work = { mode: 'default', settings: { model: null } } as const;
const plan = { mode: 'plan', settings: { model: null } } as const;
/**
 * A wait of vitest gives up after one second unless told otherwise, which is short for a whole
 * turn.
 */
const patiently = { timeout: 30_000 };
const streamPath = '/web-grpc/2/coding_agent.CodingAgent/GetSessionEventsStream';

async function untilIdle(page: FollowedSession) {
  await vi.waitFor(() => {
    // Idle alone isn't enough: just after a prompt the state may still be idle from before. The
    // turn is over only when something follows the user's message too.
    expect(page.progress).toBe('idle');
    expect(page.lines.at(-1)).not.toMatch(/^userMessage/);
  }, patiently);
}

/** The file that the agent has made. */
function writtenPath(page: FollowedSession): string {
  // Takes the first change of the first such item, and gives an empty path when there is none.
  const item = Array.from(page.state.items.values()).find(({ type }) => type === 'fileChange');
  return (item?.type === 'fileChange' && item.changes[0]?.path) || '';
}

// Both ways of getting events have to end in the same items, in the same order.
it.each([true, false])('shows what an agent does; streaming: %s', async (isStreaming) => {
  using run = await startCowork(cloud, { isStreaming });
  const { id, ...session } = await run.cowork.sessionCreate();
  expect(session).toMatchObject({ isTemporaryRoot: true, isActive: true, status: 'idle' });
  // Declared after the run, so it is disposed before it: `using` goes backwards.
  using page = new FollowedSession(run.window, id);
  await run.cowork.sessionSendPrompt(id, 'Write a report about the harbor buoy', work);
  await untilIdle(page);
  // Only the kind counts here, the part before the first colon: "agentMessage: Hello" becomes
  // "agentMessage".
  expect(page.lines.map((line) => line.split(':')[0])).toEqual([
    ...['userMessage', 'reasoning', 'commandExecution', 'mcpToolCall', 'fileChange'],
    ...['agentMessage', 'coworkTokenUsage'],
  ]);
  expect(await run.cowork.fileReadText(writtenPath(page))).toContain('25 months');
  // The title may come later than the end of the turn, so the list is read until it has it.
  await vi.waitFor(async () => {
    const sessions = await run.cowork.sessionGetAll();
    expect(sessions.find((it) => it.id === id)?.title).toBe('Write a report about the harbor buoy');
  }, patiently);
});

it('finds a turn again after the application was killed, and can take all of it back', async () => {
  let id = '';
  // The block ends the first application while its second turn is still running. The id lives
  // outside, for the application that comes after.
  {
    using run = await startCowork(cloud);
    const folder = await run.cowork.folderCreate('/Killed');
    ({ id } = await run.cowork.sessionCreate({ rootDirectory: folder.path }));
    using page = new FollowedSession(run.window, id);
    await run.cowork.sessionSendPrompt(id, 'Write a report about the harbor buoy', plan);
    await untilIdle(page);
    expect(page.lines.at(-1)).toMatch(/^(plan|coworkTokenUsage)/);
    // With a method named, the test counts on the turn staying at the agent's message until the
    // pace is set again without one. Otherwise it could end before the application does.
    await cloud.control.setCoworkPace(0, 'item/agentMessage/delta');
    await run.cowork.sessionSendPrompt(id, 'Execute the plan.', work);
    await vi.waitFor(() => expect(page.progress).toBe('generating_response'), patiently);
  }
  using run = await startCowork(cloud);
  // Two windows may open the same session at once, and both calls have to succeed.
  expect(await Promise.all([run.cowork.sessionEnsure(id), run.cowork.sessionEnsure(id)])).toEqual([
    id,
    id,
  ]);
  using page = new FollowedSession(run.window, id);
  // The message has to show some text, not just its beginning, before the state is compared.
  await vi.waitFor(() => expect(page.lines.at(-1)).toMatch(/^agentMessage: \S/), patiently);
  expect(page.state).toMatchObject({ collaborationMode: 'default', currentTurn: {} });
  expect(page.progress).toBe('generating_response');
  expect((await run.cowork.sessionGetAll()).find((it) => it.id === id)).toMatchObject({
    title: 'Write a report about the harbor buoy',
    isActive: true,
  });
  await cloud.control.setCoworkPace(0);
  await untilIdle(page);
  // One for the plan and one for its execution. More would mean that events read again were added
  // twice.
  expect(page.lines.filter((line) => line.startsWith('userMessage'))).toHaveLength(2);

  const path = writtenPath(page);
  expect(path).toMatch(/^\/Killed\//);
  // Oldest first: the end of the planning turn, then the end of the turn that wrote the file.
  const [planned = 0, done = 0] = await run.cowork.versionHistoryGetTimestamps(id);
  // The later time goes first. The file was made between the two, so it is the one change, and had
  // no path before.
  expect(await run.cowork.versionHistoryListChanges(id, done, planned)).toEqual([
    { path, previousPath: '', isFolder: false, changeType: 'add' },
  ]);
  await run.cowork.versionHistoryRestore(id, planned);
  // The restore has only been accepted when the call resolves. This message tells that it is done,
  // and only then must the file be gone.
  await vi.waitFor(() => {
    expect(page.lines.at(-1)).toBe('agentMessage: Your files have been restored');
  }, patiently);
  await expect(run.cowork.fileGetMetadata(path)).rejects.toThrow();
});

it('a turn that is stopped while the cloud is away ends when it is back', async () => {
  using run = await startCowork(cloud);
  const { id } = await run.cowork.sessionCreate();
  using page = new FollowedSession(run.window, id);
  await run.cowork.sessionSendPrompt(id, 'Ask me three questions', work);
  await vi.waitFor(() => expect(page.progress).toBe('user_input_requested'), patiently);
  // Refuses a single call. The interrupt still has to resolve, and the turn has to end without the
  // user asking a second time.
  const lost = { kind: 'refuse', status: 503, tag: 'away', times: 1 } as const;
  await cloud.control.setFault('codingAgentUserInteraction', lost);
  await run.cowork.sessionInterruptTurn(id);
  await vi.waitFor(() => expect(page.progress).toBe('idle'), patiently);
});

it('a question is answered once, for all windows, and again when the answer was lost', async () => {
  using run = await startCowork(cloud);
  const { id } = await run.cowork.sessionCreate();
  using page = new FollowedSession(run.window, id);
  // Follows the same session as a second window, to see that the question and the answer reach
  // both.
  using other = new FollowedSession(run.window, id);
  await run.cowork.sessionSendPrompt(id, 'Ask me three questions', work);
  await vi.waitFor(() => expect(other.progress).toBe('user_input_requested'), patiently);
  await expect(run.cowork.sessionSendPrompt(id, 'Something else', work)).rejects.toThrow('at work');
  // Read once, so that each attempt below answers the same request. The check after it also
  // narrows the type, as only this status has the request's id here.
  const { turnProgress } = page.state;
  if (turnProgress.status !== 'user_input_requested') throw new Error('There is no question');
  const answer = () =>
    run.cowork.sessionRespondToServerRequest(id, turnProgress.requestId, {
      answers: { reader: { answers: ['Customers'] } },
    });
  const lost = { kind: 'refuse', status: 500, tag: 'internal_error', times: 1 } as const;
  await cloud.control.setFault('codingAgentUserInteraction', lost);
  await expect(answer()).rejects.toThrow('internal_error');
  // A lost answer leaves the question open, or nobody could try again.
  expect(page.progress).toBe('user_input_requested');
  // An access token that has expired meanwhile is no reason to ask the user again.
  const expired = { kind: 'refuse', status: 401, tag: 'expired_access_token', times: 1 } as const;
  await cloud.control.setFault('codingAgentUserInteraction', expired);
  await answer();
  await untilIdle(other);
  // The agent repeats the choice, which shows that the answer arrived and not just that the turn
  // ended.
  expect(other.lines.findLast((line) => line.startsWith('agentMessage'))).toContain('Customers');
});

it('a prompt has been sent when the session has it, though the cloud says that it failed', async () => {
  using run = await startCowork(cloud);
  const { id } = await run.cowork.sessionCreate();
  using page = new FollowedSession(run.window, id);
  const unsure = { kind: 'refuse', status: 503, tag: 'unavailable', times: 1 } as const;
  // The cloud keeps the prompt and then reports a failure. The call must resolve, because the
  // session has the prompt.
  await cloud.control.setFault('codingAgentUserInteraction', { ...unsure, afterStoring: true });
  await run.cowork.sessionSendPrompt(id, 'Hello', work);
  await untilIdle(page);
  // Now the prompt isn't kept. Its text is the same as before, so the earlier "Hello" must not be
  // taken for this one.
  await cloud.control.setFault('codingAgentUserInteraction', unsure);
  await expect(run.cowork.sessionSendPrompt(id, 'Hello', work)).rejects.toThrow('unavailable');
  expect(page.lines.filter((line) => line.startsWith('userMessage'))).toHaveLength(1);
});

it.each([
  ['Fail on purpose', 'The model is overloaded.'],
  ['Use up your quota', 'used up'],
  ['Shut yourself down', 'stopped before it was done'],
])('%s: says why nothing more comes', async (prompt, reason) => {
  using run = await startCowork(cloud);
  const { id } = await run.cowork.sessionCreate();
  using page = new FollowedSession(run.window, id);
  await run.cowork.sessionSendPrompt(id, prompt, work);
  await untilIdle(page);
  const messages = page.lines.filter((line) => line.startsWith('agentMessage'));
  // Exactly one message, with the reason somewhere in it: neither silence nor the same reason
  // twice.
  expect(messages).toEqual([expect.stringContaining(reason)]);
  expect(page.state.currentTurn).toBeNull();
});

it('without a network for a while, it says so, and then has everything once', async () => {
  // The event stream reads the limit whenever it opens, so this has to come before the application
  // starts.
  Object.assign(buildSettings, { coworkSilenceLimitMs: 300 });
  using run = await startCowork(cloud);
  const { id } = await run.cowork.sessionCreate();
  using page = new FollowedSession(run.window, id);
  await cloud.control.setCoworkPace(0, 'item/agentMessage/delta');
  await run.cowork.sessionSendPrompt(id, 'Write a report about the harbor buoy', work);
  await vi.waitFor(() => expect(page.progress).toBe('generating_response'), patiently);
  // Both have to fail. If past events could still be read, each such answer would set the stream's
  // count of failures back to 0. Without `times`, the faults stay until they are cleared.
  for (const target of [streamPath, 'codingAgentGetSessionEvents'] as const) {
    await cloud.control.setFault(target, { kind: 'refuse', status: 503, tag: 'unavailable' });
  }
  await vi.waitFor(() => expect(page.state.isConnectionLost).toBe(true), patiently);
  await cloud.control.setCoworkPace(0);
  await cloud.control.clearFaults();
  await untilIdle(page);
  expect(page.state.isConnectionLost).toBe(false);
  // A session opened anew is built from the cloud's history alone. Equal lines mean that the
  // interruption neither lost nor doubled anything.
  using fresh = await reopened(run, id);
  expect(page.lines).toEqual(fresh.lines);
  Object.assign(buildSettings, { coworkSilenceLimitMs: 60_000 });
});

async function reopened({ cowork, window }: Awaited<ReturnType<typeof startCowork>>, id: string) {
  await cowork.sessionClose(id);
  await cowork.sessionEnsure(id);
  const page = new FollowedSession(window, id);
  // A wait repeats only while its callback throws, so this relies on `state` throwing until the
  // first change is there.
  await vi.waitFor(() => page.state);
  return page;
}

it('two thousand items travel once, not with each new one', async () => {
  using run = await startCowork(cloud);
  const { id } = await run.cowork.sessionCreate();
  using page = new FollowedSession(run.window, id);
  await run.cowork.sessionSendPrompt(id, 'Show 2000 items', work);
  // The user's message counts as well, hence more than 2000.
  await vi.waitFor(() => expect(page.state.items.size).toBeGreaterThan(2000), patiently);
  await untilIdle(page);
  const sent = page.changes.flatMap(({ items }) => items).length;
  // Leaves room for items that are sent again when they change. With the whole list in each
  // change, 2000 additions could take 1 + 2 + … + 2000 = 2,001,000 items, far beyond the roughly
  // 6000 allowed.
  expect(sent).toBeLessThan(3 * page.state.items.size);
});
