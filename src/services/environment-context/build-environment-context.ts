import { release } from 'node:os';
import type { HostApp } from '#host/host.ts';
import { applicationVersion, isDeveloperBuild, platform } from '#runtime/application-build.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { BuildChannel, EnvironmentContext, OsInfo } from '#runtime/environment-context.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';

/** What the main process tells every other one about this run. */
export async function buildEnvironmentContext(
  app: Pick<HostApp, 'appPath' | 'arguments' | 'defaultBrowser'>,
): Promise<EnvironmentContext> {
  return {
    version: applicationVersion,
    platform,
    environment: isDeveloperBuild ? 'development' : 'production',
    buildChannel: getBuildChannel(),
    defaultBrowser: await detectDefaultBrowser(app),
    surface: 'desktop',
    veskExperience: 'vesk_native',
    appPath: app.appPath,
    discoveryProfilerEnabled: app.arguments.includes('--discovery-profiler'),
    osInfo: readOsInfo(platform, release()),
  };
}

const buildChannels = ['production', 'staging', 'canary', 'development', 'test'] as const;

function getBuildChannel(): BuildChannel {
  const wanted = buildSettings.buildChannel || (isDeveloperBuild ? 'development' : 'production');
  const channel = buildChannels.find((known) => known === wanted);
  if (!channel) throw new Error(`There is no build channel "${wanted}"`);
  return channel;
}

/** The desktop may take long or fail to answer. The application works without knowing it. */
async function detectDefaultBrowser(
  app: Pick<HostApp, 'defaultBrowser'>,
): Promise<string | undefined> {
  const { defaultBrowserTimeLimitMs } = buildSettings;
  const name = await withTimeLimit(app.defaultBrowser(), defaultBrowserTimeLimitMs).catch(() => '');
  return toShortBrowserName(name);
}

/** What browsers are called among ourselves. Desktops call them "Google Chrome" or "Firefox ESR". */
const shortBrowserNames = ['chrome', 'chromium', 'edge', 'firefox', 'safari', 'brave', 'opera'];

function toShortBrowserName(name: string): string | undefined {
  const lowerCased = name.toLowerCase();
  return shortBrowserNames.find((known) => lowerCased.includes(known)) ?? (lowerCased || undefined);
}

/** `release` is the kernel's, such as 10.0.22631 on Windows and 23.4.0 on macOS. */
export function readOsInfo(
  system: EnvironmentContext['platform'],
  release: string,
): OsInfo | undefined {
  const [major, , build] = release.split('.');
  switch (system) {
    case 'win32':
      return { os: 'windows', build: toInteger(build), version: release };
    case 'darwin':
      return { os: 'macos', build: toInteger(major), version: release };
    case 'linux':
      return undefined;
  }
}

function toInteger(digits: string | undefined): number | undefined {
  return digits && /^\d+$/.test(digits) ? Number(digits) : undefined;
}
