/*
 * Checks application tag and process kind for each row of a table of surfaces and fake globals.
 * The environment context set by one case stays for the next, so only the stubs and mocks are
 * undone in between.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { setEnvironmentContext } from '#runtime/environment.ts';
import type { Surface } from '#runtime/environment-context.ts';
import { getAppTag, getProcessKind } from './process-identity.ts';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

// Has to run before the table below, which sets a context that is not taken away again.
test('nothing is known before the environment', () => {
  expect([getAppTag(), getProcessKind()]).toEqual(['unknown', 'unknown']);
});

const page = { document: {} };
test.each<[Surface, object, string, string]>([
  ['desktop', {}, 'pelloc', 'main'],
  ['desktop', page, 'pelloc', 'renderer'],
  ['desktop', { ...page, IS_LAUNCHER: true }, 'pelloc', 'renderer-launcher'],
  ['extension', {}, 'orlet', 'background'],
  ['extension', page, 'orlet', 'popup'],
  ['web', page, 'web', 'web'],
])('%s with %j is %s, %s', (surface, globals, app, kind) => {
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
  setEnvironmentContext({
    version: '1.0.0',
    platform: 'linux',
    environment: 'production',
    buildChannel: 'production',
    surface,
    veskExperience: 'vesk_native',
    appPath: '/',
    discoveryProfilerEnabled: false,
  });
  // Vitest may itself run in a worker thread, where the desktop row without a document would
  // otherwise give 'worker'.
  vi.spyOn(process, 'getBuiltinModule').mockReturnValue({ isMainThread: true });
  expect([getAppTag(), getProcessKind()]).toEqual([app, kind]);
});
