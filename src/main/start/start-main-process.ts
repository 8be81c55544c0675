/*
 * Takes the main process from a bare host to a running application. After a downgrade cleanup it
 * stops early and relaunches. Otherwise it begins the window service, starts the registry
 * meanwhile, and then sets up what needs the registry's records and paths, before it waits for the
 * windows. One promise, that of the first page, holds back later workers and the removal of the
 * picture. Failures of awaited steps reach the caller, while many side tasks only log theirs and
 * let the start go on.
 */
import { readStoredRecords } from '#host/browser/read-stored-records.ts';
import type { Host } from '#host/host.ts';
import { loadTranslationBundles } from '#i18n/locale-choice.ts';
import { getp } from '#mesh/services.ts';
import { isDeveloperBuild } from '#runtime/application-build.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { setupErrorHandlingContext } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { startService } from '#runtime/service-starter.ts';
import { JsonFileStore } from '#runtime/storage/node/json-file-store.ts';
import { startBrowserDataJobs } from '#services/browser-data/start-browser-data-jobs.ts';
import { startChatIngestion } from '#services/chat-ingestion/start-chat-ingestion.ts';
import { logout, registerLogoutCallback } from '#services/logout/client.ts';
import { attachRendererPeer } from '../bridge/attach-renderer-peer.ts';
import { registerDeepLinkHandlers } from '../deep-links/register-deep-link-handlers.ts';
import { checkForDowngrade } from '../downgrade/check-for-downgrade.ts';
import { followOwner, ownerNamespace } from '../exit/follow-owner.ts';
import {
  isUserDataLeft,
  keepUserData,
  leaveUserDataForDeletion,
} from '../exit/former-user-data.ts';
import { startExtensionBridge } from '../extension-bridge/start-extension-bridge.ts';
import type { GpuCrashState } from '../graphics-fallback/gpu-crash-state.ts';
import { followMeetingStatus } from '../meeting-status/follow-meeting-status.ts';
import { trayCalendar } from '../meeting-status/tray-calendar.ts';
import { createMenuInstallers } from '../menus/install-menus.ts';
import { startProcessUsageLogging } from '../process-usage/log-process-usage.ts';
import { registerMainServices } from '../registry/registry.ts';
import { registerGlobalShortcuts } from '../shortcuts/register-global-shortcuts.ts';
import { registerWindowService } from '../windows/register-window-service.ts';
import { holdLaterWorkers } from '../workers/worker-turns.ts';
import { followApplicationEvents } from './application-events.ts';
import { tellOfDamagedData } from './damaged-data.ts';
import { provideExitService } from './exit-service.ts';
import { findCloudHosts, wasCloudDamaged } from './find-cloud-hosts.ts';
import { firstPageIsDrawn } from './first-page.ts';
import { followTimeZone } from './follow-time-zone.ts';
import { startAtLogin } from './login-item.ts';

const log = tagged('main/main');

/**
 * Starts everything, in this order. "relaunching" means that this process is about to end, and a new
 * one begins with clean data. `firstPage` resolves when the user sees it, and never fails.
 */
