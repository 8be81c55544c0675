import { atom, getDefaultStore, useAtomValue } from 'jotai';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import type { Account } from '#services/vesk-auth/contract.ts';

const accountAtom = atom<Account | undefined>(undefined);

followStream(() => get('vesk-auth').listenForAccount()).subscribe((account) => {
  getDefaultStore().set(accountAtom, account);
});

/** Who is signed in; undefined when nobody is, or until it is known. */
export function useAccount(): Account | undefined {
  return useAtomValue(accountAtom);
}
