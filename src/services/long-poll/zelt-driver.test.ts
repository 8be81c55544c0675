/*
 * Drives ZeltDriver with fake timers and a stubbed fetch, so that a test plays the server and
 * decides when time passes. A request to fetch becomes a Poll, which stays open until the test
 * answers it or the client aborts it. A test usually starts with listen, answers the newest poll,
 * advances the clock and then looks at the next poll or at the two handlers. The polls, the driver
 * and the handlers are shared variables that are set up anew before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import {
  compareZeltRevisions,
  toZeltChannelStates,
  type ZeltChannelState,
} from './zelt-channel.ts';
import { ZeltDriver } from './zelt-driver.ts';

interface Poll {
  url: string;
  /** Revisions that the client knew, by channel. */
  known: Record<string, string>;
  signal: AbortSignal;
  answer: (body: unknown, status?: number) => void;
}

let polls: Poll[];
let driver: ZeltDriver;
const onUpdate = vi.fn<(revision: string) => Promise<unknown>>();
const onRefresh = vi.fn<() => Promise<unknown>>();

beforeEach(() => {
  vi.useFakeTimers();
  polls = [];
  vi.stubGlobal('fetch', (url: string, { body, signal }: { body: string; signal: AbortSignal }) => {
    const { promise, resolve, reject } = Promise.withResolvers<Response>();
    // Like the real fetch, this rejects with the signal's reason, so an abort ends the request for
    // the client.
    signal.addEventListener('abort', () => reject(signal.reason));
    const { channel_states }: { channel_states: ZeltChannelState[] } = JSON.parse(body);
    polls.push({
      url,
      known: Object.fromEntries(channel_states.map((s) => [s.channel_id.unique_id, s.revision])),
      signal,
      answer: (answer, status = 200) => resolve(Response.json(answer, { status })),
    });
    return promise;
  });
  setCloudOrigin('http://127.0.0.1:4000');
  onUpdate.mockReset().mockResolvedValue(undefined);
  onRefresh.mockReset().mockResolvedValue(undefined);
  driver = new ZeltDriver();
});

