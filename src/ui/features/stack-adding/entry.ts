/**
 * How things get into a stack: from its own page, from wherever a link is found, and from a prompt.
 */

export {
  type Addition,
  type AdditionOutcome,
  addToStack,
} from './add/add-to-stack.ts';
export { toWebLink } from './links/web-link.ts';
export { type AddDialogOptions, useAddContentDialog } from './page/use-add-dialogs.tsx';
