import { release } from 'node:os';
import type { HostApp } from '#host/host.ts';
import { applicationVersion, isDeveloperBuild, platform } from '#runtime/application-build.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { BuildChannel, EnvironmentContext, OsInfo } from '#runtime/environment-context.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { shortBrowserName } from './browser-name.ts';

type App = Pick<HostApp, 'appPath' | 'arguments' | 'defaultBrowser'>;
type Store = Pick<KvNamespace, 'get' | 'set'>;

const defaultBrowserKey = 'defaultBrowser';

/**
 * What the main process tells every other one about this run. Keeps in the storage what is slow to find.
 *
 * @param startIsOver What was found before is looked at again only then. Never fails.
 */
export async function buildEnvironmentContext(
  app: App,
  storage: Store,
  startIsOver: Promise<unknown>,
): Promise<EnvironmentContext> {
  return {
    version: applicationVersion,
    platform,
    environment: isDeveloperBuild ? 'development' : 'production',
    buildChannel: getBuildChannel(),
    defaultBrowser: await findDefaultBrowser(app, storage, startIsOver),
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

/**
 * Some desktops take a second to answer, and all processors. So the answer of the last start serves, and
 * the present one the next start; only the first start of all waits.
 */
async function findDefaultBrowser(
  app: App,
  storage: Store,
  startIsOver: Promise<unknown>,
): Promise<string | undefined> {
  const known = await storage.get(defaultBrowserKey);
  if (typeof known === 'string') {
    void startIsOver.then(() => detectDefaultBrowser(app, storage));
    return known;
  }
  const detected = detectDefaultBrowser(app, storage);
  return withTimeLimit(detected, buildSettings.defaultBrowserTimeLimitMs).catch(() => undefined);
}

/** Never fails: the application works without knowing it. */
async function detectDefaultBrowser(app: App, storage: Store): Promise<string | undefined> {
  try {
    const name = await app.defaultBrowser();
    const known = shortBrowserName(name) ?? (name.toLowerCase() || undefined);
    if (known) await storage.set(defaultBrowserKey, known);
    return known;
  } catch {
    return undefined;
  }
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