afterEach(() => {
  // Stopping comes first, while the fake clock and the stubbed fetch are still in place, so that
  // no poll goes on with the real ones.
  driver.stopListening();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const channels = (revisions: Record<string, string>) =>
  toZeltChannelStates(
    'stacks',
    Object.entries(revisions).map(([zeltUniqueId, revision]) => ({
      zeltUniqueId,
      revision,
      zeltToken: `token ${revision}`,
    })),
  );

function listen(revisions: Record<string, string>) {
  // The channels must be set first, because startListening does nothing without any.
  driver.setChannelStates(channels(revisions));
  driver.startListening(onUpdate, onRefresh);
}

function lastPoll(): Poll {
  const poll = polls.at(-1);
  if (!poll) throw new Error('Nothing was asked');
  return poll;
}

test('revisions are numbers of any length', () => {
  // Padded to the same length these are "10" and "09"; as bare text "10" would come before "9".
  expect(compareZeltRevisions('10', '9')).toBe(1);
  expect(compareZeltRevisions('007', '7')).toBe(0);
  expect(compareZeltRevisions('99', '123456789012345678901234567890')).toBe(-1);
});

test('a channel that moved is told once, and polls keep their distance', async () => {
  listen({ mine: '9', other: '5' });
  expect(lastPoll().known).toEqual({ mine: '9', other: '5' });

  lastPoll().answer({ channel_states: channels({ mine: '10', other: '5' }) });
  await vi.advanceTimersByTimeAsync(1);
  // Only "mine" has moved, from 9 to 10, so the handler gets "10" once and hears nothing of
  // "other".
  expect(onUpdate.mock.calls).toEqual([['10']]);
  expect(lastPoll().known).toEqual({ mine: '10', other: '5' });

  lastPoll().answer({});
  // The second poll went out within the first millisecond. At 4991 ms there is no third yet, at
  // 5001 ms there is: about five seconds lie between them.
  await vi.advanceTimersByTimeAsync(4990);
  expect(polls).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(10);
  expect(polls).toHaveLength(3);
  expect(onUpdate).toHaveBeenCalledTimes(1);
});

test('channels that a sync finds or loses are followed from then on', async () => {
  listen({ mine: '1' });
  onUpdate.mockImplementationOnce(async () =>
    driver.setChannelStates(channels({ mine: '1', b: '3' })),
  );
  lastPoll().answer({ channel_states: channels({ mine: '2' }) });
  await vi.advanceTimersByTimeAsync(5001);
  // The sync has set "mine" back to 1, but the notification said 2, and that wins. "b" is new to
  // the driver and keeps the 3 that the sync found.
  expect(lastPoll().known).toEqual({ mine: '2', b: '3' });
  expect(polls.filter(({ signal }) => !signal.aborted)).toHaveLength(2);

  // Leaving out a channel that was followed before makes the driver clear the client's states
  // instead of updating them.
  onUpdate.mockImplementationOnce(async () => driver.setChannelStates(channels({ b: '3' })));
  lastPoll().answer({ channel_states: channels({ b: '4' }) });
  await vi.advanceTimersByTimeAsync(10_000);
  expect(lastPoll().known).toEqual({ b: '4' });
  // The server may still know the other one from before.
  lastPoll().answer({ channel_states: channels({ mine: '9', b: '5' }) });
  await vi.advanceTimersByTimeAsync(1);
  // With "mine" still followed, the highest revision would have been "9".
  expect(onUpdate).toHaveBeenLastCalledWith('5');
});

test('invalid channels are fetched anew, again when that fails', async () => {
  listen({ mine: '1' });
  // The first refresh fails and the second brings a new revision, so the 4 below can only come
  // from the second.
  onRefresh
    .mockRejectedValueOnce(new Error('offline'))
    .mockImplementationOnce(async () => driver.setChannelStates(channels({ mine: '4' })));
  lastPoll().answer({ invalid_channels: [{ app_id: 'stacks', unique_id: 'mine' }] });
  await vi.advanceTimersByTimeAsync(10_000);
  expect(onRefresh).toHaveBeenCalledTimes(2);
  expect(lastPoll().known).toEqual({ mine: '4' });
});

test('failures are followed by longer and longer breaks; a stop ends it all', async () => {
  listen({ mine: '1' });
  // As one without end.
  lastPoll().answer({ channel_states: 'x'.repeat(2_000_000) });
  // The first failure is followed by a break of two seconds and the next by one of four, each
  // checked 100 ms before its end and at its end.
  await vi.advanceTimersByTimeAsync(1900);
  expect(polls).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(100);
  expect(polls).toHaveLength(2);
  lastPoll().answer('no record', 503);
  await vi.advanceTimersByTimeAsync(3900);
  expect(polls).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(100);
  expect(polls).toHaveLength(3);

  driver.stopListening();
  expect(lastPoll().signal.aborted).toBe(true);
  await vi.advanceTimersByTimeAsync(300_000);
  expect(polls).toHaveLength(3);
});

test('a request that nobody answers is given up after two minutes', async () => {
  listen({ mine: '1' });
  await vi.advanceTimersByTimeAsync(119_999);
  expect(lastPoll().signal.aborted).toBe(false);
  // Two minutes until the request is given up and the two seconds of a first break make 122,000 ms
  // in all.
  await vi.advanceTimersByTimeAsync(2001);
  expect(polls).toHaveLength(2);
});

// The first origin is kept as it is, port included. The other two keep only their host: the scheme
// becomes https, and port and path are dropped.
test.each([
  ['http://127.0.0.1:4000', 'http://127.0.0.1:4000/2/notify/subscribe'],
  ['http://127.0.0.1:4001', 'https://127.0.0.1/2/notify/subscribe'],
  ['http://notify.example:8080/path', 'https://notify.example/2/notify/subscribe'],
])('tokens for %s travel to %s', (origin, address) => {
  // The driver from beforeEach has not started listening, so it can be replaced without a stop.
  driver = new ZeltDriver(undefined, origin);
  listen({ mine: '1' });
  expect(lastPoll().url).toBe(address);
});
