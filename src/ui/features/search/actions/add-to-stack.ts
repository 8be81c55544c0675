import { atom, useAtomValue } from 'jotai';
import type { Stack } from '#api/records/stack.ts';

/** A link as stacks keep it. */
export interface StackLink {
  url: string;
  metadata_title: string;
  branded_type?: string;
  id_3p?: string;
}

/** Asks the user for the stack that links shall go into. */
export type AskForStack = (request: {
  links: readonly StackLink[];
  /** Offered as the name of a new stack. */
  searchTerm: string;
  /** Once, at the end: with the stack when something was added. */
  onEnd: (stack?: Stack) => void;
}) => void;

/** Set by the feature that has stacks. Until then the page offers nothing of it. */
export const askForStackAtom = atom<{ ask: AskForStack } | undefined>(undefined);

export function useAskForStack(): AskForStack | undefined {
  return useAtomValue(askForStackAtom)?.ask;
}
