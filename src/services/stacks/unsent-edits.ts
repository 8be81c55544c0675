import type { Hlc, Stack, StackItem, StackSection } from '#api/records/stack.ts';
import { type EarlierTry, UnsentChanges } from '#api/unsent-changes.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { pickShortcutFields, type StackItemEdit, withItemEdits } from '#stack-model/stack-edits.ts';
import { temporaryShareIdOf, temporaryStackIdOf } from '#stack-model/temporary-ids.ts';
import { type StackText, withStackTexts } from '#stack-model/unsent-texts.ts';
import { type AddedLink, withAddedLinks, withWaitingTitles } from './added-links.ts';
import type { NewStack } from './contract.ts';

/** What the user has put into a stack: texts of its own, of its items or sections, or links. */
export interface KeptEdit extends StackText {
  /** The stack's ids: at least one of the two. */
  shareId?: string | undefined;
  namespaceId?: string | undefined;
  /** Whether the cloud is told by the share id. */
  useV2: boolean;
  items?: readonly StackItemEdit[];
  /** Whether the item counts as changed by it. */
  updateLastModifiedTime?: boolean | undefined;
  /** Makes the stack. Its `namespaceId` is ours until the cloud has given it another. */
  creation?: NewStack;
  /** Of a new stack that the user has deleted: an earlier try may have made it all the same. */
  isGone?: boolean;
  /** Of a stack that was pinned before the cloud had made it, when the cloud was away again by then. */
  isPinned?: boolean;
  links?: readonly AddedLink[];
  /** Ids of items that led to the same addresses before. Absent when that isn't known. */
  formerItems?: readonly string[] | undefined;
  /** Whether these lead to files and folders of the cloud storage. */
  areFiles?: boolean;
}

export interface EditAnswer {
  stack?: Stack;
  hlc?: Hlc;
  section?: StackSection;
  /** One for each link. Those that the cloud refused have another tag than "shortcut". */
  items?: StackItem[];
}

interface UnsentEditsOptions {
  /** Each edit has a key of its own there. */
  namespace: KvNamespace;
  send: (edit: KeptEdit, earlier?: EarlierTry) => Promise<EditAnswer>;
  /** The cloud has refused an edit of an earlier time, and nobody waits for it any more. */
  onRefused: (edit: KeptEdit, error: unknown) => void;
  /** The cloud has made what had ids of ours. Gets its own by those. */
  onIds: (ids: ReadonlyMap<string, string>) => void;
}

/** What has been put into stacks and the cloud doesn't have. It stands over whatever the cloud says. */
export class UnsentEdits extends UnsentChanges<KeptEdit, EditAnswer> {
  /** The ids of what the cloud has made since, by those that we had given it. */
  readonly #given = new Map<string, string>();
  readonly #onIds: UnsentEditsOptions['onIds'];

  constructor({ onIds, ...options }: UnsentEditsOptions) {
    super({
      ...options,
      // Sections come before what stands in them, also where a route names the stack by its other id.
      thingOf: ({ namespaceId, shareId }) => temporaryStackIdOf(shareId ?? namespaceId ?? ''),
      onSent: (edit, answer) => this.#takeIds(edit, answer),
    });
    this.#onIds = onIds;
  }

  override add(edit: KeptEdit): Promise<string> {
    return super.add(this.withGivenIds(edit));
  }

  /** Whatever names things by our ids, with the cloud's as far as it has given any. */
  withGivenIds<Value>(value: Value): Value {
    return this.#given.size > 0 ? withOtherTexts(value, this.#given) : value;
  }

  /** An item that the cloud has made of a link, with what the user has changed of it since. */
  withLaterEdits(item: StackItem, temporaryId: string): StackItem {
    const edits = this.all
      .flatMap(({ items = [] }) => items)
      .filter(({ api_file_id }) => api_file_id === temporaryId);
    return Object.assign({}, item, ...edits.map(pickShortcutFields));
  }

  /** Whether the stack is one that the cloud has still to make. */
  isWaiting(namespaceId: string): boolean {
    return this.all.some(
      (edit) => edit.creation && !edit.isGone && edit.namespaceId === namespaceId,
    );
  }

  /** The stack as the user has left it. */
  applyTo(stack: Stack): Stack {
    // Lists of changes tell nothing of the stack itself.
    if (!stack.stack_data) return stack;
    return withStackTexts(stack, this.all.filter(isOf(stack.namespace_id, stack.sharing_id)));
  }

