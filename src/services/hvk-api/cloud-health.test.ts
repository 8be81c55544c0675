/*
 * Checks when `CloudHealth` lets an echo through and when it fails it, given how other routes
 * fared before. The calls are stubs that go through `watch` one after another, so each test
 * depends on their order and on the state that one instance gathers. Where time matters, the clock
 * stands still until a test moves it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { ApiResponseError } from '#api/api-response-error.ts';
import { CloudHealth } from './cloud-health.ts';

afterEach(() => void vi.useRealTimers());

/**
 * Never aborted, as nothing keeps the controller. Failures of an aborted call wouldn't be counted.
 */
const { signal } = new AbortController();
const refuse = (status: number) => async () => {
  throw new ApiResponseError('x', status, {});
};
/**
 * A plain error without a status, as when something other than the cloud answers.
 */
const breakOff = async () => {
  throw new Error('x answered something other than JSON');
};

/**
 * Returns a function, so that the same instance can be asked for an echo again later. A failed
 * echo becomes its error text, which differs from 'echo'.
 */
async function afterCalls(...calls: [routeName: string, call: () => Promise<unknown>][]) {
  const health = new CloudHealth();
  for (const [name, call] of calls) await health.watch(name, signal, call).catch(() => {});
  return () => health.watch('checkApp', signal, async () => 'echo').catch(String);
}

test.each<[string, Parameters<typeof afterCalls>, boolean]>([
  [
    'errors of the server',
    [
      ['a', refuse(500)],
      ['b', refuse(503)],
      ['a', refuse(502)],
    ],
    false,
  ],
  [
    'pages of others',
    [
      ['a', breakOff],
      ['b', breakOff],
      ['a', breakOff],
    ],
    false,
  ],
  [
    'one that works',
    [
      ['a', breakOff],
      ['b', breakOff],
      ['c', async () => 1],
      ['a', breakOff],
    ],
    true,
  ],
  [
    'refusals',
    [
      ['a', refuse(409)],
      ['b', refuse(403)],
      ['a', refuse(409)],
    ],
    true,
  ],
  [
    'one broken route',
    [
      ['a', breakOff],
      ['a', breakOff],
      ['a', breakOff],
    ],
    true,
  ],
  [
    'missing routes',
    [
      ['a', refuse(501)],
      ['b', refuse(501)],
      ['c', refuse(501)],
    ],
    true,
  ],
])('after %s', async (_, calls, isHealthy) => {
  // Only `performance` is faked, the clock that `CloudHealth` reads; promises settle as usual.
  vi.useFakeTimers({ toFake: ['performance'] });
  const echo = await afterCalls(...calls);
  expect((await echo()) === 'echo').toBe(isHealthy);
  // Exactly the lifetime of a failure. One noted at 0 is dropped at 60000, since it has to be
  // later than 60000 - 60000 = 0 to count.
  vi.advanceTimersByTime(60_000);
  expect(await echo()).toBe('echo');
});

test('an echo that fails or takes very long is none, and a refused one is', async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const health = new CloudHealth();
  const echo = (call: () => Promise<unknown>) => health.watch('checkApp', signal, call);
  await expect(echo(refuse(500))).rejects.toHaveProperty('status', 500);
  await expect(echo(breakOff)).rejects.not.toHaveProperty('status');
  await expect(echo(refuse(401))).rejects.toHaveProperty('status', 401);
  // One millisecond over the limit of 5000, so an echo that did arrive is turned into a 504.
  await expect(echo(async () => vi.advanceTimersByTime(5001))).rejects.toHaveProperty(
    'status',
    504,
  );
  expect(await echo(async () => 'echo')).toBe('echo');
  // Another route gets its answer while the echo is under way, which proves that there is a way to
  // the cloud. The clock has to move first: the answer must be later than the start of the echo,
  // not equal to it.
  const tooSlow = async () => {
    vi.advanceTimersByTime(1);
    await health.watch('a', signal, async () => 1);
    return breakOff();
  };
  await expect(echo(tooSlow)).rejects.toHaveProperty('status', 504);
});

test('the network is back with its first echo, whatever failed without it', async () => {
  const health = new CloudHealth();
  const echo = (call: () => Promise<unknown>) => health.watch('checkApp', signal, call);
  const failAll = async () => {
    for (const name of ['a', 'b', 'c']) await health.watch(name, signal, breakOff).catch(() => {});
  };
  // Three failures of three routes would fail the next echo. The echo that breaks off marks the
  // network as away, so the first one to succeed clears the failures from before and during that
  // time. The last round comes after the mark is gone and counts again.
  await failAll();
  await expect(echo(breakOff)).rejects.not.toHaveProperty('status');
  await failAll();
  expect(await echo(async () => 'echo')).toBe('echo');
  await failAll();
  await expect(echo(async () => 'echo')).rejects.toHaveProperty('status', 503);
});
