/*
 * Checks how the environment context is built, handed to another process and remembered from one
 * start to the next. Each test passes in a storage in memory and an app whose answer about the
 * browser it chooses.
 */
import { expect, test, vi } from 'vitest';
import { getEnvironmentContext, isNativeDesktopExperience } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import manifest from '../../../package.json' with { type: 'json' };
import { buildEnvironmentContext, readOsInfo } from './build-environment-context.ts';
import { provideEnvironmentContextService } from './environment-context-service.ts';

/**
 * Already resolved, so a lookup that waits for the end of the start begins almost at once.
 */
const startIsOver = Promise.resolve();

function createStorage() {
  const values = new Map<string, unknown>();
  return {
    get: async (key: string) => values.get(key),
    set: async (key: string, value: unknown) => void values.set(key, value),
  };
}

function appWithBrowser(defaultBrowser: () => Promise<string>) {
  return { appPath: '/', arguments: [], defaultBrowser };
}

test('the main process tells pages where they are', async () => {
  using page = startTestProcess();
  const app = {
    appPath: '/opt/vesk',
    arguments: ['--discovery-profiler'],
    defaultBrowser: async () => 'Google Chrome',
  };
  const context = await buildEnvironmentContext(app, createStorage(), startIsOver);
  provideEnvironmentContextService(context);
  expect(isNativeDesktopExperience()).toBe(true);
  expect(await page.getp('environment-context').getEnvironmentContext()).toEqual(context);
  expect(getEnvironmentContext()).toMatchObject({
    version: manifest.version,
    defaultBrowser: 'chrome',
    appPath: '/opt/vesk',
    discoveryProfilerEnabled: true,
  });
});

// A listed name is shortened, an unlisted one is kept in lower case, and an empty one counts as
// unknown.
test.each([
  ['Firefox ESR', 'firefox'],
  ['Falkon', 'falkon'],
  ['', undefined],
])('a desktop that names "%s" as the browser', async (name, defaultBrowser) => {
  const context = await buildEnvironmentContext(
    appWithBrowser(async () => name),
    createStorage(),
    startIsOver,
  );
  expect(context.defaultBrowser).toBe(defaultBrowser);
});

test('only the first start waits for the desktop to name the browser', async () => {
  const storage = createStorage();
  const start = async (defaultBrowser: () => Promise<string>) =>
    (await buildEnvironmentContext(appWithBrowser(defaultBrowser), storage, startIsOver))
      .defaultBrowser;
  // A failed lookup stores nothing, so the next start has to ask and wait again.
  expect(await start(() => Promise.reject(new Error('no desktop')))).toBeUndefined();
  expect(await start(async () => 'Safari')).toBe('safari');
  const answer = Promise.withResolvers<string>();
  // The new answer is still pending here, so 'safari' can come only from the storage.
  expect(await start(() => answer.promise)).toBe('safari');
  answer.resolve('Microsoft Edge');
  // The lookup in the background stores its result after the start has returned, hence the
  // polling.
  await vi.waitFor(async () => expect(await storage.get('defaultBrowser')).toBe('edge'), 20_000);
  expect(await start(() => answer.promise)).toBe('edge');
});

// Windows takes the build from the third part of the release, macOS from the first. '10.0' has no
// third part: its build is undefined, which `toEqual` treats like an absent key.
test.each([
  ['win32', '10.0.22631', { os: 'windows', build: 22631, version: '10.0.22631' }],
  ['win32', '10.0', { os: 'windows', version: '10.0' }],
  ['darwin', '23.4.0', { os: 'macos', build: 23, version: '23.4.0' }],
  ['linux', '6.8.0', undefined],
] as const)('%s %s', (system, release, osInfo) => {
  expect(readOsInfo(system, release)).toEqual(osInfo);
});
