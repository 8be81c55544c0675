import { randomUUID } from 'node:crypto';
import { generateKeyBetween } from 'fractional-indexing';
import type { Stack, StackData, StackSection, StackSharedLink } from '#api/records/stack.ts';
import { CloudError } from '../cloud-error.ts';
import type { Store } from '../store/store.ts';

/** A stack as the cloud keeps it. What each user has of their own is a `StackUserRecord`. */
export interface StackRecord {
  /** "namespace_id": names the record in the store. */
  id: string;
  sharingId: string;
  sharingType?: NonNullable<Stack['sharing_type']>['.tag'];
  /** An account id. */
  owner: string;
  members: StackMember[];
  link: { access: LinkAccess; permission: 'read' | 'write' };
  /** Since when the whole team sees it, and who wanted that. */
  published?: { atMs: number; accountId: string };
  data: StackData;
  createdMs: number;
  modifiedMs: number;
  /** Microseconds since the epoch, and larger with every change. */
  hlc: number;
}

export type LinkAccess = NonNullable<StackSharedLink['access_level']>['.tag'];

/** The owner isn't one of them. */
export interface StackMember {
  subject: { kind: 'person'; email: string } | { kind: 'group'; id: string };
  permission: 'read' | 'write';
  addedMs: number;
}

/** What one user has of a stack for themselves. */
export interface StackUserRecord {
  isPinned?: boolean;
  pinnedSortKey?: string;
  pinnedMs?: number;
  isSubscribed?: boolean;
  visitedMs?: number;
  /** The user left a stack that they would still have through a group or a link. */
  hasLeft?: boolean;
  /** Time of the last change, as in `StackRecord`, but of what only this user sees. */
  hlc?: number;
}

export const defaultSectionId = 'default_stack_section';

export function newStackRecord(owner: string, data: StackData): StackRecord {
  const now = Date.now();
  return {
    // Numbers, as clients of other clouds may take them for such.
    id: `${now}${Math.floor(Math.random() * 1000)}`,
    sharingId: randomUUID(),
    owner,
    members: [],
    link: { access: 'invited', permission: 'read' },
    data: {
      creation_type: { '.tag': 'manual' },
      color_index: 0,
      ...data,
      section_data: { sections: withDefaultSection(data.section_data?.sections) },
    },
    createdMs: now,
    modifiedMs: now,
    hlc: now * 1000,
  };
}

/** Every stack has it, and without one its items would stand nowhere. */
export function withDefaultSection(sections: readonly StackSection[] = []): StackSection[] {
  if (sections.some(({ id }) => id === defaultSectionId)) return [...sections];
  const sort_key = generateKeyBetween(null, sections[0]?.sort_key || null);
  return [{ id: defaultSectionId, title: '', sort_key }, ...sections];
}

export function sectionsOf({ data }: StackRecord): StackSection[] {
  return withDefaultSection(data.section_data?.sections);
}

/** All stacks, under both of their ids. */
export class StackRecords {
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
  }

  find(id: string): StackRecord | undefined {
    const stacks = this.#store.records<StackRecord>('stack');
    const other = this.#store.records<string>('stack-by-sharing-id').get(id)?.value;
    return stacks.get(other ?? id)?.value;
  }

  /** The one that changed last comes first. */
  list(): StackRecord[] {
    return this.#store
      .records<StackRecord>('stack')
      .list()
      .map(({ value }) => value)
      .reverse();
  }

  put(stack: StackRecord): void {
    this.#store.records<StackRecord>('stack').put(stack.id, stack);
    const ids = this.#store.records<string>('stack-by-sharing-id');
    if (ids.get(stack.sharingId)?.value !== stack.id) ids.put(stack.sharingId, stack.id);
  }

  delete({ id, sharingId }: StackRecord): void {
    this.#store.records('stack').delete(id);
    this.#store.records('stack-by-sharing-id').delete(sharingId);
  }
}

export function stackNotFound(): CloudError {
  return new CloudError('stack_not_found', 404);
}
