import { getDefaultStore } from 'jotai';
import type { Stack, StackItem } from '#api/records/stack.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import { defaultSectionId, sectionIdOrDefault } from '#stack-model/sections.ts';
import { sortStackItems } from '#stack-model/sort-items.ts';
import {
  generateSortKeysBetween,
  isValidSortKey,
  splitSectionSortKey,
} from '#stack-model/sort-keys.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import { isTemporaryId, newTemporaryId, temporaryShareIdOf } from '#stack-model/temporary-ids.ts';
import { refreshStackByShareId } from '#ui/features/stacks/entry.ts';
import {
  isInUse,
  type KeptState,
  keptByConversation,
  keptState,
} from '#ui/thread/kept-by-conversation.ts';
import { forget, recall, remember, type StackTarget } from './remembered-stack.ts';

const log = tagged('chat-sources-to-stack');

interface SavedSources {
  target?: StackTarget | undefined;
  /** Ids of the answers whose sources are in the stack. */
  savedIds: readonly string[];
  savingIds: readonly string[];
}

export interface ConversationStack {
  stateAtom: KeptState<SavedSources>;
  /**
   * Adds the sources of an answer, after those that are still being added. The first ones make a stack.
   */
  save: (answerId: string, links: NewStackLink[], stackName: string) => Promise<SaveOutcome>;
  /** Forgets the stack: the next sources make another one. */
  unlink: () => void;
  /** The stack isn't among the user's any more. One that had waited for the cloud may have another id by now. */
  unlinkUnlessMade: () => Promise<void>;
}

export interface SaveOutcome {
  target: StackTarget;
  isNewStack: boolean;
  /** The links wait on this machine for the cloud. */
  isKept: boolean;
}

/**
 * By the id that the cloud has for the conversation.
 *
 * @param ownStack of a chat about a stack, which gets the sources itself.
 */
export const stackOfConversation = keptByConversation(createConversationStack, ({ stateAtom }) =>
  isInUse(stateAtom),
);

