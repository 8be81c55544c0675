/**
 * Who has a stack, and what is done with a whole one from wherever it shows: sharing, copying its link,
 * pinning it. One of each for cards, rows and pages.
 */

export { usePublicSharingAllowed } from './access/public-sharing.ts';
export { StackAccessLine, toShownPerson } from './access/stack-access-line.tsx';
export { stacksArticleUrl } from './dialog/help-articles.ts';
export { SharingDisclaimerBanner } from './dialog/sharing-disclaimer-banner.tsx';
export { useBeforeAddToSharedStackStep } from './flow/pre-share-steps.tsx';
export { ShareStackButton, type ShareStackButtonProps } from './flow/share-stack-button.tsx';
export { type ShareStackFlow, useShareStackFlow } from './flow/use-share-stack-flow.tsx';
export { stackWebAddress, useCopyStackLink } from './link/use-copy-stack-link.ts';
export { StackOptions, type StackOptionsProps } from './options/stack-options.tsx';
export { StackPinButton, type StackPinButtonProps } from './pin/stack-pin-button.tsx';
export { useToggleStackPin } from './pin/use-toggle-pin.ts';

// On the page of a stack

export {
  StackFeedbackPanel,
  type StackFeedbackPanelProps,
} from './feedback/stack-feedback-panel.tsx';
export {
  StackCreatorFacepile,
  type StackCreatorFacepileProps,
} from './page/stack-creator-facepile.tsx';
export { StackPageActions, type StackPageActionsProps } from './page/stack-page-actions.tsx';

// Sections that follow a folder

export { FolderSyncMenu } from './folder-sync/folder-sync-menu.tsx';
export { UnsyncSectionConfirmationModal } from './folder-sync/unsync-section-confirmation-modal.tsx';
export {
  isSyncedSection,
  type UnsyncActionType,
  useSyncedSectionGuard,
} from './folder-sync/use-synced-section-guard.ts';

// What is known of the items of a stack

export {
  hydrateStackItem,
  type ItemMetadata,
  type ItemWithMetadata,
  useEnrichedStackItems,
  useItemMetadata,
} from './items/item-metadata.ts';
export {
  logStackItemMetadataResult,
  type PreviewLayout,
  reportStackItemPreviewLoad,
} from './items/item-metadata-metrics.ts';
export { isStackItemSummarizable, useStackItemSummary } from './items/item-summary.ts';
export { linkSourceOf } from './items/link-source.ts';
export { readByAssistant } from './items/read-by-assistant.ts';
export { RetryableImage, type RetryableImageProps } from './items/retryable-image.tsx';
export {
  StackItemHoverCard,
  type StackItemHoverCardProps,
} from './items/stack-item-hover-card.tsx';
export { useHydrateStackItemTitles } from './items/use-hydrate-stack-item-titles.ts';
export { useStackContentSuggestions } from './items/use-stack-content-suggestions.ts';

// Stacks that the cloud has made or shares

export { useIsNotNewToYouDocumentsStack } from './automatic/autostack-settings.ts';
export { useStackFeedOverrides } from './automatic/feed-overrides.ts';
export { SuggestedStackPrompt } from './suggested/suggested-stack-prompt.tsx';
export { NoSharePermissionsBanner } from './super-share/no-share-permissions.tsx';
export { SuperShareConfirmBanner } from './super-share/super-share-banner.tsx';
export { useAutoStackJobStatus } from './super-share/use-auto-stack-job-status.ts';
export { useSuperShareStatusSnackbar } from './super-share/use-super-share-status-snackbar.ts';

// Choosing people, also for other things than stacks

export { isSameShareMember, nameOfShareMember, withShareMembers } from './typeahead/invitees.ts';
export { SharingTypeahead, type SharingTypeaheadProps } from './typeahead/sharing-typeahead.tsx';
export { getSharingMembers } from './typeahead/use-suggestions.ts';
