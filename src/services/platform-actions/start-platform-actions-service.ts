/*
 * Carries out what pages ask of the desktop: opening URLs, results and local paths, copying to the
 * clipboard, showing windows and asking about the microphone. URLs go out through `safeOpenURL`; a
 * result first gets its URL chosen and then takes the same way as `openURL`. Missing arguments are
 * logged and thrown, so that callers get a rejected promise.
 */
import type { Host } from '#host/host.ts';
import { getp, provide } from '#mesh/services.ts';
import { isAutomationMode } from '#runtime/automation-mode.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { shortBrowserName } from '#services/environment-context/browser-name.ts';
import { automationRecord } from './automation-record.ts';
import type { PlatformActionsService } from './contract.ts';
import { chooseUrlForDesktop, openNewDocument } from './office-applications.ts';
import { safeOpenURL } from './safe-open-url.ts';

const logger = tagged('platform-actions');

type ActionsHost = Pick<Host, 'app' | 'clipboard' | 'diagnostics' | 'shell'>;

/** What workers open by way of the main process. */
export function startPellocUtilsService(host: Pick<Host, 'shell'>) {
  const handler = { safeOpenURL: (url: string) => safeOpenURL(host.shell, url) };
  return provide('pelloc-utils', handler, { dependencies: [] });
}

/** Results have the same actions under a name of their own, so that they can be told apart later. */
export function startPlatformActionsService(
  host: ActionsHost,
  name: 'platform-actions' | 'result-actions' = 'platform-actions',
) {
  // Looked up once at the start, while `settings` and `pelloc-native` are looked up in the calls
  // that need them, the latter on macOS alone.
  const windows = getp('pelloc-window');
  const isMac = host.app.platform === 'darwin';
  const service: PlatformActionsService = {
    getActionMode: () => 'background',
    async openURL(url) {
      if (!url) return refuse('openURL', 'URL missing, not opening');
      await safeOpenURL(host.shell, url);
    },
    async openResult(result) {
      const isWanted = await getp('settings').get('openFilesInDesktopAppsV2');
      // Goes through `service.openURL`, so a result without a URL is refused there with the same
      // message.
      await service.openURL(isWanted ? await chooseUrlForDesktop(host, result) : result.url);
    },
    async openLocalPath(path) {
      // In automation mode the path is only noted in `automationRecord`, and the call resolves as
      // if it had been opened.
      if (isAutomationMode()) {
        logger.warnLocal('Not opened in automation mode:', path);
        automationRecord.attemptedLocalFiles.push(path);
        return;
      }
      await host.shell.openPath(path);
    },
    runLocalLaunchCommandForShortcut: (shortcutId) => openNewDocument(host, shortcutId),
    async copyToClipboard(text, html) {
      // An empty text is refused even if there is `html`, and the clipboard keeps what it had.
      if (!text) return refuse('copyToClipboard', 'Text missing, not copying');
      try {
        await host.clipboard.write(html ? { text, html } : { text });
      } catch (error) {
        logger.errorRemoteNoPii('[copyToClipboard] Trying again without formatting', error);
        // Not caught: if the plain text can't be written either, the caller gets this second
        // error.
        await host.clipboard.write({ text });
      }
    },
    openPersistentApp: (source) => windows.show('pelloc-persistent', source),
    showLauncher: (source) => windows.show('pelloc-launcher', source),
    getBrowserName: async () => shortBrowserName(await host.app.defaultBrowser()),
    async isWindowVisible(windowName) {
      if (!windowName) {
        logger.errorRemoteNoPii('[isWindowVisible] windowName not defined');
        throw new Error('windowName not defined');
      }
      return windows.isVisible(windowName);
    },
    // Only macOS asks: elsewhere a page's request for sound is enough.
    getMicrophonePermissionStatus: async () =>
      isMac ? getp('pelloc-native').getMicrophonePermissionStatus() : 'authorized',
    requestMicrophonePermission: async () =>
      isMac ? getp('pelloc-native').requestMicrophonePermission() : 'authorized',
  };
  // Services started under either name have handlers of their own but share `automationRecord`.
  return provide(name, service, { dependencies: [] });
}

function refuse(method: string, reason: string): never {
  logger.warnRemoteNoPii(`[${method}] ${reason}`);
  throw new Error(reason);
}
