import { expect, test, vi } from 'vitest';
import { getEnvironmentContext, isNativeDesktopExperience } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import manifest from '../../../package.json' with { type: 'json' };
import { buildEnvironmentContext, readOsInfo } from './build-environment-context.ts';
import { provideEnvironmentContextService } from './environment-context-service.ts';

test('the main process tells pages where they are', async () => {
  using page = startTestProcess();
  const context = await buildEnvironmentContext({
    appPath: '/opt/vesk',
    arguments: ['--discovery-profiler'],
    defaultBrowser: async () => 'Google Chrome',
  });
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

test.each([
  ['Firefox ESR', 'firefox'],
  ['Falkon', 'falkon'],
  ['', undefined],
  [new Error('no desktop'), undefined],
])('a desktop that answers %s for the browser', async (answer, defaultBrowser) => {
  const ask = vi.fn(async () => {
    if (typeof answer === 'string') return answer;
    throw answer;
  });
  const app = { appPath: '/', arguments: [], defaultBrowser: ask };
  expect((await buildEnvironmentContext(app)).defaultBrowser).toBe(defaultBrowser);
});

test.each([
  ['win32', '10.0.22631', { os: 'windows', build: 22631, version: '10.0.22631' }],
  ['win32', '10.0', { os: 'windows', version: '10.0' }],
  ['darwin', '23.4.0', { os: 'macos', build: 23, version: '23.4.0' }],
  ['linux', '6.8.0', undefined],
] as const)('%s %s', (system, release, osInfo) => {
  expect(readOsInfo(system, release)).toEqual(osInfo);
});
