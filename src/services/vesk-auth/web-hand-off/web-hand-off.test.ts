/*
 * Tests the address that signs a browser in to the web application, first from end to end against
 * a local cloud and then the request for the code alone with a mocked `fetch`. All tests share one
 * cloud, while each run of the auth service is disposed of at the end of its test, since only one
 * may run at a time. Mocks are restored after each test so that the next one reaches the real
 * `fetch` again.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getCode, startAuth, takeTelemetry } from '../testing/start-auth.ts';
import { fetchLofthandAuthCode } from './fetch-hand-off-code.ts';

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
  // The address is built from these settings when it is asked for, so setting them before the
  // first test is enough.
  Object.assign(buildSettings, { cloudOrigin: cloud.origin });
});
afterEach(() => vi.restoreAllMocks());
afterAll(() => cloud.close());

/**
 * Redirects aren't followed, so that the 303 itself, its target and its cookie can be examined.
 */
const open = (address = '') => fetch(address, { redirect: 'manual' });

test('the browser is signed in once, on the page that was asked for, and no log tells how', async () => {
  using run = await startAuth(cloud);
  await run.auth.exchangeCodeForToken(await getCode(run, 'maya.lindqvist@brightwater.example'));
  // The space, the é and the fragment would suffer if the path weren't encoded on its way through
  // `state`.
  const path = '/stacks/a b?tab=é#end';
  const address = await run.auth.buildLofthandOAuthUrl(path);
  const { origin, pathname, searchParams } = new URL(address ?? '');
  expect(origin + pathname).toBe(`${cloud.origin}/oauth`);
  expect([...searchParams.keys()]).toEqual(['code', 'code_verifier', 'account_id', 'state']);
  expect(searchParams.get('account_id')).toBe('account-maya-lindqvist');

  // Has to come after the address was built, as it yields only what was logged since the last
  // call.
  const { lines } = await takeTelemetry();
  const logged = JSON.stringify(lines);
  expect(logged).toContain('Generated Lofthand OAuth URL successfully');
  expect(logged).not.toContain(searchParams.get('code'));
  expect(logged).not.toContain(searchParams.get('code_verifier'));

  const { status, headers } = await open(address);
  expect([status, headers.get('location')]).toEqual([303, new URL(path, cloud.origin).href]);
  expect(headers.get('set-cookie')).toContain('vesk_session=');
  // The code was used up by the first visit, so the same address is refused.
  expect((await open(address)).status).toBe(400);
});

test('without a sign-in nobody is asked', async () => {
  using run = await startAuth(cloud);
  // Watches only from here on, so that requests made while the service starts don't count.
  const requests = vi.spyOn(globalThis, 'fetch');
  expect(await run.auth.buildLofthandOAuthUrl('/')).toBeUndefined();
  expect(requests).not.toHaveBeenCalled();
});

test.each([
  ['a number', Response.json({ auth_code: 4711 }), '4711'],
  ['a refusal', Response.json({ error: 'no' }, { status: 500 }), undefined],
  ['another page', new Response('<html>'), undefined],
])('%s as the answer', async (_, response, code) => {
  // A response's body can be read only once, which is enough here because each row makes a single
  // request.
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(response);
  expect(await fetchLofthandAuthCode('token', 'challenge')).toBe(code);
});

test("the token goes to the maker's machines only", async () => {
  // Makes a new response for each call. Without a code in it the result is undefined, but only the
  // requested address matters here.
  const requests = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({}));
  await fetchLofthandAuthCode('token', 'challenge', { devBoxName: 'box-7' });
  expect(requests.mock.lastCall?.[0]).toMatch(
    `https://box-7.${buildSettings.makerWebHost}/lofthand/`,
  );
  // A slash or # would end the host name early: "evil.example/" would lead to evil.example itself.
  // Such names are refused before the request, and the error becomes undefined instead of reaching
  // the caller.
  for (const devBoxName of ['evil.example/', 'evil.example#', 'a@evil', 'x:1']) {
    await fetchLofthandAuthCode('token', 'challenge', { devBoxName });
  }
  // The one call is that for "box-7".
  expect(requests).toHaveBeenCalledOnce();
});
