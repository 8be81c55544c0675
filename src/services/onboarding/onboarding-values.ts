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

type OnboardingMark =
  | 'dismissedAddAppsUpsellInChat'
  | 'dismissedAddAppsUpsellInChatSourceModal'
  | 'dismissedCalendarEmptyState'
  | 'dismissedConnectApps'
  | 'dismissedCreateStack'
  | 'dismissedGetToKnow'
  | 'dismissedGettingStartedChecklist'
  | 'dismissedInitialSyncPage'
  | 'dismissedQuerySuggestionBanner'
  | 'dismissedSettingsBanner'
  | 'dismissedSetupModuleAddApps'
  | 'dismissedSetupModuleCustomize'
  | 'dismissedSetupModuleGetStarted'
  | 'dismissedSetupModulePlatforms'
  | 'dismissedSlackConnectorSearchBanner'
  | 'dismissedStackDetailsTour'
  | 'dismissedStacksBanner'
  | 'dismissedSummarizeTooltip'
  | 'dismissedExtensionEnablePopover'
  | 'isExplicitAnswersFTUSeen'
  | 'seenGettingStartedChecklist'
  | 'seenUIMigrationModal'
  | 'seenUIMigrationV2Modal'
  | 'seenUIV3Modal'
  | 'dismissedColdStartNotification'
  | 'dismissedDesktopHandoffBanner'
  | 'seenOmniboxAskQueryTooltip'
  | 'dismissedAppsSyncingTooltip'
  | 'dismissedExtensionUpsellInChat'
  | 'dismissedFarrowUserSuggestions'
  | 'hasSeenCorvaneHomepageAnimation'
  | 'hasPerformedFirstSearch'
  | 'seenDay0OmniboxDemoSuggestions'
  | 'dismissedPeekResultActions'
  | 'dismissedWebSearchDiscoveryTooltip'
  | 'chatForwardOnboardingTooltipsPassiveShown'
  | 'chatForwardOnboardingTooltipsActiveShown'
  | 'seenNuxIntroModal'
  | 'dismissedChatWebSearchDisclaimer'
  | 'dismissedLimitedIngestionBanner'
  | 'smartChipsTourCompleted';
