import { type Atom, atom, createStore, type PrimitiveAtom, useAtomValue, useSetAtom } from 'jotai';
import { createContext, useContext } from 'react';
import { requireValue } from '#runtime/present-values.ts';
import type { PreviewKey } from './preview-key.ts';

export type ViewerStore = ReturnType<typeof createStore>;

/** Two viewers in a window know nothing of each other: each has a store of its own. */
export const createViewerStore: () => ViewerStore = createStore;

/**
 * Not jotai's own context: in the viewer, components would find the application's atoms empty, such as
 * who is signed in.
 */
export const ViewerStoreContext = createContext<ViewerStore | undefined>(undefined);

/** For reading and writing outside of drawing. */
export function useViewerStore(): ViewerStore {
  return requireValue(useContext(ViewerStoreContext), 'viewerStore');
}

export function useViewerValue<Value>(state: Atom<Value>): Awaited<Value> {
  return useAtomValue(state, { store: useViewerStore() });
}

export function useSetViewerValue<Value>(state: PrimitiveAtom<Value>) {
  return useSetAtom(state, { store: useViewerStore() });
}

/**
 * A state of its own for each file that the viewer shows, which is still there when the user comes back:
 *
 *     const passwordTries = perPreview(0);
 *     const tries = useViewerValue(passwordTries(previewKey));
 */
export function perPreview<Value>(
  initial: Value,
): (key: PreviewKey | undefined) => PrimitiveAtom<Value> {
  const states = new Map<string, PrimitiveAtom<Value>>();
  return (key) => {
    const name = key?.serialized ?? '';
    const state = states.get(name) ?? atom(initial);
    states.set(name, state);
    return state;
  };
}
