import { atom, useAtomValue, useSetAtom } from 'jotai';
import { useCallback } from 'react';

/** The type of an app that somebody has asked to connect before its row was there. */
const pendingConnectAtom = atom<string>();

/** For whoever sends the user to the list of apps to connect one of them. */
export function useRequestConnect(): (type: string) => void {
  return useSetAtom(pendingConnectAtom);
}

/** What the rows do with it. */
export function usePendingConnectRequest(): {
  connect: string | undefined;
  removeConnect: () => void;
} {
  const setPending = useSetAtom(pendingConnectAtom);
  return {
    connect: useAtomValue(pendingConnectAtom),
    removeConnect: useCallback(() => setPending(undefined), [setPending]),
  };
}
