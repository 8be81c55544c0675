/** 0 off, 1 on. */
export type Switch = 0 | 1;

/** 0 off, 1 on, 2 as the desktop has it. */
export type Appearance = 0 | 1 | 2;

export interface SearchFolder {
  /** Name-based: a folder that is added twice has the same id. */
  id: string;
  path: string;
  displayName: string;
  enabled: boolean;
}

export interface LocalFilesSettings {
  enabled: boolean;
  systemDirectories: SearchFolder[];
  customDirectories: SearchFolder[];
}

export interface StackSortPreference {
  option: number;
  direction?: number;
}

/**
 * Tells later whether pages were deleted from a history, without a list of them. Pages are numbered in the
 * order of their first visits.
 */
export interface HistoryExtent {
  /** When all of it was read, in milliseconds since the epoch. */
  readAt: number;
  /** The last page that the browser may soon forget by itself, because its last visit is long ago. */
  lastOld: number;
  last: number;
  /** Checksums of the pages up to `lastOld`, and of those after them. */
  old: number;
  recent: number;
  /** How many up to `lastOld` are still visited: only the user deletes those. Missing in earlier versions. */
  stillVisited?: number;
}

export type NumberFormat = 'locale_default' | 'comma_period' | 'period_comma' | 'space_comma';

/** An application shortcut that the launcher offers for a keyword. */
export interface AppShortcut {
  id: string;
  [field: string]: unknown;
}

/** Everything that the user can set on this machine. Defaults: `#services/settings/settings-defaults.ts`. */
export interface Settings {
  enableDarkMode: Appearance;
  enableReducedMotion: Appearance;
  hideAppOnStartup: Switch;
  hideAppOnStartupBecauseJustUpdated: Switch;
  forceOpenAppOnNextStartup: Switch;
  appToNearestWindow: Switch;
  openFilesInDesktopApps: Switch;
  openFilesInDesktopAppsV2: Switch;
  enableTips: Switch;
  /** Key combination that opens the launcher; empty means the default one. */
  appShortcut: string;
  /** Key combination that opens the main window; empty means the default one. */
  persistentAppShortcut: string;
  isDevTools: Switch;
  devToolsDocked: Switch;
  appDebug: Switch;
  disableAutoUpdate: string;
  /** Region whose servers answer; empty means the usual ones. */
  region: string;
  devLocaleOverride: string;
  wharlSlackIngestion: Record<string, unknown>;
  wharlSlackSourcesLastSyncMs: Record<string, number>;
  suggestedStacksDismissed: string[];
  stackPageSortPreference: StackSortPreference;
  stackPageFilterPreference: number;
  startPageStackFilterPreference: number;
  stackPageViewPreference: number;
  collapsedCards: Record<string, boolean>;
  collapsedStackSuggestions: Record<string, boolean>;
  stackByIdSortPreference: Record<string, unknown>;
  stackItemByIdCollapseDescription: Record<string, boolean>;
  stackItemByIdCollapseSummary: Record<string, boolean>;
  dismissedTooltips: Record<string, boolean>;
  dismissedMobileAppDownloadBanner: boolean;
  disableStackChatAutoOpen: boolean;
  dismissedUpsellBanners: Record<string, unknown>;
  localFiles: LocalFilesSettings;
  browserProfiles: Record<string, unknown>;
  browserProfilesLastSyncMs: Record<string, number>;
  /** What each profile's history had when it was last read, by the same keys. */
  browserProfilesExtents: Record<string, HistoryExtent>;
  meetingStatusBar: Switch;
  disableGlobalShortcut: boolean;
  appShortcuts: { edited: boolean; shortcuts: AppShortcut[] };
  calculator: { numberFormat: NumberFormat };
  /** The modules of the start page, as the user has arranged them. */
  customizableModules?: unknown;
  /** Whether the browser extension offers to make a stack of tabs; on unless turned off. */
  extensionOffersStackFromTabs?: boolean;
  extensionTellsOfSharedStacks?: boolean;
}

export type SettingKey = keyof Settings;
