/*
 * Defines which onboarding facts are kept on the machine and what they are before anything has
 * happened. The list of marks is the single source for the boolean keys: their type is derived
 * from it, the interface takes its boolean fields from that type, and the defaults are generated
 * from the same list. A new mark therefore needs one new entry, while any other required value
 * needs a field and a default of its own. The onboarding service writes these defaults back when
 * another account takes over the machine.
 */
import type { StacksOnboardingState } from './contract.ts';

/** What the user has seen, done or dismissed on this machine. */
export interface OnboardingValues extends Record<OnboardingMark, boolean> {
  dismissedStartPageCalendarEmptyState: { latestDismissedMs: number; dismissedCount: number };
  /** Number of the latest one that was completed. */
  latestDismissedWelcomeModal: number;
  launchKeyboardShortcutUseCount: number;
  stackDetailTourStepIndex: number;
  smartChipsTourStep: number;
  seenMultimediaLearningPopup: number;
  seenSearchResultsTooltipCount: number;
  seenOmniboxDemoSuggestions: string[];
  usedDemoSuggestionTitles: string[];
  /**
   * Optional and without a default on purpose of its reader: while it is absent,
   * getStacksOnboardingState goes on to ask the cloud.
   */
  stacksOnboardingState?: Partial<StacksOnboardingState>;
  /** Account that all this belongs to. */
  userHvkId?: string;

  // Milliseconds since the epoch, 0 for never.
  firstLoginTimeDesktop: number;
  firstLoginTimeEmbeddedDesktop: number;
  firstLoginTimeWeb: number;
  firstLoginTimeEmbeddedWeb: number;
  firstLoginTimeExtension: number;
  onboardingChecklistNuxV2FirstShownMs: number;
}

/** What the user has seen, dismissed or done: false until then. */
export const onboardingMarks = [
  'dismissedAddAppsUpsellInChat',
  'dismissedAddAppsUpsellInChatSourceModal',
  'dismissedCalendarEmptyState',
  'dismissedConnectApps',
  'dismissedCreateStack',
  'dismissedGetToKnow',
  'dismissedGettingStartedChecklist',
  'dismissedInitialSyncPage',
  'dismissedQuerySuggestionBanner',
  'dismissedSettingsBanner',
  'dismissedSetupModuleAddApps',
  'dismissedSetupModuleCustomize',
  'dismissedSetupModuleGetStarted',
  'dismissedSetupModulePlatforms',
  'dismissedSlackConnectorSearchBanner',
  'dismissedStackDetailsTour',
  'dismissedStacksBanner',
  'dismissedSummarizeTooltip',
  'dismissedExtensionEnablePopover',
  'isExplicitAnswersFTUSeen',
  'seenGettingStartedChecklist',
  'seenUIMigrationModal',
  'seenUIMigrationV2Modal',
  'seenUIV3Modal',
  'dismissedColdStartNotification',
  'dismissedDesktopHandoffBanner',
  'seenOmniboxAskQueryTooltip',
  'dismissedAppsSyncingTooltip',
  'dismissedExtensionUpsellInChat',
  'dismissedFarrowUserSuggestions',
  'hasSeenCorvaneHomepageAnimation',
  'hasPerformedFirstSearch',
  'seenDay0OmniboxDemoSuggestions',
  'dismissedPeekResultActions',
  'dismissedWebSearchDiscoveryTooltip',
  'chatForwardOnboardingTooltipsPassiveShown',
  'chatForwardOnboardingTooltipsActiveShown',
  'seenNuxIntroModal',
  'dismissedChatWebSearchDisclaimer',
  'dismissedLimitedIngestionBanner',
  'smartChipsTourCompleted',
] as const;

/**
 * Depends on the `as const` above: without it this would be plain `string`, and the interface
 * would accept any key as a boolean mark.
 */
type OnboardingMark = (typeof onboardingMarks)[number];

/**
 * Object.fromEntries loses the exact keys, hence the cast, which holds because each mark is mapped
 * to false. A spread of this object is shallow, so copies share the two arrays and the nested
 * object: replace those, don't change them in place. Zero also stands for "not known here": with
 * latestDismissedWelcomeModal at 0, getLatestWelcomeModalComplete asks the cloud.
 */
export const onboardingDefaults: OnboardingValues = {
  ...(Object.fromEntries(onboardingMarks.map((mark) => [mark, false])) as Record<
    OnboardingMark,
    boolean
  >),
  dismissedStartPageCalendarEmptyState: { latestDismissedMs: 0, dismissedCount: 0 },
  firstLoginTimeDesktop: 0,
  firstLoginTimeEmbeddedDesktop: 0,
  firstLoginTimeWeb: 0,
  firstLoginTimeEmbeddedWeb: 0,
  firstLoginTimeExtension: 0,
  latestDismissedWelcomeModal: 0,
  launchKeyboardShortcutUseCount: 0,
  stackDetailTourStepIndex: 0,
  seenMultimediaLearningPopup: 0,
  onboardingChecklistNuxV2FirstShownMs: 0,
  smartChipsTourStep: 0,
  seenSearchResultsTooltipCount: 0,
  seenOmniboxDemoSuggestions: [],
  usedDemoSuggestionTitles: [],
};
