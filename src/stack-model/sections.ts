import type { Stack, StackItem, StackSection } from '#api/records/stack.ts';
import type { RouteArgument } from '#api/route-table.ts';
import {
  compareSortKeys,
  generateSortKeyBetween,
  generateSortKeysBetween,
  isValidSortKey,
} from './sort-keys.ts';

/** Every stack has this section, first and without a title. Items without a section belong to it. */
export const defaultSectionId = 'default_stack_section';

export function sectionIdOrDefault({
  parent_section_id,
}: Pick<StackItem, 'parent_section_id'>): string {
  return parent_section_id || defaultSectionId;
}

/** What a new stack begins with. */
export function defaultSectionData(): { sections: StackSection[] } {
  const section = { id: defaultSectionId, title: '', sort_key: generateSortKeyBetween() };
  return { sections: [section] };
}

export function newStackSection(title: string): StackSection {
  return { id: crypto.randomUUID(), title };
}

/** What can be changed of a section by itself. An empty text counts, an absent field stays. */
export type SectionFields = Pick<StackSection, (typeof sectionFields)[number]>;
export type SectionEdit = { id: string } & SectionFields;

const sectionFields = ['title', 'description', 'layout', 'sort_key'] as const;

/** The changes as the cloud takes them. */
export function buildSectionFieldUpdates(
  changes: SectionFields,
): RouteArgument<'stacksV2UpdateSection'>['updates'] {
  return sectionFields.flatMap((name) => {
    const value = changes[name];
    const tag = `${name}_update` as const;
    return value === undefined ? [] : [{ field: { '.tag': tag, [tag]: value } }];
  });
}

/** The stack with an edited section. A new one is added where its key says, or else at the end. */
export function withSectionEdit(stack: Stack, edit: SectionEdit, isNew: boolean): Stack {
  const before = stack.stack_data?.section_data?.sections ?? [];
  const isThere = before.some(({ id }) => id === edit.id);
  if (!isThere && !isNew) return stack;
  const place = before.findIndex(
    ({ sort_key }) => edit.sort_key && sort_key && compareSortKeys(sort_key, edit.sort_key) > 0,
  );
  const sections = isThere
    ? before.map((section) => (section.id === edit.id ? { ...section, ...edit } : section))
    : before.toSpliced(place < 0 ? before.length : place, 0, edit);
  return { ...stack, stack_data: { ...stack.stack_data, section_data: { sections } } };
}

/**
 * The sections in the same order with keys that say so. Only those change that have to; the list
 * itself comes back when none has.
 */
export function repairSectionSortKeys(sections: readonly StackSection[]): readonly StackSection[] {
  const repaired: StackSection[] = [];
  let last: string | undefined;
  while (repaired.length < sections.length) {
    const start = repaired.length;
    const kept = sections.findIndex(
      ({ sort_key }, index) => index >= start && isKeyAfter(sort_key, last),
    );
    const end = kept < 0 ? sections.length : kept;
    const keys = generateSortKeysBetween(last, sections[kept]?.sort_key, end - start);
    repaired.push(
      ...sections
        .slice(start, end)
        .map((section, index) => ({ ...section, sort_key: keys[index] })),
      ...sections.slice(end, end + 1),
    );
    last = repaired.at(-1)?.sort_key;
  }
  return repaired.every((section, index) => section === sections[index]) ? sections : repaired;
}

function isKeyAfter(key: string | undefined, last: string | undefined): boolean {
  return isValidSortKey(key) && (last === undefined || compareSortKeys(key, last) > 0);
}
