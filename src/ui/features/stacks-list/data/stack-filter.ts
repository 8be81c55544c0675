/*
 * Defines the filters of the stacks page and applies each in two ways: as an argument for the
 * cloud's list, and as a test on stacks already on the device. Both ways start from the same
 * number, so a new filter needs an entry in the numbers, the choices and both functions.
 */
import type { Stack, StackListFilter } from '#api/records/stack.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import {
  isPublishedStack,
  isSharedWithMeStack,
  isStackArchived,
  isStackOwner,
} from '#stack-model/stack.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Archive, Building, People, Person, Stack as StackGlyph } from '#ui/design/icons/glyphs.ts';

/** Numbers, since users' choices are stored. */
export const StackPageFilter = {
  all: 0,
  createdByMe: 1,
  sharedWithMe: 2,
  archived: 3,
  company: 4,
} as const;

export interface StackFilterChoice {
  /**
   * One of the numbers above. Renumbering would turn a stored choice into another filter.
   */
  value: number;
  labelKey: PlainMessageKey;
  /** What events call the filter. */
  name: string;
  icon: Glyph;
}

/** In the order of the page. */
export const stackFilters: readonly StackFilterChoice[] = [
  { value: 0, labelKey: 'all_stacks', name: 'all', icon: StackGlyph },
  { value: 4, labelKey: 'company_stack_filter', name: 'from_my_company', icon: Building },
  { value: 1, labelKey: 'created_by_me', name: 'created_by_me', icon: Person },
  { value: 2, labelKey: 'shared_with_me', name: 'shared_with_me', icon: People },
  { value: 3, labelKey: 'archived', name: 'archived', icon: Archive },
];

/** How the cloud is asked for them. */
export function serverFilterOf(filter: number): StackListFilter | undefined {
  if (filter === StackPageFilter.createdByMe) return { '.tag': 'created_by_me' };
  if (filter === StackPageFilter.sharedWithMe) return { '.tag': 'shared_with_me' };
  if (filter === StackPageFilter.archived) return { '.tag': 'archived' };
  // The company's stacks are those that were published, which the local test below checks too.
  if (filter === StackPageFilter.company) return { '.tag': 'published' };
  // All stacks, and a number that isn't known, ask for no filter.
  return undefined;
}

/** The same for stacks that are here already. */
export function passesStackFilter(stack: Stack, filter: number): boolean {
  // Comes first, because archived stacks belong to this filter alone: the user's own archived
  // stack passes 3, but neither 0 nor 1.
  if (filter === StackPageFilter.archived) return isStackArchived(stack);
  if (isStackArchived(stack)) return false;
  if (filter === StackPageFilter.createdByMe) return isStackOwner(stack);
  if (filter === StackPageFilter.sharedWithMe) return isSharedWithMeStack(stack);
  // What remains is 4, which needs a published stack, or 0 and unknown numbers, which let through
  // whatever isn't archived.
  return filter !== StackPageFilter.company || isPublishedStack(stack);
}
