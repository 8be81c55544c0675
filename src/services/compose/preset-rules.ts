import { deepEqual } from 'fast-equals';
import type { AssistRecord } from '#services/assist-data/records.ts';
import type { RecordRules } from '#services/assist-data/synced-records.ts';

/** Of tones and templates the state that was saved last counts, as with all that a team changes together. */
export function createPresetRules<Item extends AssistRecord>(): RecordRules<Item> {
  return {
    looksBeforeSaving: false,
    change: (item, known) => ({ ...item, dataId: item.dataId || known?.dataId }),
    meet(mine, theirs, isSettled) {
      const { item, isUnsent, isDeleted } = mine;
      if (isUnsent || isDeleted) {
        const isBack = !isUnsent && isSettled;
        if (item.dataId === theirs.dataId && !isBack) return mine;
        return { ...mine, item: { ...item, dataId: theirs.dataId }, isUnsent: true };
      }
      return !isSettled || deepEqual(item, theirs) ? mine : { item: theirs };
    },
  };
}
