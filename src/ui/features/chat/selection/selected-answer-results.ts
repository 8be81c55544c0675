/*
 * Keeps for each conversation a map from uuid to picked result. The set of picked ids is derived
 * from it, so the two can't disagree. Both hooks take the selection from the same keeper, so what
 * is toggled through one shows in the other.
 */
import { atom, getDefaultStore, useAtomValue } from 'jotai';
import type { AnswerSelection } from '#ui/features/answers/entry.ts';
import { addLinkToStackAtom } from '#ui/features/omnibox/entry.ts';
import type { ShownResult } from '#ui/features/results/entry.ts';
import {
  isInUse,
  type KeptState,
  keptByConversation,
  keptState,
} from '#ui/thread/kept-by-conversation.ts';
import { chatAttachments } from '../assistant/chat-parts.ts';

interface SelectedAnswerResults extends AnswerSelection {
  resultsAtom: KeptState<ReadonlyMap<string, ShownResult>>;
  clear: () => void;
}

/**
 * Shared, so that an emptied selection is the very value it began with.
 */
const none: ReadonlyMap<string, ShownResult> = new Map();

/** What the user has picked from the results in a chat's answers. */
const selectionOf = keptByConversation(createSelection, ({ resultsAtom }) => isInUse(resultsAtom));

/** Undefined where nothing could be done with them. */
export function useAnswerSelection(conversationId: string): AnswerSelection | undefined {
  const hasStacks = useAtomValue(addLinkToStackAtom) !== undefined;
  return chatAttachments || hasStacks ? selectionOf(conversationId) : undefined;
}

/** In the order in which they were picked. */
export function useSelectedAnswerResults(conversationId: string) {
  const { resultsAtom, toggle, clear } = selectionOf(conversationId);
  return { selected: [...useAtomValue(resultsAtom).values()], toggle, clear };
}

function createSelection(): SelectedAnswerResults {
  const store = getDefaultStore();
  const resultsAtom = keptState(none);
  return {
    resultsAtom,
    selectedUuidsAtom: atom((get): ReadonlySet<string> => new Set(get(resultsAtom).keys())),
    toggle(result: ShownResult) {
      // Works on a copy, since a map changed in place would be no new value for the store.
      // Deleting tells whether the result was there; if not, it is added at the end: picking A, B,
      // A and A again leaves B, A.
      const results = new Map(store.get(resultsAtom));
      if (!results.delete(result.uuid)) results.set(result.uuid, result);
      store.set(resultsAtom, results.size > 0 ? results : none);
    },
    clear: () => store.set(resultsAtom, none),
  };
}
