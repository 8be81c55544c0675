import { dirname } from 'node:path';
import type { Host } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { configureLogReporters } from '#runtime/logging/configure.ts';
import { LargeKvStore } from '#runtime/storage/kv-namespace.ts';
import { startAuditLoggingService } from '#services/audit-logging/start-audit-logging-service.ts';
import { startContinuousOnboardingService } from '#services/continuous-onboarding/start-continuous-onboarding-service.ts';
import { provideDiscoveryProfilerService } from '#services/discovery-profiler/discovery-profiler-service.ts';
import { provideEnvironmentContextService } from '#services/environment-context/environment-context-service.ts';
import { startExperimentationService } from '#services/experimentation/start-experimentation-service.ts';
import { startFeatureRingSettingsService } from '#services/feature-rings/start-feature-ring-settings-service.ts';
import { startKeymapActionsService } from '#services/keymap-actions/start-keymap-actions-service.ts';
import { startKqzBridgeService } from '#services/kqz-bridge/start-kqz-bridge-service.ts';
import { startLoggingService } from '#services/logging/start-logging-service.ts';
import { startLogoutService } from '#services/logout/start-logout-service.ts';
import { startOnboardingService } from '#services/onboarding/start-onboarding-service.ts';
import { startOnboardingSurveysService } from '#services/onboarding-surveys/start-onboarding-surveys-service.ts';
import { startOperationalMetricsService } from '#services/operational-metrics/start-operational-metrics-service.ts';
import { startPeopleService } from '#services/people/start-people-service.ts';
import {
  startPellocUtilsService,
  startPlatformActionsService,
} from '#services/platform-actions/start-platform-actions-service.ts';
import { startQueryCacheService } from '#services/query-cache/start-query-cache-service.ts';
import { startRouteNavigationService } from '#services/route-navigation/start-route-navigation-service.ts';
import { startSessionsService } from '#services/sessions/start-sessions-service.ts';
import { startSettingActionsService } from '#services/setting-actions/start-setting-actions-service.ts';
import { startSettingsService } from '#services/settings/start-settings-service.ts';
import { startSurveyFeedbackService } from '#services/survey-feedback/start-survey-feedback-service.ts';
import { startTimingBusService } from '#services/timing-bus/start-timing-bus-service.ts';
import { startUpdaterService } from '#services/updater/start-updater-service.ts';
import { startUserMetadataService } from '#services/user-metadata/start-user-metadata-service.ts';
import { clearSignIn, signInNamespace } from '#services/vesk-auth/stored-sign-in.ts';
import { createLogoutAdapter } from '../exit/logout-adapter.ts';
import { createSettingActions } from '../exit/setting-actions.ts';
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
      { service: 'logout', level: 'nonFatal', start: startLogout },
    ],
  ],
  // The windows wait for the settings, nearly everything else for the workers.
  [
    [
      { service: 'settings', level: 'fatal', isAwaited: true, start: startSettings },
      {
        service: 'pelloc-utils',
        level: 'nonFatal',
        start: ({ host }) => startPellocUtilsService(host),
      },
      {
        service: 'platform-actions',
        level: 'nonFatal',
        start: ({ host }) => startPlatformActionsService(host),
      },
      {
        service: 'result-actions',
        level: 'nonFatal',
        start: ({ host }) => startPlatformActionsService(host, 'result-actions'),
      },
      { service: 'setting-actions', level: 'nonFatal', start: startSettingActions },
      { service: 'keymap-actions', level: 'nonFatal', start: startKeymapActions },
    ],
    [{ worker: 'auth', isAwaited: true, start: startSignInWorker }],
    [{ worker: 'hvk-api', isAwaited: true, start: startApiWorker }],
  ],
  [[{ service: 'sessions', level: 'nonFatal', start: startSessions }]],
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
    [
      {
        service: 'feature-ring-settings',
        level: 'fatal',
        isAwaited: true,
        start: startFeatureRings,
      },
      { service: 'experimentation', level: 'nonFatal', isAwaited: true, start: startExperiments },
    ],
    [{ service: 'query-cache', level: 'nonFatal', isAwaited: true, start: startQueryCache }],
  ],
  // Features.
  [
    [
      {
        service: 'feedback',
        level: 'nonFatal',
        start: ({ environment }) => startSurveyFeedbackService(environment.surface),
      },
      { service: 'onboarding', level: 'nonFatal', needs: 'audit-logging', start: startOnboarding },
      {
        service: 'continuous-onboarding',
        level: 'nonFatal',
        needs: 'audit-logging',
        start: startContinuousOnboardingService,
      },
      {
        service: 'onboarding-surveys',
        level: 'nonFatal',
        needs: 'audit-logging',
        start: startOnboardingSurveysService,
      },
      { service: 'people', level: 'nonFatal', start: startPeopleService },
      {
        service: 'user-metadata',
        level: 'nonFatal',
        start: () => startUserMetadataService(getp('hvk-api')),
      },
      { service: 'route-navigation', level: 'nonFatal', start: startRouteNavigationService },
      { service: 'kqz-bridge', level: 'nonFatal', start: startKqzBridgeService },
    ],
    [{ service: 'pelloc-auto-updater', level: 'logOnly', start: startUpdater }],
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

function startLogout({ database, metricsReporter }: Surroundings) {
  return startLogoutService(
    createLogoutAdapter({
      flushMetrics: () => metricsReporter.flush(),
      clearSignIn: () => clearSignIn(database(signInNamespace)),
      restart: () => getp('pelloc-exit').restart(),
    }),
  );
}

function startSettingActions({ database, records }: Surroundings) {
  const exits = getp('pelloc-exit');
  return startSettingActionsService(
    createSettingActions({
      manualCheckForUpdates: () => getp('pelloc-auto-updater').manualCheckForUpdates(),
      resetFirstUse: () => getp('onboarding').resetVeskUserFirstUseTimestamp(),
      logout: (reason) => getp('logout').logout(reason),
      clearSignIn: () => clearSignIn(database(signInNamespace)),
      clearRecords: () => records.clear(),
      quit: () => exits.exit(),
      restart: () => exits.restart(),
    }),
  );
}

function startSessions({ records }: Surroundings) {
  return startSessionsService(records.namespace('sessions'));
}

function startFeatureRings({ database }: Surroundings) {
  return startFeatureRingSettingsService(database('feature-rings'));
}

function startExperiments({ database, environment }: Surroundings) {
  return startExperimentationService(environment, new LargeKvStore(database('experimentation')));
}

function startQueryCache({ database }: Surroundings) {
  return startQueryCacheService(database('query-cache'));
}

function startUpdater({ host }: Surroundings) {
  return startUpdaterService(host, dirname(host.app.appPath));
}

function startOnboarding({ database, environment, records }: Surroundings) {
  return startOnboardingService({
    surface: environment.surface,
    experience: environment.veskExperience,
    values: records.namespace('onboarding'),
    stacks: new LargeKvStore(database('stacks-onboarding')),
    audit: getp('audit-logging'),
  });
}
