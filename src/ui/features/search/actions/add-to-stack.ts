import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { addLinkToStackAtom, type StackLink } from '#ui/features/omnibox/entry.ts';

/** Asks the user for the stack that links shall go into. */
export type AskForStack = (request: {
  links: readonly StackLink[];
  /** Offered as the name of a new stack. */
  searchTerm: string;
  /** Called once, at the end: with the stack when something was added. */
  onEnd: (stack?: Stack) => void;
  /** Called before that when a new stack is made of the links. */
  onNewStack?: () => void;
}) => void;

/** Undefined where there are no stacks: then nothing of them is offered. */
export function useAskForStack(): AskForStack | undefined {
  const stacks = useAtomValue(addLinkToStackAtom);
  return useMemo(() => {
    if (!stacks) return undefined;
    return ({ links, ...request }) => {
      const [first] = links;
      if (!first) return;
      const { url, metadata_title: metadataTitle } = first;
      stacks.ask({ ...request, url, metadataTitle, items: links });
    };
  }, [stacks]);
}
