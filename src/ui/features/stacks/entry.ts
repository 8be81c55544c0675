/**
 * The user's collections of links: what every page needs of them. A stack on screen is one record for
 * the whole window, by its share id: `usePreviewStack` loads and follows it, `useStackDetail` reads any
 * part of it. Edits show there at once and take back nothing but themselves when the cloud refuses.
 */

// Icons of links

export { getLinkFaviconUrl } from '#stack-model/link-icon.ts';
export { LinkFavicon, type LinkFaviconProps, useLinkFaviconUrl } from './links/link-favicon.tsx';

// All stacks of the user, and their items

export {
  listedMembersKey,
  pinnedStacksKey,
  refreshStackLists,
  type StackListPage,
  stackListKey,
} from './lists/list-pages.ts';
export { refreshPublishedStacks, usePublishedStacks } from './lists/published-stacks.ts';
export { type StackItemsMap, stackItemsMapAtom, stacksAtom } from './lists/stack-lists.ts';
export {
  forgetStackOfSource,
  recallStackOfSource,
  rememberStackOfSource,
} from './lists/stack-of-source.ts';
export { useItemCount } from './lists/use-item-count.ts';
export { useLocalStackWithItems } from './lists/use-local-stack-with-items.ts';
export { useStackLastViewedData } from './lists/view-times.ts';
export { useVisibleBrowserSuggestedStacks } from './suggested/use-browser-suggested-stacks.ts';

// One stack

export { type ShownChange, stackDetails } from './detail/stack-details.ts';
export {
  type PreviewedStack,
  type PreviewStackOptions,
  previewMetricsTags,
  usePreviewStack,
} from './detail/use-preview-stack.ts';
export { useStackDetail } from './detail/use-stack-detail.ts';
export {
  CurrentStackShareIdContext,
  useCurrentStack,
  useCurrentStackItems,
  useCurrentStackShareId,
  useSeedStackFromDevice,
} from './page/current-stack.ts';
export { isStacksPath, useStackRoutes, useStacksListReturnPath } from './page/stack-routes.ts';

// Changes of a stack and its items

export { deleteStackItems, editStackItems } from './edits/edit-items.ts';
export {
  confirmWhenSettled,
  editStack,
  refreshStackByShareId,
  takeStackEverywhere,
} from './edits/edit-stack.ts';
export { showFailedAction } from './edits/failed-action.ts';
export { isLostForGood, keepForCopying } from './edits/keep-for-copying.ts';
export {
  type EditedStack,
  fieldUpdate,
  useApplyStackUpdates,
} from './edits/use-apply-stack-updates.ts';
export { useStackCreationMutationState } from './edits/use-stack-creation.ts';
export { useStacksListV2Enabled, useStacksV2Apis } from './use-stack-switches.ts';

// What is done with a whole stack

export { deleteStackV2, useDeleteStackConfirmation } from './actions/delete-stack.ts';
export {
  StackMenuWithModals,
  type StackMenuWithModalsProps,
} from './actions/stack-menu-with-modals.tsx';
export { StackQuestions } from './actions/stack-questions.tsx';
export { toggleStackPin } from './actions/toggle-stack-pin.ts';
export { useCloneStack } from './actions/use-clone-stack.ts';
export { useLeaveStack } from './actions/use-leave-stack.ts';
export { useToggleStackArchive } from './edits/use-toggle-stack-archive.ts';
export { useToggleStackSubscription } from './edits/use-toggle-stack-subscription.tsx';

// Looks, and who has a stack

export { ArchivedBadge } from './appearance/archived-badge.tsx';
export { stackColorTheme } from './appearance/stack-color-theme.ts';
export {
  StackIcon,
  StackIconFor,
  type StackIconProps,
} from './appearance/stack-icon.tsx';
export { StackTile, type StackTileProps } from './appearance/stack-tile.tsx';
export {
  fetchPeopleSuggestions,
  type SharingInvitee,
  searchSharingTargets,
} from './members/sharing-invitees.ts';
export { listStackMembersV2, useStackMembers } from './members/stack-members.ts';
export { useShareModalMembers } from './members/use-share-modal-members.ts';
export * from './sharing/sharing-vocabulary.ts';

// How far the user has got to know them

export {
  StacksIntroduction,
  type StacksIntroductionProps,
} from './introduction/stacks-introduction.tsx';
export { noteStacksStep, readStacksOnboarding } from './introduction/stacks-onboarding.ts';

// Events

export * from './events/stack-events.ts';
export { useStackEventReporter } from './events/use-stack-event-reporter.ts';

// The parts of a stack's page

export { useWindowTitle } from '#ui/shell/state/use-window-title.ts';
export { StackColorPicker } from './appearance/stack-color-picker.tsx';
export {
  CustomStackColorSwatches,
  StackColorPalette,
} from './appearance/stack-color-swatches.tsx';
export { clearedEmoji, stackIconGlyphs } from './appearance/stack-icon.tsx';
export { completeStackItems } from './detail/complete-items.ts';
export { isRetryableStackError } from './detail/load-stack.ts';
export { usePublicStackPreview, usePublicStackV2 } from './detail/public-stack.ts';
export { StackItemCacheCompletion } from './detail/stack-item-cache-completion.tsx';
export {
  useRemoveStackBanner,
  useUpdateStackColorIndex,
  useUpdateStackCustomColor,
  useUpdateStackEmoji,
} from './edits/use-update-stack-look.ts';
export {
  longestStackDescription,
  longestStackName,
  useUpdateStackDescription,
  useUpdateStackName,
} from './edits/use-update-stack-text.ts';
export { useUploadStackBanner, useUploadStackLogo } from './edits/use-upload-stack-image.ts';
export {
  useSeedStackIntoCache,
  useSyncStackIntoCache,
  useVisitStackV2,
} from './page/current-stack.ts';
export * from './page/page-state.ts';
export { useStableStackItems } from './page/stable-stack.ts';
export { useAddConversationToStackChats } from './page/stack-chats.ts';
export { useScrollReturn } from './page/use-scroll-return.ts';
export { tellHost, useTellHost } from './page/use-tell-host.ts';
export { persistSortKeyRepairs } from './sections/sort-key-repairs.ts';
export { stopSectionFolderSync } from './sections/stop-section-folder-sync.ts';
export { updateStackSections } from './sections/update-stack-sections.ts';
export { useBackfillStackSortKeys } from './sections/use-backfill-stack-sort-keys.ts';
export { useLegacyCreateSection } from './sections/use-legacy-create-section.ts';
export { useLegacySectionMutations } from './sections/use-legacy-section-mutations.ts';
export { useSectionState, useStackSections } from './sections/use-stack-sections.ts';
export { useAutoPromoteSuggestedStack } from './suggested/use-auto-promote-suggested-stack.ts';
export { useSectionSortKeysEnabled } from './use-stack-switches.ts';
