/*
 * Names the settings that windows subscribe to, once as a list for running code and once as a
 * type. The settings store passes the list to the settings service and builds one atom for each
 * entry, so a key added here is followed without further changes there.
 */
import type { SettingKey } from '#services/settings/contract.ts';

/**
 * What each window follows. Settings that only the main process reads are left out: a component that
 * asks for one of them doesn't compile.
 */
export const settingsKeys = [
  'appDebug',
  'appShortcut',
  'persistentAppShortcut',
  'appToNearestWindow',
  'calculator',
  'collapsedCards',
  'collapsedStackSuggestions',
  'customizableModules',
  'disableAutoUpdate',
  'disableStackChatAutoOpen',
  'dismissedUpsellBanners',
  'enableDarkMode',
  'enableReducedMotion',
  'enableTips',
  'hideAppOnStartup',
  'isDevTools',
  'devToolsDocked',
  'localFiles',
  'meetingStatusBar',
  'openFilesInDesktopAppsV2',
  'stackByIdSortPreference',
  'stackItemByIdCollapseDescription',
  'stackItemByIdCollapseSummary',
  'stackPageFilterPreference',
  'stackPageSortPreference',
  'stackPageViewPreference',
  'startPageStackFilterPreference',
  'dismissedTooltips',
  'disableGlobalShortcut',
  'dismissedMobileAppDownloadBanner',
  'appShortcuts',
  'region',
  'suggestedStacksDismissed',
  'browserProfiles',
  'browserProfilesLastSyncMs',
  'wharlSlackIngestion',
  'wharlSlackSourcesLastSyncMs',
  'extensionOffersStackFromTabs',
  'extensionTellsOfSharedStacks',
] as const satisfies readonly SettingKey[];

/**
 * The union of the names above. It stays exact because `as const` keeps each literal, while
 * `satisfies` rejects a name that the settings contract doesn't know.
 */
export type PageSettingKey = (typeof settingsKeys)[number];
