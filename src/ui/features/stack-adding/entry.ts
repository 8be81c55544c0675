/**
 * How things get into a stack: from its own page, from wherever a link is found, and from a prompt.
 */

export {
  type Addition,
  type AdditionOutcome,
  addToStack,
} from './add/add-to-stack.ts';
export { createFilledStack } from './add/create-filled-stack.ts';
export { noteAddedItems } from './add/note-added-items.ts';
export { planPlaces } from './add/plan-places.ts';
export { type UploadOutcome, uploadFiles } from './files/upload-files.ts';
export { toWebLink } from './links/web-link.ts';
export {
  type AddDialogs,
  useAddDialogs,
  useAddStackItemModal,
} from './page/use-add-dialogs.tsx';
export {
  useStackPageFileDrop,
  useStackPagePaste,
} from './page/use-page-files.ts';

export {
  type AnswerSource,
  SourceActions,
  type SourceActionsProps,
} from './sources/source-actions.tsx';

// Lists of links that stacks are made from

export {
  type LinksOfStack,
  openExistingStackWithItems,
} from './existing/open-existing-stack-with-items.ts';
export {
  StackItemsOverlay,
  type StackItemsOverlayProps,
} from './existing/stack-items-overlay.tsx';

// New stacks with something in them

export type { NewStackState } from './create/new-stack-state.ts';
export { useCreateFromNavigation } from './create/use-create-from-navigation.ts';
export { type StackToCreate, useCreateStackFlow } from './create/use-create-stack-flow.ts';
export { StackPromptField } from './prompt/stack-prompt-field.tsx';
export { stackPromptAtom } from './prompt/unsent-prompt.ts';
