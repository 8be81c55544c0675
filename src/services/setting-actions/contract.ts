import type { LogoutReason } from '#services/logout/contract.ts';

export type ExitKind = 'quit' | 'logout' | 'quit_and_reset' | 'restart';

/** What the settings page and the account menu ask of the application. */
export interface SettingActionsService {
  getConnectorsUrl(): Promise<string>;
  getVeskConnectorsUrl(): Promise<string>;
  manualCheckForUpdates(): Promise<void>;
  exit(kind: ExitKind, reason: LogoutReason): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'setting-actions': SettingActionsService;
  }
}
