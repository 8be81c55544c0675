import { useCallback, useState } from 'react';
import { keyOfResult, type OmniboxResult } from '../rows/omnibox-result.ts';
import type { Typeahead } from '../search/use-typeahead.ts';
import { isSelectionFree, type OmniboxSurface } from '../surface.ts';
import { preselectRow } from './preselect-row.ts';

export type Selection = ReturnType<typeof useMergedResultIndex>;

/** Holds for one text and one mode. */
interface Choice {
  text: string;
  mode: string;
  /** Undefined when the user has left all rows. */
  key: string | undefined;
}

/**
 * Which row Enter opens. Once there is an answer to what is typed, the row stays chosen, wherever
 * later answers put it.
 */
export function useMergedResultIndex(
  results: readonly OmniboxResult[],
  { text, mode, isAnswered, isOpen }: Pick<Typeahead, 'text' | 'mode' | 'isAnswered' | 'isOpen'>,
  surface: OmniboxSurface,
  hasChatIntent: boolean,
) {
  const [choice, setChoice] = useState<Choice>();
  const [first, setFirst] = useState<Choice>();
  const isCurrent = (it: Choice | undefined) => it?.text === text && it.mode === mode;
  const indexOf = (key: string | undefined) =>
    key === undefined ? -1 : results.findIndex((result) => keyOfResult(result) === key);

  const preselected = preselectRow(results, { text, mode, surface, hasChatIntent });
  const preselectedKey = results[preselected] && keyOfResult(results[preselected]);
  if (isAnswered && preselectedKey && !isCurrent(first))
    setFirst({ text, mode, key: preselectedKey });

  // Whoever types the same again later begins anew.
  if (choice && !isCurrent(choice)) setChoice(undefined);
  const chosen = isCurrent(choice) ? choice : undefined;
  const isFree = isSelectionFree(surface);
  const stays = isCurrent(first) && !surface.hasKeystrokeIntent ? indexOf(first?.key) : -1;
  const fallback = stays >= 0 ? stays : preselected;
  const chosenIndex = indexOf(chosen?.key);
  const isNothingChosen = isFree && chosen !== undefined && chosen.key === undefined;
  const selectedIndex = !isOpen || isNothingChosen ? -1 : chosenIndex >= 0 ? chosenIndex : fallback;

  const choose = useCallback(
    (index: number) => {
      const result = results[index];
      setChoice({ text, mode, key: result && keyOfResult(result) });
    },
    [results, text, mode],
  );
  /** To the next row or the one before; from the last one to the first, by way of none where that can be. */
  const move = useCallback(
    (step: 1 | -1) => {
      const places = results.length + (isFree ? 1 : 0);
      if (places === 0) return;
      const offset = isFree ? 1 : 0;
      const from = selectedIndex < 0 && !isFree ? (step > 0 ? -1 : 0) : selectedIndex + offset;
      choose(((from + step + places) % places) - offset);
    },
    [results.length, isFree, selectedIndex, choose],
  );
  const reset = useCallback(() => {
    setChoice(undefined);
    setFirst(undefined);
  }, []);
  return {
    selectedIndex,
    /** Set by the user, not by us. */
    chosenKey: chosen?.key,
    choose,
    move,
    reset,
  };
}
