import { useAtomValue, useSetAtom } from 'jotai';
import { atomWithStorage } from 'jotai/utils';
import { useCallback } from 'react';
import type { LastViewedData } from '#stack-model/stack-order.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

/** Stacks that are remembered: those seen last. */
const mostStacks = 1000;

const atoms = new Map<string, ReturnType<typeof createAtom>>();

function createAtom(accountId: string) {
  const none: LastViewedData = {};
  return atomWithStorage(`stackViewTimes.${accountId}`, none, undefined, { getOnInit: true });
}

function viewTimesAtom(accountId = '') {
  const known = atoms.get(accountId) ?? createAtom(accountId);
  atoms.set(accountId, known);
  return known;
}

/** When the user has last seen each stack on this device, in milliseconds since the epoch. */
export function useStackLastViewedData(): LastViewedData {
  return useAtomValue(viewTimesAtom(useAccount()?.account_id));
}

/** Gives what to call with the `namespace_id` of a stack that the user sees. */
export function useNoteStackView(): (namespaceId: string) => void {
  const setTimes = useSetAtom(viewTimesAtom(useAccount()?.account_id));
  return useCallback(
    (namespaceId) =>
      setTimes((times) => {
        const others = Object.entries(times)
          .filter(([id]) => id !== namespaceId)
          .sort(([, one], [, other]) => other - one);
        return Object.fromEntries([[namespaceId, Date.now()], ...others.slice(0, mostStacks - 1)]);
      }),
    [setTimes],
  );
}
