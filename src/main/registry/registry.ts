import type { Host } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { configureLogReporters } from '#runtime/logging/configure.ts';
import { startAuditLoggingService } from '#services/audit-logging/start-audit-logging-service.ts';
import { provideDiscoveryProfilerService } from '#services/discovery-profiler/discovery-profiler-service.ts';
import { provideEnvironmentContextService } from '#services/environment-context/environment-context-service.ts';
import { startKeymapActionsService } from '#services/keymap-actions/start-keymap-actions-service.ts';
import { startKqzBridgeService } from '#services/kqz-bridge/start-kqz-bridge-service.ts';
import { startLoggingService } from '#services/logging/start-logging-service.ts';
import { startOperationalMetricsService } from '#services/operational-metrics/start-operational-metrics-service.ts';
import { startPeopleService } from '#services/people/start-people-service.ts';
import { startSettingsService } from '#services/settings/start-settings-service.ts';
import { startTimingBusService } from '#services/timing-bus/start-timing-bus-service.ts';
import { provideWorkerHealthService } from '../workers/worker-health-service.ts';
import { createLogContext } from './log-context.ts';
import { type Phase, startPhases } from './start-rows.ts';
import { startApiWorker, startSignInWorker } from './start-workers.ts';
import { prepareSurroundings, type Surroundings } from './surroundings.ts';

/**
 * Starts the services and workers of the application. Resolves when those are there that others can't
 * do without; the last ones may still be starting.
 */
export async function registerMainServices(host: Host): Promise<Surroundings> {
  const surroundings = await prepareSurroundings(host);
  await startPhases(phases, surroundings, buildSettings.servicesTimeLimitMs);
  return surroundings;
}

const phases: readonly Phase<Surroundings>[] = [
  // What all others report to.
  [
    [
      { service: 'environment-context', level: 'fatal', isAwaited: true, start: startEnvironment },
      { service: 'operational-metrics', level: 'logOnly', start: startMetrics },
      { service: 'pelloc-worker-health', level: 'logOnly', start: provideWorkerHealthService },
      { service: 'discovery-profiler', level: 'logOnly', start: startDiscoveryProfiler },
      { service: 'pelloc-timing-bus', level: 'logOnly', start: startTimingBus },
    ],
  ],
  // The windows wait for the settings, nearly everything else for the workers.
  [
    [
      { service: 'settings', level: 'fatal', isAwaited: true, start: startSettings },
      { service: 'keymap-actions', level: 'nonFatal', start: startKeymapActions },
    ],
    [{ worker: 'auth', isAwaited: true, start: startSignInWorker }],
    [{ worker: 'hvk-api', isAwaited: true, start: startApiWorker }],
  ],
  [
    [
      { service: 'logging', level: 'logOnly', start: startLogging },
      {
        service: 'audit-logging',
        level: 'logOnly',
        isAwaited: true,
        start: startAuditLoggingService,
      },
    ],
  ],
  // Features.
  [
    [
      { service: 'people', level: 'nonFatal', start: startPeopleService },
      { service: 'kqz-bridge', level: 'nonFatal', start: startKqzBridgeService },
    ],
  ],
];

function startEnvironment({ environment }: Surroundings) {
  provideEnvironmentContextService(environment);
  configureLogReporters();
}

function startMetrics({ metricsReporter }: Surroundings) {
  return startOperationalMetricsService(metricsReporter);
}

function startDiscoveryProfiler({ host, environment }: Surroundings) {
  const profilerArgument = '--discovery-profiler';
  const others = host.app.arguments.filter((argument) => argument !== profilerArgument);
  return provideDiscoveryProfilerService({
    enabled: environment.discoveryProfilerEnabled,
    mainNodeName: 'main',
    onDisableAndReload: () => host.app.relaunch({ arguments: others }),
    onRestartWithProfiler: () => host.app.relaunch({ arguments: [...others, profilerArgument] }),
  });
}

function startTimingBus({ environment }: Surroundings) {
  return startTimingBusService(environment);
}

function startSettings({ records }: Surroundings) {
  return startSettingsService({
    store: records.namespace('settings'),
    overrides: { disableAutoUpdate: buildSettings.disableAutoUpdate },
  });
}

/** Editing is the pages' own business here: the browser below them knows how. */
function startKeymapActions() {
  const updater = getp('pelloc-auto-updater');
  return startKeymapActionsService({ checkForUpdates: () => updater.manualCheckForUpdates() });
}

async function startLogging({ host, environment, pathOf }: Surroundings) {
  return startLoggingService({
    buildChannel: environment.buildChannel,
    folder: pathOf('logs'),
    dialogs: host.dialogs,
    api: getp('hvk-api'),
    context: await createLogContext(environment),
  });
}
