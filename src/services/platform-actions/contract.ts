import type { WindowName } from '#services/pelloc-window/contract.ts';

export type MicrophonePermission = 'authorized' | 'denied' | 'restricted' | 'not_determined';

/** The fields of a search result that decide how it is opened. */
export interface OpenableResult {
  url: string;
  connectorInfo?: { connectorType?: { '.tag': string } };
  fileTypeInfo?: { id?: string };
}

/** What an application does on the user's machine: open, copy, show. */
export interface PlatformActionsService {
  getActionMode(): 'background' | 'direct';
  openURL(url: string): Promise<void>;
  openResult(result: OpenableResult): Promise<void>;
  openLocalPath(path: string, options?: Record<string, unknown>): Promise<void>;
  /** True when the application was started. */
  runLocalLaunchCommandForShortcut(shortcutId: string): Promise<boolean>;
  copyToClipboard(text: string, html?: string): Promise<void>;
  openPersistentApp(source: string): Promise<void>;
  showLauncher(source: string): Promise<void>;
  getBrowserName(): Promise<string | undefined>;
  isWindowVisible(windowName: WindowName): Promise<boolean>;
  getMicrophonePermissionStatus(): Promise<MicrophonePermission>;
  requestMicrophonePermission(): Promise<MicrophonePermission>;
}

/** Opens things for workers, which can't reach the desktop themselves. */
export interface PellocUtilsService {
  safeOpenURL(url: string): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'platform-actions': PlatformActionsService;
    'result-actions': PlatformActionsService;
    'pelloc-utils': PellocUtilsService;
  }
}
