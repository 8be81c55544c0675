import type { PrimitiveAtom } from 'jotai';
import { useLayoutEffect } from 'react';
import { useSetViewerValue } from '../state/viewer-store.ts';

/** Sets a state of the viewer that it stands in, as a host does. */
export function ViewerState<Value>({ of, is }: { of: PrimitiveAtom<Value>; is: Value }) {
  const set = useSetViewerValue(of);
  useLayoutEffect(() => set(() => is), [set, is]);
  return null;
}
