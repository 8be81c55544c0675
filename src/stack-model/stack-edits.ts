import type { StackItem } from '#api/records/stack.ts';

/**
 * Whose stack an edit is for: one that exists, or one that the first edit under a new id makes.
 * Whoever chose the request id hears by `stackMutationEvents` which stack it became.
 */
export type StackTarget =
  { type: 'nsId'; id: string /* `namespace_id` */ } | { type: 'requestId'; id: string };

/** A link to add. Absent fields aren't sent. */
export interface NewStackLink {
  url: string;
  /** Shown until the cloud has read the page behind the link. */
  metadata_title?: string;
  custom_name?: string;
  /** The default section when absent. */
  section_id?: string;
  /** With the key of its section, see `joinSectionSortKey`. */
  sort_key?: string;
  id_3p?: string;
  branded_type?: string;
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
