/*
 * Settles which copy stands when both this machine and the cloud have a record: an unsent change
 * or a deletion here outweighs the cloud's copy, which otherwise replaces a settled one that
 * differs.
 */
import { deepEqual } from 'fast-equals';
import type { AssistRecord } from './records.ts';
import type { RecordRules } from './synced-records.ts';

/** The state that was saved last counts, as with most that a team changes together. */
export function createLastSaveRules<Item extends AssistRecord>(): RecordRules<Item> {
  return {
    looksBeforeSaving: false,
    change: (item, known) => ({ ...item, dataId: item.dataId || known?.dataId }),
    meet(mine, theirs, isSettled) {
      const { item, isUnsent, isDeleted } = mine;
      if (isUnsent || isDeleted) {
        // The cloud took this deletion, yet still lists the record: the deletion is sent again,
        // under the listed key.
        const isBack = !isUnsent && isSettled;
        if (item.dataId === theirs.dataId && !isBack) return mine;
        return { ...mine, item: { ...item, dataId: theirs.dataId }, isUnsent: true };
      }
      return !isSettled || deepEqual(item, theirs) ? mine : { item: theirs };
    },
  };
}
