import type { Hlc, Stack, StackDataUpdate, StackItem, StackSection } from '#api/records/stack.ts';
import { type EarlierTry, UnsentChanges } from '#api/unsent-changes.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { type SectionEdit, withSectionEdit } from '#stack-model/sections.ts';
import { withStackData } from '#stack-model/stack-data-updates.ts';
import { type StackItemEdit, withItemEdits } from '#stack-model/stack-edits.ts';
import type { NewStack } from './contract.ts';

/** What the user has written into a stack: into its own texts, or into those of its items or sections. */
export interface TextEdit {
  /** At least one of the two. */
  shareId?: string | undefined;
  namespaceId?: string | undefined;
  /** Whether the cloud is told by the share id. */
  useV2: boolean;
  updates?: readonly StackDataUpdate[];
  items?: readonly StackItemEdit[];
  /** Whether the item counts as changed by it. */
  updateLastModifiedTime?: boolean | undefined;
  section?: SectionEdit;
  /** Makes the section. Its id is ours until the cloud has given it another. */
  isNewSection?: boolean;
  /** Makes the stack. Its `namespaceId` is ours until the cloud has given it another. */
  creation?: NewStack;
}

export interface EditAnswer {
  stack?: Stack;
  hlc?: Hlc;
  section?: StackSection;
}

interface UnsentEditsOptions {
  /** Each edit has a key of its own there. */
  namespace: KvNamespace;
  send: (edit: TextEdit, earlier?: EarlierTry) => Promise<EditAnswer>;
  /** The cloud has refused an edit of an earlier time, and nobody waits for it any more. */
  onRefused: (edit: TextEdit, error: unknown) => void;
}

/** What has been written into stacks and the cloud doesn't have. It stands over whatever the cloud says. */
export class UnsentEdits extends UnsentChanges<TextEdit, EditAnswer> {
  /** By the ids that we had given them: those of sections that the cloud has made since. */
  readonly #sectionIds = new Map<string, string>();

  constructor(options: UnsentEditsOptions) {
    super({
      ...options,
      thingOf: ({ namespaceId, shareId }) => namespaceId ?? shareId ?? '',
      onSent: (edit, answer) => this.#takeId(edit, answer),
    });
  }

  /** The cloud's id of a section, as soon as it has one. Pages may still know another. */
  sectionIdOf(id: string): string {
    return this.#sectionIds.get(id) ?? id;
  }

  /** The stack as the user has left it. */
  applyTo(stack: Stack): Stack {
    // Lists of changes tell nothing of the stack itself.
    if (!stack.stack_data) return stack;
    let changed = stack;
    for (const edit of this.all.filter(isOf(stack.namespace_id, stack.sharing_id))) {
      if (edit.updates) changed = withStackData(changed, edit.updates);
      if (edit.section)
        changed = withSectionEdit(changed, edit.section, edit.isNewSection === true);
    }
    return changed;
  }

  applyToItems(items: StackItem[], namespaceId?: string, shareId?: string): StackItem[] {
    let changed: readonly StackItem[] = items;
    for (const edit of this.all.filter(isOf(namespaceId, shareId))) {
      if (edit.items) changed = withItemEdits(changed, edit.items, Date.now() * 1000);
    }
    return [...changed];
  }

  /** Resolves when the cloud has taken or refused everything that was written into the stack until then. */
  untilStackSettled(shareId: string, namespaceId?: string): Promise<void> {
    return this.untilSettled(isOf(namespaceId, shareId));
  }

  /** Later edits name what has been made by the id that we had given it. */
  async #takeId(edit: TextEdit, { stack, section }: EditAnswer): Promise<void> {
    const [own, given] = edit.creation
      ? [edit.namespaceId, stack?.namespace_id]
      : [edit.isNewSection && edit.section?.id, section?.id];
    if (!own || !given || own === given) return;
    if (edit.isNewSection) this.#sectionIds.set(own, given);
    await this.revise((other) => {
      const text = JSON.stringify(other);
      return other === edit || !text.includes(own)
        ? other
        : JSON.parse(text.replaceAll(own, given));
    });
    // Their own outcome tells whether the cloud has taken them.
    if (edit.creation) await this.sendFor(given).catch(() => {});
  }
}

function isOf(namespaceId: string | undefined, shareId: string | undefined) {
  return (edit: TextEdit) =>
    Boolean(
      (namespaceId && edit.namespaceId === namespaceId) || (shareId && edit.shareId === shareId),
    );
}
