import { type PrimitiveAtom, useStore } from 'jotai';
import { useCallback, useLayoutEffect, useState } from 'react';

/**
 * The text of a field that takes keys from the moment it is there. `useAtom` begins to follow its atom a little later,
 * on a busy machine after the next keys: React would put back the text from before them.
 */
export function useTypedText(textAtom: PrimitiveAtom<string>) {
  const store = useStore();
  const [text, draw] = useState(() => store.get(textAtom));
  useLayoutEffect(() => {
    const follow = () => draw(store.get(textAtom));
    const unsubscribe = store.sub(textAtom, follow);
    follow();
    return unsubscribe;
  }, [store, textAtom]);
  const setText = useCallback(
    (change: string | ((written: string) => string)) => store.set(textAtom, change),
    [store, textAtom],
  );
  return [text, setText] as const;
}
