import { useEffect, useRef } from 'react';
import { useStableCallback } from '../use-stable-callback.ts';
import { KeptWork } from './kept-work.ts';

export interface KeptFormOptions {
  /** What the user has filled in, which has to be JSON; the same object until that changes. Undefined for nothing. */
  filledIn: object | undefined;
  /** A form that still loads gets nothing back. */
  isReady?: boolean;
  /**
   * Gets what an earlier run of the application has left, which another version may have written. It tells whether
   * that is still wanted.
   */
  onRestore: (left: unknown) => boolean;
}

/**
 * Has what is filled in on the disk until the form is left, so that it outlasts a crash, also one while it is saved.
 *
 * @param fieldId has to be the same after a restart.
 */
export function useKeptForm(
  fieldId: string,
  { filledIn, isReady = true, onRestore }: KeptFormOptions,
): void {
  const restore = useStableCallback(onRestore);
  const work = useRef<KeptWork>(undefined);
  const isFilledIn = useRef(false);
  useEffect(() => {
    if (!isReady) return undefined;
    let isLeft = false;
    const kept = new KeptWork(fieldId);
    work.current = kept;
    void kept.left.then((left) => {
      if (left && !isLeft && !restore(left)) kept.forget();
    });
    return () => {
      isLeft = true;
      // Whoever leaves the form has saved it, or was asked.
      if (isFilledIn.current) kept.forget();
    };
  }, [fieldId, isReady, restore]);
  useEffect(() => {
    if (!filledIn) return;
    isFilledIn.current = true;
    work.current?.keep(filledIn);
  }, [filledIn]);
}
