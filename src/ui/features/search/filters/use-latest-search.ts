/*
 * Waits for a pause in typing, runs the given search and keeps its status and items as state. Each
 * call of `run` clears the timer and takes a new number. Requests already on their way aren't
 * aborted; their answers are dropped if the number has moved on.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('search-filters');

/** Milliseconds without another letter before the search begins. */
const typingPauseMs = 200;

export type SearchStatus = 'idle' | 'loading' | 'error' | 'done';

/**
 * Searches while the user types. Only the answer for the latest text counts, and a text that is
 * emptied again asks nobody.
 */
export function useLatestSearch<Item>(search: (query: string) => Promise<Item[]>) {
  const [answer, setAnswer] = useState<{ status: SearchStatus; items: readonly Item[] }>({
    status: 'idle',
    items: [],
  });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const count = useRef(0);
  useEffect(
    () => () => {
      // Raising the number as well makes an answer that arrives after unmounting count for
      // nothing.
      clearTimeout(timer.current);
      count.current += 1;
    },
    [],
  );

  const run = useCallback(
    (text: string) => {
      clearTimeout(timer.current);
      count.current += 1;
      const number = count.current;
      const query = text.trim();
      if (!query) {
        setAnswer({ status: 'idle', items: [] });
        return;
      }
      // The former items stay, so the list doesn't go empty between letters.
      setAnswer(({ items }) => ({ status: 'loading', items }));
      const settle = (status: SearchStatus, items: readonly Item[]) => {
        // If "ab" is typed while the search for "a" runs, that search holds number 1, the count is
        // 2, and its answer is ignored.
        if (number === count.current) setAnswer({ status, items });
      };
      timer.current = setTimeout(async () => {
        try {
          settle('done', await search(query));
        } catch (error) {
          log.warnRemoteNoPii('A search for filters has failed', error);
          settle('error', []);
        }
      }, typingPauseMs);
    },
    [search],
  );
  return { ...answer, run };
}
