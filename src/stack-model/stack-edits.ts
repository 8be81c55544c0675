import { deepEqual } from 'fast-equals';
import type { StackItem, StackItemFieldUpdate, StackItemUpdate } from '#api/records/stack.ts';

/**
 * Whose stack an edit is for: one that exists, or one that the first edit under a new id makes.
 * Whoever chose the request id hears by `stackMutationEvents` which stack it became.
 */
export type StackTarget =
  { type: 'nsId'; id: string /* `namespace_id` */ } | { type: 'requestId'; id: string };

/** A link to add. Absent fields aren't sent. */
export interface NewStackLink {
  /** Under which it is shown until the cloud has made the item: see `newTemporaryId`. */
  api_file_id?: string;
  url: string;
  /** Shown until the cloud has read the page behind the link. */
  metadata_title?: string;
  custom_name?: string;
  /** The default section when absent. */
  section_id?: string;
  /** The link's key after that of its section, see `joinSectionSortKey`. */
  sort_key?: string;
  id_3p?: string;
  branded_type?: string;
}

/** A link for people to read, and to put elsewhere. */
export function textOfLink({ url, custom_name, metadata_title }: NewStackLink): string {
  return [custom_name || metadata_title, url].filter(Boolean).join(' ');
}

/** What can be changed of an item. */
export type StackItemField = (typeof stackItemFields)[number];

export const stackItemFields = [
  'url',
  'sort_key',
  'parent_section_id',
  'description',
  'custom_name',
  'metadata_title',
] as const satisfies readonly (keyof StackItem)[];

/**
 * A change of one item: only the fields that it has. An empty text clears a field, but an item never
 * loses its address or its key: empty ones are left out.
 */
export type StackItemEdit = { api_file_id: string } & Partial<Pick<StackItem, StackItemField>>;

/** The fields that an edit changes, in the order in which the cloud gets them. */
export function pickShortcutFields(edit: StackItemEdit): Partial<Pick<StackItem, StackItemField>> {
  const fields = stackItemFields.filter((name) =>
    name === 'url' || name === 'sort_key' ? edit[name] : edit[name] != null,
  );
  return Object.fromEntries(fields.map((name) => [name, edit[name]]));
}

/** The edit without what the item has already. */
export function changedShortcutFields(edit: StackItemEdit, item: StackItem): StackItemEdit {
  const changes = Object.entries(pickShortcutFields(edit)).filter(
    ([name, value]) => !deepEqual(value, item[name as StackItemField] ?? ''),
  );
  return { api_file_id: edit.api_file_id, ...Object.fromEntries(changes) };
}

/** The edit as this user may make it: only its author changes a note. */
export function permittedEdit(
  edit: StackItemEdit,
  accountEmail: string | undefined,
): StackItemEdit {
  if (edit.description && edit.description.creator_email === accountEmail) return edit;
  const { description: _, ...rest } = edit;
  return rest;
}

/** The items with these changes; the same list when none of them is there. */
export function withItemEdits(
  items: readonly StackItem[],
  edits: readonly StackItemEdit[],
  hlcMicros: number,
): readonly StackItem[] {
  const changes = new Map(edits.map((edit) => [edit.api_file_id, pickShortcutFields(edit)]));
  const changesOf = ({ api_file_id = '' }: StackItem) => changes.get(api_file_id);
  if (!items.some(changesOf)) return items;
  return items.map((item) => {
    const changed = changesOf(item);
    return changed ? { ...item, ...changed, hlc_micros: hlcMicros } : item;
  });
}

/** The edit as the older routes take it. */
export function itemFieldUpdates(edit: StackItemEdit): StackItemUpdate[] {
  return Object.entries(pickShortcutFields(edit)).map(([name, value]) => ({
    item_field: tagged(`${name}_update`, value),
  }));
}

/** The edit as the `stacks_v2` routes take it. */
export function itemFieldUpdatesV2(edit: StackItemEdit): StackItemFieldUpdate[] {
  return Object.entries(pickShortcutFields(edit)).map(([name, value]) => ({
    item_id: edit.api_file_id,
    update: tagged(name, value),
  }));
}

function tagged(tag: string, value: StackItem[StackItemField]): StackItemUpdate['item_field'] {
  if (typeof value !== 'object') return { '.tag': tag, [tag]: value };
  const { type, last_modified_time_utc_sec, content, creator_email } = value;
  return { '.tag': tag, type, last_modified_time_utc_sec, content, creator_email };
}