  /** Texts of a stack and its sections that the cloud doesn't have, the oldest first. */
  async textsOf(shareId: string, namespaceId?: string): Promise<StackText[]> {
    await this.ready();
    return this.all
      .filter(isOf(namespaceId, shareId))
      .flatMap(({ updates, section, isNewSection = false }) => [
        ...(updates ? [{ updates }] : []),
        ...(section ? [{ section, isNewSection }] : []),
      ]);
  }

  applyToItems(items: StackItem[], namespaceId?: string, shareId?: string): StackItem[] {
    let changed: readonly StackItem[] = items;
    for (const edit of this.all.filter(isOf(namespaceId, shareId))) {
      if (edit.links) changed = withWaitingTitles(withAddedLinks(changed, edit.links));
      if (edit.items) changed = withItemEdits(changed, edit.items, Date.now() * 1000);
    }
    return [...changed];
  }

  /** Resolves when the cloud has taken or refused everything that was put into the stack until then. */
  async untilStackSettled(shareId: string, namespaceId?: string): Promise<void> {
    await this.ready();
    await this.untilSettled(isOf(namespaceId, shareId));
  }

  /** Drops everything about a stack that the cloud hasn't made, and won't. */
  async dropStack(namespaceId: string): Promise<void> {
    const isMeant = isOf(namespaceId, temporaryShareIdOf(namespaceId));
    await this.revise((edit) => {
      if (!isMeant(edit)) return edit;
      return edit.creation ? { ...edit, isGone: true } : undefined;
    });
    this.sendFor(namespaceId).catch(() => {});
  }

  /** Drops links that wait for the cloud, by our ids. */
  async dropLinks(itemIds: ReadonlySet<string>): Promise<void> {
    const isMeant = ({ api_file_id }: AddedLink) => itemIds.has(api_file_id);
    const changed = this.all.filter(({ links }) => links?.some(isMeant));
    await this.revise((edit) =>
      changed.includes(edit) && edit.links
        ? {
            ...edit,
            links: edit.links.map((link) => (isMeant(link) ? { ...link, isGone: true } : link)),
          }
        : edit,
    );
    for (const { shareId, namespaceId } of changed) {
      this.sendFor(temporaryStackIdOf(shareId ?? namespaceId ?? '')).catch(() => {});
    }
  }

  /** Later edits name what has been made by the id that we had given it. */
  async #takeIds(edit: KeptEdit, { stack, section, items }: EditAnswer): Promise<void> {
    const { creation, namespaceId = '', isNewSection, links = [] } = edit;
    const ids: [own: string | undefined, given: string | undefined][] = links.map(
      ({ api_file_id }, index) => [api_file_id, items?.[index]?.api_file_id],
    );
    if (isNewSection) ids.push([edit.section?.id, section?.id]);
    if (creation) {
      ids.push([namespaceId, stack?.namespace_id]);
      ids.push([temporaryShareIdOf(namespaceId), stack?.sharing_id]);
    }
    const fresh = new Map<string, string>();
    for (const [own, given] of ids) if (own && given && own !== given) fresh.set(own, given);
    if (fresh.size === 0) return;
    for (const [own, given] of fresh) this.#given.set(own, given);
    this.#onIds(fresh);
    await this.revise((other) => (other === edit ? other : withOtherTexts(other, fresh)));
    if (!creation) return;
    // The outcome of these edits tells whether the cloud has taken them.
    for (const id of fresh.values()) await this.sendFor(id).catch(() => {});
  }
}

function isOf(namespaceId: string | undefined, shareId: string | undefined) {
  return (edit: KeptEdit) =>
    Boolean(
      (namespaceId && edit.namespaceId === namespaceId) || (shareId && edit.shareId === shareId),
    );
}

/** The value with other texts; the same object where none of them is in it. */
function withOtherTexts<Value>(value: Value, texts: ReadonlyMap<string, string>): Value {
  const change = (part: unknown): unknown => {
    if (typeof part === 'string') return texts.get(part) ?? part;
    if (typeof part !== 'object' || part === null) return part;
    const before = Object.entries(part);
    const after = before.map(([name, field]): [string, unknown] => [name, change(field)]);
    if (after.every(([, field], index) => field === before[index]?.[1])) return part;
    return Array.isArray(part) ? after.map(([, field]) => field) : Object.fromEntries(after);
  };
  return change(value) as Value;
}
