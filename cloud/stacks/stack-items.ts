import { randomUUID } from 'node:crypto';
import type { StackItem, StackItemUpdate } from '#api/records/stack.ts';
import type { NewStackItem } from '#api/routes/stacks.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { StoredRecord } from '../store/records.ts';
import type { Store } from '../store/store.ts';
import { Workspace } from '../workspace/workspace.ts';
import { defaultSectionId, type StackRecord, sectionsOf } from './stack-record.ts';

/** A site that the team's administrators have shut out: its links are refused, one by one. */
const refusedSite = 'https://refused.example/';

const mostItems = 10_000;

/** The links of one stack. */
export class StackItems {
  readonly #store: Store;
  readonly #stack: StackRecord;
  readonly #records;

  constructor(store: Store, stack: StackRecord) {
    this.#store = store;
    this.#stack = stack;
    this.#records = store.records<StackItem>('stack-item', stack.id);
  }

  get count(): number {
    return this.#records.count();
  }

  /** In the order in which clients show them: by section, then by sort key. */
  list(): StackItem[] {
    const sections = sectionsOf(this.#stack).map(({ id }) => id);
    const place = ({ value }: StoredRecord<StackItem>) =>
      Math.max(0, sections.indexOf(value.parent_section_id || defaultSectionId));
    return this.#records
      .list()
      .sort(
        (one, other) =>
          place(one) - place(other) ||
          compareKeys(one.value.sort_key ?? '', other.value.sort_key ?? '') ||
          compareKeys(one.id, other.id),
      )
      .map(({ value, revision }) => ({ ...value, latest_cache_id: revision.toString() }));
  }

  /** Why the link can't be added, if it can't. */
  refusalOf({ url }: NewStackItem): string | undefined {
    if (!isLink(url)) return 'not_a_link';
    if (url.startsWith(refusedSite)) return 'excluded_by_team';
    return this.count >= mostItems ? 'too_many_items' : undefined;
  }

  add(fields: NewStackItem, creator: StackItem['creator']): StackItem {
    const refusal = this.refusalOf(fields);
    if (refusal) throw new CloudError(refusal);
    const { url, custom_name, parent_section_id, sort_key, id_3p, branded_type } = fields;
    const metadata_title = this.#titleOf(fields);
    // Tells the stack as well: older calls name nothing but the item.
    const id = `${this.#stack.id}.${randomUUID()}`;
    const item = {
      '.tag': 'shortcut',
      api_file_id: id,
      url,
      metadata_title,
      custom_name,
      parent_section_id,
      sort_key,
      id_3p,
      branded_type,
      name: metadata_title || url,
      creator,
      hlc_micros: this.#stack.hlc,
      last_modified_time_utc_sec: Math.floor(Date.now() / 1000),
    };
    return this.#write(id, item);
  }

  /** Messages are found under who has written them, which says too little among links. */
  #titleOf({ url, metadata_title }: NewStackItem): string | undefined {
    const item = url ? new Workspace(this.#store).findByUrl(url) : undefined;
    if (item?.kind !== 'message' || metadata_title !== item.author.name) return metadata_title;
    return `#${item.channel}: ${item.body.split(' ').slice(0, 8).join(' ')}…`;
  }

  change(
    id: string,
    updates: readonly StackItemUpdate[],
    { touches = true, editor = '' }: { touches?: boolean; editor?: string } = {},
  ): StackItem {
    const item = this.#records.get(id)?.value;
    if (!item) throw new CloudError('item_not_found', 409, { file_id: id });
    const changed = updates.reduce((state, update) => apply(state, update, editor), item);
    // Others would open it by a click.
    if (changed.url !== item.url && !isLink(changed.url)) throw new CloudError('not_a_link');
    return this.#write(id, {
      ...changed,
      hlc_micros: this.#stack.hlc,
      ...(touches && { last_modified_time_utc_sec: Math.floor(Date.now() / 1000) }),
    });
  }

  /** False when there was none: somebody else was quicker. */
  delete(id: string): boolean {
    return this.#records.delete(id);
  }

  #write(id: string, item: StackItem): StackItem {
    const { revision } = this.#records.put(id, item);
    return { ...item, latest_cache_id: revision.toString() };
  }
}

function isLink(url: string | undefined): url is string {
  return /^(https?|folder):\/\/./i.test(url ?? '');
}

export function stackIdOfItem(itemId: unknown): string {
  checkArgument(typeof itemId === 'string', 'file_id must be a text');
  return itemId.slice(0, itemId.indexOf('.'));
}

const textFields: Readonly<Record<string, keyof StackItem>> = {
  url_update: 'url',
  sort_key_update: 'sort_key',
  parent_section_id_update: 'parent_section_id',
  custom_name_update: 'custom_name',
  metadata_title_update: 'metadata_title',
};

/** An empty text clears a field; only an address and a sort key can't be empty. */
function apply(item: StackItem, { item_field: update }: StackItemUpdate, editor: string) {
  const tag = update?.['.tag'];
  if (tag === 'description_update') {
    const { type, content, last_modified_time_utc_sec } = update;
    const note = { type, content: String(content ?? ''), creator_email: editor };
    const modified = Number(last_modified_time_utc_sec) || Math.floor(Date.now() / 1000);
    return { ...item, description: { ...note, last_modified_time_utc_sec: modified } };
  }
  const field = textFields[tag];
  checkArgument(field, `An item has no field for "${tag}"`);
  const value = update[tag];
  checkArgument(typeof value === 'string', `${tag} must be a text`);
  const mayBeEmpty = field !== 'url' && field !== 'sort_key';
  checkArgument(value || mayBeEmpty, `${tag} can't be empty`);
  return { ...item, [field]: value };
}

/** Compares by code units, as sort keys are made for. */
export function compareKeys(one: string, other: string): number {
  return one < other ? -1 : Number(one > other);
}
