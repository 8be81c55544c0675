import type { Hlc, Stack, StackData, StackDataUpdate } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { isShownAtOnce, withStackDataUpdates } from '#stack-model/stack-data-updates.ts';
import type { NewStack } from './contract.ts';
import type { StackEditing } from './stack-editing.ts';
import type { EditAnswer, UnsentEdits } from './unsent-edits.ts';

/** What the user writes into a stack that the cloud may not have yet. */
export class NewStackTexts {
  readonly #editing: StackEditing;
  readonly #unsent: UnsentEdits;
  /** By request id. */
  readonly #written = new Map<string, StackData>();

  constructor(editing: StackEditing, unsent: UnsentEdits) {
    this.#editing = editing;
    this.#unsent = unsent;
  }

  /** Whether a new stack has texts that mustn't be lost, and hasn't been made yet. */
  isWaiting(requestId: string, updates: readonly StackDataUpdate[]): boolean {
    return this.#editing.createdBy(requestId) === undefined && updates.every(isShownAtOnce);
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
    return this.#editing.takeTurn(async () => {
      try {
        let answer: EditAnswer | undefined;
        for (const kept of keeping) answer = await this.#unsent.deliver(await kept);
        const { stack, hlc } = answer ?? {};
        return { stack: stack ?? { stack_data }, ...(hlc && { hlc }) };
      } catch (error) {
        // The next try makes the stack anew.
        this.#written.delete(requestId);
        throw error;
      }
    });
  }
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

/** Of a stack that is made by another edit than that of its name. */
export function defaultData(): { name: string; description: string } {
  return { name: t('untitled_stack'), description: '' };
}

export function isPartOfCreation({ field }: StackDataUpdate): boolean {
  return ['name_update', 'description_update', 'emoji_update', 'color_index_update'].includes(
    field?.['.tag'],
  );
}