export async function startMainProcess(
  host: Host,
  gpuCrashState: GpuCrashState,
): Promise<{ firstPage: Promise<void> } | 'relaunching'> {
  const { app } = host;
  // Loading begins here, and nothing below waits for it.
  void loadTranslationBundles();
  log.infoRemoteNoPii(`starting ${app.name} desktop client`);
  followApplicationEvents(host);
  followTimeZone();

  // Comes before the window service and the registry, so that neither begins on data that is about
  // to be cleaned up.
  const { didCleanup } = await checkForDowngrade(app.userDataPath);
  if (didCleanup) {
    log.infoRemoteNoPii('Restarting app after downgrade cleanup to ensure fresh initialization.');
    app.relaunch();
    return 'relaunching';
  }

  setupErrorHandlingContext({ app: 'pelloc', process: 'main', openWindows: host.windows });
  // Not awaited. The restart further down looks this service up by name.
  void startService('pelloc-exit', () => provideExitService(host), 'nonFatal');
  await findCloudHosts(app.userDataPath);
  // It waits for the settings, which the registry starts, but not for ever.
  const windowService = registerWindowService({
    host,
    menus: createMenuInstallers(host, {
      isDevelopmentBuild: isDeveloperBuild || buildSettings.buildChannel === 'development',
      canCheckForUpdates: buildSettings.disableAutoUpdate !== 'disable-production-updater',
    }),
    startMeetingStatusBar: followMeetingStatus(host, trayCalendar),
  });
  // Should the registry fail first, that is the failure to report.
  windowService.catch(() => undefined);
  // Swallows a failure of the window service, so this promise never rejects and can be handed on
  // without a catch.
  const firstPage = firstPageIsDrawn(host.windows, windowService);
  // Precedes the registry, so that workers asked for from there on already find the hold in place.
  holdLaterWorkers(firstPage);
  // The picture stays until the page is drawn, or until it is clear that no window is visible.
  void firstPage.then(() => app.dropPicture());
  attachRendererPeer();
  registerDeepLinkHandlers(app, firstPage);
  const { records, leftWork, pathOf } = await registerMainServices(host, firstPage);
  registerLogoutCallback('logout', async (reason) => {
    // A logout for this one reason keeps the user data. After any other, the data is left for
    // deletion.
    if (reason !== 'auto--invalid_grant') await leaveUserDataForDeletion(app.userDataPath);
  });
  followOwner(records.namespace(ownerNamespace), {
    isUserDataLeft: () => isUserDataLeft(app.userDataPath),
    keepUserData: () => keepUserData(app.userDataPath),
    async clearUserData() {
      // The files come first: should this step fail, the records stay as they are.
      await leaveUserDataForDeletion(app.userDataPath);
      await records.clear();
    },
    // The service is looked up at the time of the call, so it needn't be ready yet.
    restart: () => getp('pelloc-exit').restart(),
    // This reason isn't the exempt one, so the logout callback above leaves the data for deletion
    // when it gets it.
    signOut: () => logout('auto--former_data_left'),
    settle: (accountId) => leftWork.giveBack(accountId),
  });
  registerGlobalShortcuts(host.shortcuts).catch((error: unknown) => {
    log.errorRemoteNoPii('The global shortcuts did not start', error);
  });
  startAtLogin(app).catch((error: unknown) =>
    log.errorRemoteNoPii('The application may not start at login', error),
  );
  // Needs pathOf, and so can't move above the registry.
  startProcessUsageLogging({
    diagnostics: host.diagnostics,
    store: new JsonFileStore(pathOf('installation')).namespace('process-usage'),
  });
  getp('pelloc-auto-updater')
    .startPeriodicCheckForUpdates()
    .catch((error: unknown) => log.errorRemoteNoPii('Nothing looks for updates', error));
  getp('pelloc-timing-bus')
    .recordSystemUptime()
    .catch((error: unknown) => log.warnLocal('The uptime was not recorded', error));
  // The empty catch above only kept an early rejection from counting as unhandled. Here the
  // failure of the window service does end the start.
  await windowService;
  tellOfDamagedData(records, wasCloudDamaged()).catch((error: unknown) =>
    log.errorRemoteNoPii('The settings could not be looked at', error),
  );
  startExtensionBridge();
  startBrowserDataJobs().catch((error: unknown) =>
    log.errorRemoteNoPii('The history of browsers is not read', error),
  );
  startChatIngestion({ readStoredRecords, folder: pathOf('partitions') });
  // Reached only when no awaited step has failed, so a start that broke off earlier is never
  // marked as successful.
  gpuCrashState.markSuccessfulStartup();
  log.infoRemoteNoPii('startup complete');
  // Wrapped in an object, because an async function that returned the bare promise would make its
  // caller wait until the page is drawn.
  return { firstPage };
}
