import type { Observable } from 'rxjs';
import type { SettingKey, Settings } from './settings-record.ts';

export type {
  Appearance,
  AppShortcut,
  LocalFilesSettings,
  NumberFormat,
  SearchFolder,
  SettingKey,
  Settings,
  StackSortPreference,
  Switch,
} from './settings-record.ts';

/** The settings that hold a value by name for each of many things. */
export type RecordSettingKey = {
  [K in SettingKey]: Settings[K] extends Record<string, unknown> ? K : never;
}[SettingKey];

/** The user's settings. Runs in the main process; every process may follow them. */
export interface SettingsService {
  get<K extends SettingKey>(key: K): Promise<Settings[K]>;
  getAll(): Promise<Settings>;
  /**
   * In force at once, and stored before it resolves. When it can't be stored it holds until the
   * application ends; the user is told.
   */
  set<K extends SettingKey>(key: K, value: Settings[K]): Promise<void>;
  /** Changes one entry of a setting that holds many, and leaves those that others change meanwhile. */
  setEntry<K extends RecordSettingKey>(
    key: K,
    name: string,
    value: Settings[K][keyof Settings[K]],
  ): Promise<void>;
  /** All listed values now, and all of them again after a change of any. */
  listen<K extends SettingKey>(keys: readonly K[]): Observable<Pick<Settings, K>>;
  /** Every listed key first, then what changed, in batches. */
  listenForSettings<K extends SettingKey>(
    keys: readonly K[],
  ): Observable<Partial<Pick<Settings, K>>>;
  /** Back to the defaults. */
  clear(): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    settings: SettingsService;
  }
}
