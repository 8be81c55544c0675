/*
 * Tests the control against a cloud in a process of its own. One cloud and one sign-in serve all
 * the tests, so log lines pile up from test to test, while faults are cleared before each. The
 * fault tests set one on `veskSettingsLog` and then call `log` to see what a caller gets.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { signIn } from '../sign-in.ts';
import { type Cloud, startCloudProcess } from '../start-cloud.ts';

let cloud: Cloud;
let accessToken: string;
// The control of another process does what that of this process does, and the way there besides.
beforeAll(async () => {
  cloud = await startCloudProcess();
  ({ accessToken } = await signIn(cloud));
});
afterAll(() => cloud.close());
beforeEach(() => cloud.control.clearFaults());

it('refuses as often as told', async () => {
  await cloud.control.setFault('veskSettingsLog', {
    kind: 'refuse',
    status: 429,
    tag: 'too_many_requests',
    userMessage: 'Wait a moment.',
    times: 2,
  });
  const refused = await log('one');
  expect(refused.status).toBe(429);
  expect(await refused.json()).toMatchObject({
    error: { '.tag': 'too_many_requests' },
    user_message: { text: 'Wait a moment.' },
  });
  expect((await log('two')).status).toBe(429);
  expect((await log('three')).status).toBe(200);
  // The exact match shows that the refused lines were not stored. It also needs this test to be
  // the first that logs, as the cloud is shared.
  expect(await cloud.control.readRecords('log-line', 'maya.lindqvist@brightwater.example')).toEqual(
    ['three'],
  );
});

it('can store what it then claims to have refused', async () => {
  await cloud.control.setFault('veskSettingsLog', {
    kind: 'refuse',
    status: 503,
    tag: 'unavailable',
    afterStoring: true,
  });
  expect((await log('stored')).status).toBe(503);
  const lines = await cloud.control.readRecords('log-line', 'maya.lindqvist@brightwater.example');
  expect(lines).toContain('stored');
});

it('can break off an answer', async () => {
  await cloud.control.setFault('veskSettingsLog', { kind: 'break' });
  const response = await log('half');
  // The status goes out ahead of the body, so only reading the text fails.
  expect(response.status).toBe(200);
  await expect(response.text()).rejects.toThrow();
});

it('can leave a caller without answer, until they hang up', async () => {
  await cloud.control.setFault('veskSettingsLog', { kind: 'hang', times: 1 });
  const hangUp = new AbortController();
  // Not awaited here, as it would not settle before the hang-up.
  const answer = log('lost', hangUp.signal);
  // Two, because the request that asks for the measure is open as well; after the hang-up it is
  // the only one.
  await expect.poll(async () => (await cloud.control.measure()).openRequests, wait).toBe(2);
  hangUp.abort();
  await expect(answer).rejects.toThrow();
  await expect.poll(async () => (await cloud.control.measure()).openRequests, wait).toBe(1);
  expect((await log('next')).status).toBe(200);
});

it('obeys only who knows the secret', async () => {
  // Method and body are valid, so the refusal can only come from the missing secret. A user's
  // access token does not replace it.
  const response = await fetch(`${cloud.origin}/control/clearFaults`, {
    method: 'POST',
    headers: { authorization: `Bearer ${accessToken}` },
    body: '[]',
  });
  expect(response.status).toBe(403);
});

/** For slow machines. */
const wait = { timeout: 20_000 };

function log(line: string, signal?: AbortSignal): Promise<Response> {
  return fetch(`${cloud.origin}/2/vesk_settings/log`, {
    method: 'POST',
    headers: { authorization: `Bearer ${accessToken}` },
    body: JSON.stringify({ messages: [line] }),
    signal,
  });
}
