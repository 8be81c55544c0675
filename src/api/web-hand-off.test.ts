/*
 * Replaces the global `fetch` to check what is sent, where it goes, and which code is read from
 * the answer.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import { fetchLofthandAuthCode } from './web-hand-off.ts';

afterEach(() => vi.restoreAllMocks());

// A number becomes text. `null` parses but holds no code, and `<html>` doesn't parse; both give
// undefined instead of an error.
test.each([
  ['{"auth_code":"abc"}', 'abc'],
  ['{"auth_code":42}', '42'],
  ['{"error":"no"}', undefined],
  ['null', undefined],
  ['<html>', undefined],
])('the answer %s gives the code %s', async (body, code) => {
  const fetch = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(body));
  expect(await fetchLofthandAuthCode('token', { codeChallenge: 'c' })).toBe(code);
  const [url, init] = fetch.mock.calls[0] ?? [];
  expect(url).toMatch(`https://${buildSettings.makerWebHost}/lofthand/`);
  expect(JSON.parse(String(init?.body))).toMatchObject({ code_challenge: 'c' });
});

test('the token goes to the maker’s own servers alone', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('fetch failed'));
  // The dot and the slash break the rule for names. In an address the slash would end the host
  // there and turn the maker's host into part of the path.
  const handOff = { codeChallenge: 'c', devBoxName: 'evil.example/' };
  expect(await fetchLofthandAuthCode('token', handOff)).toBeUndefined();
  // A failed request gives undefined as well, so only the missing call shows that the name was
  // turned down beforehand.
  expect(fetch).not.toHaveBeenCalled();
  expect(await fetchLofthandAuthCode('token', { ...handOff, devBoxName: 'box' })).toBeUndefined();
  expect(fetch.mock.calls[0]?.[0]).toMatch(`https://box.${buildSettings.makerWebHost}/`);
});
