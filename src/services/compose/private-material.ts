import type { CloudCopies, RecordRules } from '#services/assist-data/synced-records.ts';
import type { AssistCustomTemplate, ComposeVoice } from './contract.ts';

type Shareable = ComposeVoice | AssistCustomTemplate;

/**
 * Colleagues get a template or a tone, but neither the documents that it was made from nor what its owner has
 * told the assistant. Nobody sees those in the library, and they may be confidential.
 */
export function withoutMaterial<Item extends Shareable>(
  cloud: CloudCopies<Item>,
): CloudCopies<Item> {
  return {
    async list() {
      const { items, keys } = await cloud.list();
      // Older versions have shared everything.
      return { items: items.map((item) => (isOfColleague(item) ? strip(item) : item)), keys };
    },
    async save(item) {
      const { dataId } = await cloud.save(item.accessType === 'team' ? strip(item) : item);
      return { ...item, dataId };
    },
    delete: cloud.delete,
  };
}

/** The machine where a template or a tone was made still has its material, for the next change. */
export function keepMaterial<Item extends Shareable>(rules: RecordRules<Item>): RecordRules<Item> {
  return {
    ...rules,
    meet(mine, theirs, isSettled) {
      const isShared = mine.item.accessType === 'team' || theirs.accessType === 'team';
      const isLeftOut = isShared && !isOfColleague(theirs) && !hasMaterial(theirs);
      return rules.meet(mine, isLeftOut ? withMaterialOf(mine.item, theirs) : theirs, isSettled);
    },
  };
}

function isOfColleague({ accessType, isOwned }: Shareable): boolean {
  return accessType === 'team' && !isOwned;
}

function hasMaterial({ sources, messagesHistory = [] }: Shareable): boolean {
  return sources.length > 0 || messagesHistory.length > 0;
}

function strip<Item extends Shareable>(item: Item): Item {
  return { ...item, sources: [], ...(item.messagesHistory && { messagesHistory: [] }) };
}

function withMaterialOf<Item extends Shareable>(
  { sources, messagesHistory }: Item,
  item: Item,
): Item {
  return { ...item, sources, ...(messagesHistory && { messagesHistory }) };
}
