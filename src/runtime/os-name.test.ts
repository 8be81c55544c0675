/*
 * Checks which system is read from a user agent. The module reads `navigator.userAgent` while it
 * loads, so each case puts its own navigator in place before a dynamic import.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.unstubAllGlobals();
  // Without this the next import would give the cached module, with the system of the case before.
  vi.resetModules();
});

test.each([
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) Chrome/156.0.0.0 Safari/537.36', 'mac'],
  ['Mozilla/5.0 (Windows NT 10.0; Win64; x64) Chrome/156.0.0.0 Safari/537.36', 'windows'],
  ['Mozilla/5.0 (X11; Ubuntu; Linux x86_64; rv:149.0) Gecko/20100101 Firefox/149.0', 'linux'],
  ['Mozilla/5.0 (Linux; Android 16; Pixel 9) Chrome/156.0.0.0 Mobile Safari/537.36', 'android'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 19_0 like Mac OS X) Version/19.0 Safari/604.1', 'ios'],
  ['Mozilla/5.0 (X11; CrOS x86_64 16000.0.0) Chrome/156.0.0.0 Safari/537.36', undefined],
])('%s', async (userAgent, osName) => {
  vi.stubGlobal('navigator', { userAgent });
  const { getOsName } = await import('./os-name.ts');
  expect(getOsName()).toBe(osName);
});
