/*
 * Describes how four services start that need parts of the main process, such as its exit or its
 * workers. Each row joins a service's name and level with a `start` that takes what it needs from
 * the surroundings. Other services are mostly looked up inside callbacks, so they are asked for
 * when an action runs and not when the row starts.
 */
import { getp } from '#mesh/services.ts';
import { configureLogReporters } from '#runtime/logging/configure.ts';
import { provideEnvironmentContextService } from '#services/environment-context/environment-context-service.ts';
import { startLogoutService } from '#services/logout/start-logout-service.ts';
import { startSettingActionsService } from '#services/setting-actions/start-setting-actions-service.ts';
import type { ServiceRow } from '#services/start-row.ts';
import { clearSignIn, signInNamespace } from '#services/vesk-auth/stored-sign-in.ts';
import { createLogoutAdapter } from '../exit/logout-adapter.ts';
import { createSettingActions } from '../exit/setting-actions.ts';
import { provideWorkerHealthService } from '../workers/worker-health-service.ts';

/** Rows of the services that are made from parts of the main process itself. */

export const environmentContextRow: ServiceRow = {
  service: 'environment-context',
  level: 'fatal',
  start({ environment }) {
    provideEnvironmentContextService(environment);
    configureLogReporters();
  },
};

export const workerHealthRow: ServiceRow = {
  service: 'pelloc-worker-health',
  level: 'logOnly',
  start: provideWorkerHealthService,
};

export const logoutRow: ServiceRow = {
  service: 'logout',
  level: 'nonFatal',
  start: ({ database, metricsReporter }) =>
    startLogoutService(
      createLogoutAdapter({
        flushMetrics: () => metricsReporter.flush(),
        // Opens the namespace only when the sign-in is to be cleared.
        clearSignIn: () => clearSignIn(database(signInNamespace)),
        restart: () => getp('pelloc-exit').restart(),
      }),
    ),
};

export const settingActionsRow: ServiceRow = {
  service: 'setting-actions',
  level: 'nonFatal',
  start({ database, records }) {
    // Looked up at once, unlike the services in the callbacks below, so `pelloc-exit` must be
    // obtainable when this row starts.
    const exits = getp('pelloc-exit');
    return startSettingActionsService(
      createSettingActions({
        // `updaterRow` and `onboardingRow` stand in the last phase of the registry, well after
        // this row, so the lookups here and in the next line wait for the call.
        manualCheckForUpdates: () => getp('pelloc-auto-updater').manualCheckForUpdates(),
        resetFirstUse: () => getp('onboarding').resetVeskUserFirstUseTimestamp(),
        // Passes the reason on to the service that `logoutRow` starts in an earlier phase.
        logout: (reason) => getp('logout').logout(reason),
        clearSignIn: () => clearSignIn(database(signInNamespace)),
        clearRecords: () => records.clear(),
        quit: () => exits.exit(),
        restart: () => exits.restart(),
      }),
    );
  },
};
