import { useCallback, useEffect, useState } from 'react';
import { isQueryRow } from '#typeahead/ranking/row-identity.ts';
import { keyOfResult, type OmniboxResult } from '../rows/omnibox-result.ts';
import type { Typeahead } from '../search/use-typeahead.ts';
import { isSelectionFree, type OmniboxSurface } from '../surface.ts';
import { preselectRow } from './preselect-row.ts';

export type Selection = ReturnType<typeof useMergedResultIndex>;

/** Holds for one text and one mode. */
interface Choice {
  text: string;
  mode: string;
  /** The chosen row; undefined when the user has left all rows. */
  key: string | undefined;
  /**
   * From the row that is chosen by itself, while there is no answer yet and nobody could read the rows. Whoever
   * types fast goes to a row before it is there, and means that of the answer.
   */
  steps?: number;
}

/** Milliseconds after which rows have been read: whoever presses a key then means what is to be seen. */
const readingTimeMs = 300;

type Results = readonly OmniboxResult[];
type Searched = Pick<Typeahead, 'text' | 'mode' | 'isAnswered' | 'isOpen' | 'visit'>;

/**
 * Which row Enter opens. Once there is an answer to what is typed, or the rows could be read, the row stays chosen, wherever
 * later answers put it, until the user leaves and comes back: then the list begins at its top.
 */
export function useMergedResultIndex(
  results: Results,
  { text, mode, isAnswered, isOpen, visit }: Searched,
  surface: OmniboxSurface,
  hasChatIntent: boolean,
) {
  const [choice, setChoice] = useState<Choice>();
  const [latestFirst, setFirst] = useState<Choice & { visit: number }>();
  const first = latestFirst?.visit === visit ? latestFirst : undefined;
  const isCurrent = (it: Pick<Choice, 'text' | 'mode'> | undefined) =>
    it?.text === text && it.mode === mode;
  const indexOf = (key: string | undefined) => indexOfKey(results, key);

  const [latestRead, setRead] = useState<Pick<Choice, 'text' | 'mode'>>();
  if (latestRead && !isCurrent(latestRead)) setRead(undefined);
  const isRead = isAnswered || isCurrent(latestRead);
  const shownKeys = results.map(keyOfResult).join('\n');
  useEffect(() => {
    if (isAnswered || !shownKeys) return;
    const timer = setTimeout(() => setRead({ text, mode }), readingTimeMs);
    return () => clearTimeout(timer);
  }, [isAnswered, shownKeys, text, mode]);

  const preselected = preselectRow(results, { text, mode, surface, hasChatIntent });
  const preselectedKey = results[preselected] && keyOfResult(results[preselected]);
  const isFound = (result: OmniboxResult | undefined) =>
    result !== undefined && !isQueryRow(result.scoredResult);
  // What is typed may still turn out to be a calculation or a command.
  const isFirstKnown = isAnswered || (isRead && isFound(results[preselected]));
  if (isFirstKnown && preselectedKey && !isCurrent(first))
    setFirst({ text, mode, visit, key: preselectedKey });

  // Whoever types the same again later begins anew.
  if (choice && !isCurrent(choice)) setChoice(undefined);
  const chosen = isCurrent(choice) ? choice : undefined;
  const isFree = isSelectionFree(surface);
  const stays = isCurrent(first) && !surface.hasKeystrokeIntent ? indexOf(first?.key) : -1;
  const fallback = stays >= 0 ? stays : preselected;
  const chosenIndex = placeOf(chosen, results, fallback, isFree);
  const isNothingChosen = isFree && chosen !== undefined && chosenIndex < 0;
  const selectedIndex = !isOpen || isNothingChosen ? -1 : chosenIndex >= 0 ? chosenIndex : fallback;
  const selected = results[selectedIndex];
  const selectedKey = selected && keyOfResult(selected);
  if (isRead && chosen?.steps !== undefined) setChoice({ text, mode, key: selectedKey });

  /** To the next row or the one before; from the last one to the first, by way of none where that can be. */
  const move = useCallback(
    (step: 1 | -1) =>
      setChoice((before) => {
        const isSame = before?.text === text && before.mode === mode;
        if (!isRead && (!isSame || before.steps !== undefined)) {
          const steps = (isSame && before.steps) || 0;
          return { text, mode, key: undefined, steps: steps + step };
        }
        const result = results[placeAfter(selectedIndex, step, results.length, isFree)];
        return { text, mode, key: result && keyOfResult(result) };
      }),
    [results, text, mode, isRead, isFree, selectedIndex],
  );
  const reset = useCallback(() => {
    setChoice(undefined);
    setFirst(undefined);
  }, []);
  return {
    selectedIndex,
    /** Enter opens the selected row, whatever the answer will be. */
    isSettled: isAnswered || (isRead && isFound(selected)),
    /** The row that the user has gone to; undefined while we choose. */
    chosenKey: chosen?.steps === undefined ? chosen?.key : selectedKey,
    /** The row that the user has gone to, among rows that have just come; else the preselected one. */
    placeIn(fresh: Results, preselectedOfFresh: number): number {
      const place = placeOf(chosen, fresh, preselectedOfFresh, isFree);
      return place >= 0 ? place : preselectedOfFresh;
    },
    move,
    reset,
  };
}

function indexOfKey(results: Results, key: string | undefined): number {
  return key === undefined ? -1 : results.findIndex((result) => keyOfResult(result) === key);
}

/** Where the chosen row stands; -1 when it doesn't. */
function placeOf(
  chosen: Choice | undefined,
  results: Results,
  from: number,
  isFree: boolean,
): number {
  if (chosen?.steps === undefined) return indexOfKey(results, chosen?.key);
  return placeAfter(from, chosen.steps, results.length, isFree);
}

/** So many rows further, round and round. Where no row needs to be chosen, that is a place too: -1. */
function placeAfter(from: number, steps: number, count: number, isFree: boolean): number {
  const offset = isFree ? 1 : 0;
  const places = count + offset;
  if (places === 0) return -1;
  const start = from < 0 && !isFree ? (steps > 0 ? -1 : 0) : from + offset;
  return ((((start + steps) % places) + places) % places) - offset;
}
