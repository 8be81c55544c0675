import { type RefObject, useEffect } from 'react';
import { moveBetweenResults, resultSelector } from '#ui/features/results/entry.ts';
import type { OmniboxInput } from '../field/omnibox-input.tsx';

/** The arrows lead from the field into the results of the page, and from the first of them back. */
export function useResultFocusNavigation(inputRef: RefObject<OmniboxInput | null>): void {
  useEffect(() => {
    const move = (event: KeyboardEvent) => {
      const { key, target, repeat } = event;
      const first = document.querySelector(resultSelector);
      if (!first || repeat) return;
      if (key === 'ArrowUp' && target === first) {
        event.preventDefault();
        inputRef.current?.focus();
      } else if (key === 'ArrowDown' && target === document.body) {
        event.preventDefault();
        moveBetweenResults(1);
      }
    };
    document.addEventListener('keydown', move);
    return () => document.removeEventListener('keydown', move);
  }, [inputRef]);
}
