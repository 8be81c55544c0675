import type { Hlc, Stack, StackData, StackDataUpdate } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import { defaultSectionData } from '#stack-model/sections.ts';
import { firstPinnedSortKey, unpinnedSortKey } from '#stack-model/sort-keys.ts';
import { isStackPinned } from '#stack-model/stack.ts';
import {
  isShownAtOnce,
  withStackData,
  withStackDataUpdates,
} from '#stack-model/stack-data-updates.ts';
import { isTemporaryId, newTemporaryId, temporaryShareIdOf } from '#stack-model/temporary-ids.ts';
import type { NewStack } from './contract.ts';
import type { StackEditing } from './stack-editing.ts';
import type { EditAnswer, UnsentEdits } from './unsent-edits.ts';

/** Stacks that the cloud may not have yet, and what the user writes into them until then. */
export class NewStacks {
  readonly #editing: StackEditing;
  readonly #unsent: UnsentEdits;
  /** Data that was written under a request id. */
  readonly #written = new Map<string, StackData>();

  constructor(editing: StackEditing, unsent: UnsentEdits) {
    this.#editing = editing;
    this.#unsent = unsent;
  }

  /** Whether a new stack has texts that mustn't be lost, and hasn't been made yet. */
  isWaiting(requestId: string, updates: readonly StackDataUpdate[]): boolean {
    return this.#editing.createdBy(requestId) === undefined && updates.every(isShownAtOnce);
  }

  /** Gives the stack under ids of ours when it has to wait for the cloud. */
  async create(creation: NewStack, namespaceId = newTemporaryId()): Promise<Stack> {
    requireNonEmpty(creation.name.trim(), 'name');
    const waiting = waitingStackOf(namespaceId, dataOf(creation));
    const keeping = this.#unsent.add({ namespaceId, useV2: false, creation });
    await this.#editing.store.addNewStack(waiting);
    const answer = await this.#deliver(namespaceId, [keeping]);
    return answer?.stack ?? waiting;
  }

  /** The first text makes the stack, if need be when the cloud is back, and the next ones follow it. */
  async write(
    requestId: string,
    updates: StackDataUpdate[],
    creationTypeTag: string | undefined,
  ): Promise<{ stack: Stack; hlc?: Hlc }> {
    const before = this.#written.get(requestId);
    const stack_data = withStackDataUpdates(before ?? defaultData(), updates);
    this.#written.set(requestId, stack_data);
    const namespaceId = requestId;
    const rest = before ? updates : updates.filter((update) => !isPartOfCreation(update));
    const creation = !before && newStackOf(stack_data, creationTypeTag);
    const keeping = [
      ...(creation ? [this.#unsent.add({ namespaceId, useV2: false, creation })] : []),
      ...(rest.length > 0 ? [this.#unsent.add({ namespaceId, useV2: false, updates: rest })] : []),
    ];
    this.#editing.showNewStack(requestId, { stack: { stack_data }, stackItemsForStack: [] });
    const { store } = this.#editing;
    const waiting = waitingStackOf(requestId, stack_data);
    if (before) await store.changeStack(requestId, (stack) => withStackData(stack, updates));
    else await store.addNewStack(waiting);
    try {
      const { stack, hlc } = (await this.#deliver(requestId, keeping)) ?? {};
      // The stack's page is there before the cloud is.
      if (!stack && !this.#editing.createdBy(requestId)) {
        this.#editing.announceNewStack(requestId, requestId);
      }
      return { stack: stack ?? waiting, ...(hlc && { hlc }) };
    } catch (error) {
      // The next try makes the stack anew.
      this.#written.delete(requestId);
      throw error;
    }
  }

  /** Pins one that waits for the cloud, or takes the pin away. The cloud hears of it when it has made the stack. */
  async togglePin(namespaceId: string): Promise<void> {
    const { store } = this.#editing;
    const stacks = (await store.getStacks()) ?? [];
    const isPinned = !stacks.some((one) => one.namespace_id === namespaceId && isStackPinned(one));
    await this.#unsent.revise((edit) =>
      edit.creation && edit.namespaceId === namespaceId
        ? { ...edit, creation: { ...edit.creation, isPinned } }
        : edit,
    );
    const user_data = pinDataOf(isPinned, stacks);
    await store.changeStack(namespaceId, (stack) => ({ ...stack, user_data }));
  }

  /** Shows stacks that wait since an earlier run or sign-in, once the others are known. */
  async showWaiting(): Promise<void> {
    const { store } = this.#editing;
    const known = await store.getStacks();
    if (!known) return;
    for (const { creation, isGone, namespaceId = '' } of this.#unsent.all) {
      const isShown = known.some(({ namespace_id }) => namespace_id === namespaceId);
      if (!creation || isGone || isShown || !isTemporaryId(namespaceId)) continue;
      const stack = this.#unsent.applyTo(waitingStackOf(namespaceId, dataOf(creation)));
      const { isPinned } = creation;
      await store.setStack({ ...stack, ...(isPinned && { user_data: pinDataOf(true, known) }) });
      const items = this.#unsent.applyToItems([], namespaceId, stack.sharing_id);
      await store.setStackItems(namespaceId, items);
    }
  }

  async #deliver(
    namespaceId: string,
    keeping: readonly Promise<string>[],
  ): Promise<EditAnswer | undefined> {
    return this.#editing.takeTurn(async () => {
      let answer: EditAnswer | undefined;
      try {
        for (const kept of keeping) answer = await this.#unsent.deliver(await kept);
      } catch (error) {
        if (!this.#editing.createdBy(namespaceId)) {
          await this.#editing.store.removeStack(namespaceId);
          await this.#unsent.dropStack(namespaceId);
        }
        throw error;
      }
      return answer;
    });
  }
}

/** Like one of the cloud's, so that all lists and pages can show it. */
function waitingStackOf(namespaceId: string, data: StackData): Stack {
  const now = Date.now();
  return {
    namespace_id: namespaceId,
    sharing_id: temporaryShareIdOf(namespaceId),
    permission: { '.tag': 'owner' },
    stack_data: { ...data, section_data: defaultSectionData() },
    max_hlc_micros: now * 1000,
    created_time_utc_ms: now,
    last_modified_time_utc_sec: Math.floor(now / 1000),
  };
}

/** As the user sees it: before all others that are pinned, or not among them. */
export function pinDataOf(is_pinned: boolean, stacks: readonly Stack[]) {
  const pinned = stacks.filter(isStackPinned);
  const pinned_sort_key = is_pinned ? firstPinnedSortKey(pinned) : unpinnedSortKey(pinned);
  return { is_pinned, pinned_sort_key, pinned_ms: Date.now() };
}

function dataOf({ name, description = '', emoji, colorIndex }: NewStack): StackData {
  return {
    name: name.trim(),
    description,
    ...(emoji && { emoji }),
    ...(colorIndex !== undefined && { color_index: colorIndex }),
  };
}

export function newStackOf(
  { name, description, emoji, color_index }: StackData,
  creationTypeTag: string | undefined,
): NewStack {
  const data = defaultData();
  return {
    name: name || data.name,
    description: description || data.description,
    ...(emoji && { emoji }),
    ...(color_index !== undefined && { colorIndex: color_index }),
    ...(creationTypeTag && { creationTypeTag }),
  };
}

/** Data of a stack that is made by another edit than that of its name. */
export function defaultData(): { name: string; description: string } {
  return { name: t('untitled_stack'), description: '' };
}

export function isPartOfCreation({ field }: StackDataUpdate): boolean {
  return ['name_update', 'description_update', 'emoji_update', 'color_index_update'].includes(
    field?.['.tag'],
  );
}
