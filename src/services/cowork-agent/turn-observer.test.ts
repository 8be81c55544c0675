/*
 * Follows single turns through the service against a cloud that runs in this process, and checks
 * the states an observer gets: during a turn, after it, and when the session is gone. The tests
 * share one cloud and one signed-in run, so each makes its own session. The pace of the cloud is
 * shared as well and stays as the last call set it.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { applyCoworkChange } from '#chat-model/cowork/state-change.ts';
import { agentMessagesOf, type CoworkTurnState } from '#chat-model/cowork/turn-state.ts';
import { connectAs } from '#cloud/sign-in.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { FollowedSession, startCowork } from './testing/start-cowork.ts';

let cloud: Cloud;
let run: Awaited<ReturnType<typeof startCowork>>;
beforeAll(async () => {
  cloud = await startCloud();
  run = await startCowork(cloud);
});
// The service goes first, while its cloud is still there.
afterAll(async () => {
  run[Symbol.dispose]();
  await cloud.close();
});

const mode = { mode: 'default', settings: { model: null } } as const;
const patiently = { timeout: 30_000 };

/**
 * Collects the states of a turn. Each change is applied to the state before it, so `seen` holds
 * whole states, the newest last. The failure is read through a function because it may come after
 * the return.
 */
function watch(sessionId: string, turnId: string) {
  const seen: CoworkTurnState[] = [];
  let failure: unknown;
  const following = run.window
    .get('cowork-agent')
    .sessionObserveTurnState({ sessionId, turnId })
    .subscribe({
      next: (change) => void seen.push(applyCoworkChange(seen.at(-1), change)),
      error: (error) => {
        failure = error;
      },
    });
  return { seen, following, failure: () => failure };
}

it('one turn is followed to its end, and is the same to who comes later', async () => {
  const { id } = await run.cowork.sessionCreate();
  using page = new FollowedSession(run.window, id);
  await cloud.control.setCoworkPace(0);
  await run.cowork.sessionSendPrompt(id, 'Hello', mode);
  await vi.waitFor(() => expect(page.progress).toBe('idle'), patiently);

  // The turn has to stay under way, in the middle of its text, while the observer joins. The later
  // call without a kind of event lets it run to its end.
  await cloud.control.setCoworkPace(0, 'item/agentMessage/delta');
  await run.cowork.sessionSendPrompt(id, 'Write a report about the harbor buoy', mode);
  await vi.waitFor(() => expect(page.progress).toBe('generating_response'), patiently);
  const turnId = page.state.currentTurn?.id ?? '';
  const live = watch(id, turnId);
  await vi.waitFor(() => expect(live.seen.at(-1)?.status).toBe('live'), patiently);
  // An observer first gets an empty loading state, whatever the turn has reached.
  expect(live.seen[0]).toMatchObject({ status: 'loading', items: new Map() });
  expect(live.seen.at(-1)?.turnProgress.status).toBe('generating_response');
  await cloud.control.setCoworkPace(0);
  const done = { status: 'terminal', terminalState: 'completed', turnProgress: { status: 'idle' } };
  await vi.waitFor(() => expect(live.seen.at(-1)).toMatchObject(done), patiently);

  await vi.waitFor(() => expect(page.progress).toBe('idle'), patiently);
  // Another turn follows, so that the one observed next is no longer the latest of its session.
  await run.cowork.sessionSendPrompt(id, 'Hello again', mode);
  await vi.waitFor(() => expect(page.progress).toBe('idle'), patiently);
  const later = watch(id, turnId);
  await vi.waitFor(() => expect(later.seen.at(-1)).toMatchObject(done), patiently);
  // The loading state, then the finished turn as a whole, without the steps in between.
  expect(later.seen).toHaveLength(2);
  expect(later.seen.at(-1)?.items).toEqual(live.seen.at(-1)?.items);
  const items = later.seen.at(-1)?.items ?? new Map();
  expect(agentMessagesOf(items.values()).final).toContain('25 months');
  // The prompt itself is the first item of its turn.
  expect(items.values().next().value).toMatchObject({ type: 'userMessage' });
  live.following.unsubscribe();
  later.following.unsubscribe();
});

it('a session that is gone fails who follows it', async () => {
  const client = await connectAs(cloud);
  const { id } = await run.cowork.sessionCreate();
  // Deleted by a client of its own, so the service still takes the session for an existing one and
  // has to learn otherwise from the cloud.
  await client.callRoute('codingAgentDeleteSession', { session_id: id });
  const gone = watch(id, 'turn');
  await vi.waitFor(() => expect(String(gone.failure())).toContain('answered 4'), patiently);
});
