import { useEffect } from 'react';
import { useNavigationType } from 'react-router';
import { resultSelector } from '#ui/features/results/entry.ts';
import { useVisitKey } from '#ui/page/use-visit-key.ts';

/** By entry of the history: the id of the result that had the keyboard last. */
const places = new Map<string, string>();

/**
 * Going back leads the keyboard to the result from which the user went on: a long list needn't be gone
 * through again.
 *
 * @param patienceMs in which the result has to be there, unless the user does something else.
 */
export function useFocusReturn(list: HTMLElement | null, patienceMs: number): void {
  const key = useVisitKey();
  const isReturn = useNavigationType() === 'POP';
  useEffect(() => {
    if (!list) return;
    const giveUp = new AbortController();
    const { signal } = giveUp;
    const note = ({ target }: FocusEvent) => {
      const row = target instanceof Element ? target.closest<HTMLElement>(resultSelector) : null;
      if (row?.dataset.resultId) places.set(key, row.dataset.resultId);
    };
    list.addEventListener('focusin', note);

    const id = isReturn ? places.get(key) : undefined;
    // The rows of before may still stand there, and go once more when the search begins.
    const find = () => {
      const row = id && list.querySelector<HTMLElement>(`[data-result-id="${CSS.escape(id)}"]`);
      if (row && row !== document.activeElement) row.focus({ preventScroll: true });
    };
    const changes = new MutationObserver(find);
    signal.addEventListener('abort', () => changes.disconnect());
    if (id) changes.observe(list, { childList: true, subtree: true });
    find();
    for (const event of ['pointerdown', 'keydown']) {
      document.addEventListener(event, () => giveUp.abort(), { signal, capture: true });
    }
    const timer = setTimeout(() => giveUp.abort(), patienceMs);
    return () => {
      clearTimeout(timer);
      giveUp.abort();
      list.removeEventListener('focusin', note);
    };
  }, [list, key, isReturn, patienceMs]);
}
