import { atom } from 'jotai';
import type { Stack } from '#api/records/stack.ts';

/** A link as stacks keep it. */
export interface StackLink {
  url: string;
  metadata_title: string;
  branded_type?: string;
  id_3p?: string;
}

/** Asks the user for the stacks that a link shall go into. */
export type AddLinkToStack = (link: {
  metadataTitle: string;
  url: string;
  /** Several links in place of the one, which is their first. */
  items?: readonly StackLink[];
  /** What was typed when the link was found. */
  searchTerm: string;
  /** Called once, at the end: with the stack when the link was added. */
  onEnd: (stack?: Stack) => void;
  /** Called before that when a new stack is made of the links. */
  onNewStack?: () => void;
}) => void;

/** Set by the feature that has stacks. Until then the omnibox offers nothing of it. */
export const addLinkToStackAtom = atom<{ ask: AddLinkToStack } | undefined>(undefined);
