import { createContext, useContext } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { requireValue } from '#runtime/present-values.ts';
import type { EditedStack } from '#ui/features/stacks/entry.ts';

/** What every part of a stack's page needs to know. */
export interface StackPageFacts {
  /** Undefined while a new stack has no name yet. */
  stack: Stack | undefined;
  /** Empty while a new stack has no name yet. */
  shareId: string;
  /** How edits name the stack, which the first one may make. */
  edited: EditedStack;
  /** Whether the user may change the stack and what is in it. */
  mayEdit: boolean;
  /** The page is shown to a visitor without an account. */
  isPublicPreview: boolean;
  /** The element in which the page scrolls. */
  scroller: HTMLElement | null;
}

export const StackPageContext = createContext<StackPageFacts | undefined>(undefined);

export function useStackPage(): StackPageFacts {
  return requireValue(useContext(StackPageContext), 'stackPage');
}
