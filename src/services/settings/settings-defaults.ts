import { v5 as nameBasedId } from 'uuid';
import type { SearchFolder, Settings } from '#services/settings/contract.ts';

/** What the user hasn't set. Stored on the first start: a changed default reaches new users only. */
export const settingsDefaults: Readonly<Settings> = {
  enableDarkMode: 2,
  enableReducedMotion: 2,
  hideAppOnStartup: 0,
  hideAppOnStartupBecauseJustUpdated: 0,
  forceOpenAppOnNextStartup: 0,
  appToNearestWindow: 0,
  openFilesInDesktopApps: 0,
  openFilesInDesktopAppsV2: 1,
  enableTips: 1,
  appShortcut: '',
  persistentAppShortcut: '',
  isDevTools: 0,
  devToolsDocked: 1,
  appDebug: 0,
  disableAutoUpdate: '',
  region: '',
  devLocaleOverride: '',
  wharlSlackIngestion: {},
  wharlSlackSourcesLastSyncMs: {},
  suggestedStacksDismissed: [],
  stackPageSortPreference: { option: 3 },
  stackPageFilterPreference: 0,
  startPageStackFilterPreference: 0,
  stackPageViewPreference: 0,
  collapsedCards: {},
  collapsedStackSuggestions: {},
  stackByIdSortPreference: {},
  stackItemByIdCollapseDescription: {},
  stackItemByIdCollapseSummary: {},
  dismissedTooltips: {},
  dismissedMobileAppDownloadBanner: false,
  disableStackChatAutoOpen: false,
  dismissedUpsellBanners: {},
  localFiles: {
    enabled: false,
    systemDirectories: ['Desktop', 'Documents', 'Downloads'].map(homeFolder),
    customDirectories: [],
  },
  browserProfiles: {},
  browserProfilesLastSyncMs: {},
  browserProfilesExtents: {},
  meetingStatusBar: 0,
  disableGlobalShortcut: false,
  appShortcuts: { edited: false, shortcuts: [] },
  calculator: { numberFormat: 'locale_default' },
};

/**
 * Id of a folder that is searched: from the full path of one that the user adds, from the name of
 * one that is there from the start. Stored settings hold these ids.
 */
export function searchFolderId(nameOrPath: string): string {
  return nameBasedId(nameOrPath, '03379cf5-4675-40ec-b44c-9501f39493b1');
}

/** Folders of cloud storage, which are there while their clients are installed. */
export const cloudFolderIds = {
  havlund: searchFolderId('havlund'),
  googleDrive: searchFolderId('google-drive'),
};

function homeFolder(name: string): SearchFolder {
  const id = searchFolderId(name.toLowerCase());
  return { id, path: `~/${name}`, displayName: name, enabled: false };
}
