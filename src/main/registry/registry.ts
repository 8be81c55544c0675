import type { Host } from '#host/host.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { configureLogReporters } from '#runtime/logging/configure.ts';
import { provideDiscoveryProfilerService } from '#services/discovery-profiler/discovery-profiler-service.ts';
import { provideEnvironmentContextService } from '#services/environment-context/environment-context-service.ts';
import { startSettingsService } from '#services/settings/start-settings-service.ts';
import { startWorker } from '../workers/start-worker.ts';
import { provideWorkerHealthService } from '../workers/worker-health-service.ts';
import { workerModules } from '../workers/worker-modules.ts';
import { type Phase, startPhases } from './start-rows.ts';
import { prepareSurroundings, type Surroundings } from './surroundings.ts';

/**
 * Starts the services and workers of the application. Resolves when those are there that others can't
 * do without; the last ones may still be starting.
 */
export async function registerMainServices(host: Host): Promise<void> {
  const surroundings = await prepareSurroundings(host);
  await startPhases(phases, surroundings, buildSettings.servicesTimeLimitMs);
}

const phases: readonly Phase<Surroundings>[] = [
  [
    [
      {
        service: 'environment-context',
        level: 'fatal',
        isAwaited: true,
        start({ environment }) {
          provideEnvironmentContextService(environment);
          configureLogReporters();
        },
      },
      {
        service: 'pelloc-worker-health',
        level: 'logOnly',
        start: provideWorkerHealthService,
      },
      {
        service: 'discovery-profiler',
        level: 'logOnly',
        start: startDiscoveryProfiler,
      },
    ],
  ],
  [
    [
      {
        service: 'settings',
        level: 'fatal',
        isAwaited: true,
        start: ({ records }) =>
          startSettingsService({
            store: records.namespace('settings'),
            overrides: { disableAutoUpdate: buildSettings.disableAutoUpdate },
          }),
      },
    ],
    [{ worker: 'auth', isAwaited: true, start: startSignInWorker }],
    [{ worker: 'hvk-api', isAwaited: true, start: startApiWorker }],
  ],
];

const profilerArgument = '--discovery-profiler';

function startDiscoveryProfiler({ host, environment }: Surroundings) {
  const others = host.app.arguments.filter((argument) => argument !== profilerArgument);
  return provideDiscoveryProfilerService({
    enabled: environment.discoveryProfilerEnabled,
    mainNodeName: 'main',
    onDisableAndReload: () => host.app.relaunch({ arguments: others }),
    onRestartWithProfiler: () => host.app.relaunch({ arguments: [...others, profilerArgument] }),
  });
}

function startSignInWorker({ host, pathOf, tokenKey }: Surroundings) {
  return startWorker('auth', {
    importModule: workerModules.auth,
    parameters: {
      sqlitedb: pathOf('database'),
      clientId: buildSettings.oauthClientId,
      clientSecret: buildSettings.oauthClientSecret,
      oauthRedirectURL: `${buildSettings.urlScheme}://oauth-redirect`,
      tokenKey,
    },
    joinMesh: true,
    openWindows: host.windows,
  });
}

function startApiWorker({ host, pathOf, tokenKey }: Surroundings) {
  return startWorker('hvk-api', {
    importModule: workerModules['hvk-api'],
    parameters: { sqlitedb: pathOf('database'), tokenKey },
    joinMesh: true,
    openWindows: host.windows,
  });
}
