import { atomWithStorage, createJSONStorage } from 'jotai/utils';
import type { Stack } from '#api/records/stack.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';

type Stacks = readonly Stack[] | null;

const jsonStorage = createJSONStorage<Stacks>(() => localStorage);

/** Stacks to which the user may add, in the order in which they are offered. There before they load. */
export const sortedWritableStacksAtom = atomWithStorage<Stacks>(
  'sortedWritableStacks',
  null,
  {
    ...jsonStorage,
    setItem(key, stacks) {
      try {
        jsonStorage.setItem(key, stacks);
      } catch (error) {
        // They are only kept to be quick.
        if (!(error instanceof DOMException) || error.name !== 'QuotaExceededError') throw error;
        const count = stacks?.length ?? '?';
        const message = `QuotaExceededError persisting writable stacks cache (${count} stacks)`;
        reportLogOnlyError(ensureErrorObject(error), message);
      }
    },
  },
  { getOnInit: true },
);
