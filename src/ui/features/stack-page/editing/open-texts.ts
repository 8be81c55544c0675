import { atom, useAtomValue, useSetAtom } from 'jotai';
import { useEffect } from 'react';

const countAtom = atom(0);

/** Whether the user is in the middle of a text, which would go with the page. */
export function useIsWriting(): boolean {
  return useAtomValue(countAtom) > 0;
}

/** For a field, as long as it is there. */
export function useNoteWriting(): void {
  const setCount = useSetAtom(countAtom);
  useEffect(() => {
    setCount((count) => count + 1);
    return () => setCount((count) => count - 1);
  }, [setCount]);
}
