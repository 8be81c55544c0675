/**
 * The user's collections of links: what every page needs of them.
 */

// Icons of links

export { getLinkFaviconUrl } from './links/favicon-url.ts';
export { LinkFavicon, type LinkFaviconProps, useLinkFaviconUrl } from './links/link-favicon.tsx';

// All stacks of the user, and their items

export {
  type StackItemsMap,
  stackItemsMapAtom,
  stacksAtom,
} from './lists/stack-lists.ts';
export { useStackLastViewedData } from './lists/view-times.ts';

// One stack

export { type ShownChange, stackDetails } from './detail/stack-details.ts';
export { type PreviewStackOptions, usePreviewStack } from './detail/use-preview-stack.ts';
export { useStackDetail } from './detail/use-stack-detail.ts';
export {
  CurrentStackShareIdContext,
  useCurrentStack,
  useCurrentStackItems,
  useCurrentStackShareId,
  useSeedStackIntoCache,
  useSyncStackIntoCache,
} from './page/current-stack.ts';
export { useStackRoutes, useStacksListReturnPath } from './page/stack-routes.ts';

// Changes of a stack and its items: shown at once, taken back when the cloud refuses

export { deleteStackItems, editStackItems } from './edits/edit-items.ts';
export { editStack, refreshStackByShareId, takeStackEverywhere } from './edits/edit-stack.ts';
export {
  type EditedStack,
  fieldUpdate,
  useApplyStackUpdates,
} from './edits/use-apply-stack-updates.ts';
export { useStackCreationMutationState } from './edits/use-stack-creation.ts';
export { useStackEventReporter } from './events/use-stack-event-reporter.ts';
export { useStacksListV2Enabled, useStacksV2Apis } from './use-stack-switches.ts';