function createConversationStack(id: string, ownStack?: StackTarget): ConversationStack {
  const store = getDefaultStore();
  const stateAtom = keptState<SavedSources>({ target: ownStack, savedIds: [], savingIds: [] });
  const change = (changed: (state: SavedSources) => Partial<SavedSources>) =>
    store.set(stateAtom, (state) => ({ ...state, ...changed(state) }));
  let last: Promise<unknown> = ownStack
    ? Promise.resolve()
    : recall(id).then((recalled) => recalled && change(() => recalled));

  async function add(
    answerId: string,
    links: NewStackLink[],
    stackName: string,
  ): Promise<SaveOutcome> {
    const known = store.get(stateAtom).target ?? ownStack;
    const { target, isKept } = known
      ? { target: known, isKept: await addMissing(known, links) }
      : await createWith(links, stackName);
    if (target.shareId) {
      await refreshStackByShareId(target.shareId).catch((error: unknown) => {
        log.warnLocal('Failed to refresh stack cache', error);
      });
    }
    change(({ savedIds }) => ({ savedIds: [...savedIds, answerId] }));
    if (!ownStack) await remember(id, target, store.get(stateAtom).savedIds);
    return { target, isNewStack: !known, isKept };
  }

  async function createWith(links: NewStackLink[], stackName: string) {
    const stackId = newTemporaryId();
    // Whoever tries again after a crash would have two.
    await remember(id, { stackId, shareId: temporaryShareIdOf(stackId) }, []);
    const creating = createStack(stackName, stackId);
    // When the application ends while the cloud makes the stack, they get there all the same.
    const adding = links.length > 0 ? addLinks({ stackId }, placeAfter([], links)) : false;
    const [created, added] = await Promise.allSettled([creating, adding]);
    if (created.status === 'rejected') {
      await forget(id);
      throw created.reason;
    }
    const target = toTarget(created.value);
    // The stack stays the target, whatever happens to the links.
    change(() => ({ target }));
    if (added.status === 'rejected') throw added.reason;
    return { target, isKept: added.value };
  }

  /** Beside a stack, answers draw on what is in it already. */
  async function addMissing(target: StackTarget, links: NewStackLink[]): Promise<boolean> {
    change(() => ({ target }));
    const { items } = await getp('stacks').listStackItems(target.stackId);
    const missing = links.filter(({ url }) => !items.some((item) => item.url === url));
    return missing.length > 0 && addLinks(target, placeAfter(items, missing));
  }

  /** Tells whether they have to wait for the cloud. */
  async function addLinks({ stackId }: StackTarget, links: NewStackLink[]): Promise<boolean> {
    const { item_results: results = [] } = await getp('stacks').createStackItemsBatch(
      stackId,
      links,
      { skipDelayedCacheRefresh: ownStack !== undefined },
    );
    const tags = results.map(({ response }) => response?.['.tag']);
    if (tags.length > 0 && tags.every((tag) => tag === 'create_item_error')) {
      throw new Error('All batch items returned create_item_error');
    }
    return results.some(({ response }) => isTemporaryId(response?.api_file_id));
  }

  function unlink(): void {
    change(() => ({ target: undefined, savedIds: [] }));
    last = last.then(() => forget(id));
  }

  async function unlinkUnlessMade(): Promise<void> {
    const { target } = store.get(stateAtom);
    if (target && isTemporaryId(target.stackId)) {
      await getp('stacks').untilTextsSettled(target.shareId ?? '');
      const present = await recall(id);
      if (store.get(stateAtom).target !== target) return;
      if (present && !isTemporaryId(present.target.stackId)) return change(() => present);
    }
    unlink();
  }

  /** Else a stack that was deleted elsewhere would refuse all sources from now on. */
  async function unlinkIfGone(): Promise<void> {
    const { target } = store.get(stateAtom);
    if (!target) return;
    const stacks = await getp('stacks').getStacks(true);
    if (!stacks.some((stack) => stack.namespace_id === target.stackId)) await unlinkUnlessMade();
  }

  return {
    stateAtom,
    unlink,
    unlinkUnlessMade,
    save(answerId, links, stackName) {
      change(({ savingIds }) => ({ savingIds: [...savingIds, answerId] }));
      const saving = last.then(() => add(answerId, links, stackName));
      last = saving.catch(unlinkIfGone).catch(() => {});
      return saving.finally(() =>
        change(({ savingIds }) => ({ savingIds: savingIds.filter((other) => other !== answerId) })),
      );
    },
  };
}

function createStack(name: string, temporaryId: string): Promise<Stack> {
  const stack = {
    name,
    description: 'Created from conversation sources',
    creationTypeTag: 'manual',
  };
  return getp('stacks').createStack(stack, temporaryId);
}

function toTarget(stack: Stack): StackTarget {
  return {
    stackId: requireNonEmpty(stack.namespace_id, 'namespace_id'),
    shareId: stack.sharing_id || getStackShareId(stack),
  };
}

/** With keys by which they stand in this order at the end of the default section. */
function placeAfter(items: readonly StackItem[], links: readonly NewStackLink[]): NewStackLink[] {
  const section = items.filter((item) => sectionIdOrDefault(item) === defaultSectionId);
  const last = sortStackItems(section).findLast(({ sort_key: key }) => key)?.sort_key ?? '';
  const ownKey = splitSectionSortKey(last) ?? '';
  const sectionKey = last.slice(0, last.length - ownKey.length);
  const after = isValidSortKey(ownKey) ? ownKey : undefined;
  const keys = generateSortKeysBetween(after, undefined, links.length);
  return links.map((link, index) => ({ ...link, sort_key: `${sectionKey}${keys[index]}` }));
}

/** The documents that others can open by their address. */
export function toStackLinkItems(documents: readonly SourceDocument[]): NewStackLink[] {
  return documents.flatMap(({ url, title = '', brandedType, thirdPartyId }) =>
    url && /^https?:\/\//i.test(url)
      ? {
          url,
          metadata_title: title,
          ...(brandedType && { branded_type: brandedType }),
          ...(thirdPartyId && { id_3p: thirdPartyId }),
        }
      : [],
  );
}
