import type { StackSection } from '#api/records/stack.ts';
import { sectionsOf, withSections } from '#stack-model/detail/section-list.ts';
import { confirmWhenSettled, stackDetails } from '#ui/features/stacks/entry.ts';
import type { SectionResult } from './section-result.ts';
import { updateSectionTexts } from './update-section.ts';

export type SectionTextName = 'title' | 'description';

export interface SectionTextChange {
  shareId: string;
  /** Names the section, also one without an id. See `SectionState`. */
  key: string;
  name: SectionTextName;
  text: string;
  /**
   * Stores it where sections can't be changed one by one, and answers whether that went well. Then no
   * other section may change meanwhile.
   */
  changeList?: ((sectionId: string) => Promise<boolean>) | undefined;
}

/** Changes a text of a section. It shows at once; when the cloud refuses, what it was comes back. */
export async function updateSectionTextField(change: SectionTextChange): Promise<SectionResult> {
  const { shareId, key, name, text, changeList } = change;
  const state = stackDetails.getSectionState(shareId);
  const sectionId = state.getSectionIdForKey(key) ?? key;
  const before = findSection(shareId, sectionId);
  if (!before) return { status: 'blocked', reason: 'invalid-section' };
  const type = name === 'title' ? 'section-title' : 'section-description';
  const operation = changeList
    ? ({ scope: 'all-sections', type } as const)
    : ({ scope: 'section', type, sectionId } as const);
  if (!state.tryBeginSectionOperation(operation))
    return { status: 'blocked', reason: 'operation-active' };
  try {
    if (changeList) {
      return (await changeList(sectionId))
        ? { status: 'succeeded' }
        : { status: 'failed', reason: 'request' };
    }
    const shown = stackDetails.showSection(shareId, before, { [name]: text });
    try {
      const answered = await updateSectionTexts(shareId, sectionId, { [name]: text });
      confirmWhenSettled(shareId, shown);
      changeSection(shareId, sectionId, (section) =>
        section[name] === text ? { ...section, [name]: answered[name] } : section,
      );
      return { status: 'succeeded' };
    } catch (error) {
      shown.undo();
      return { status: 'failed', reason: 'request', error };
    }
  } finally {
    state.endSectionOperation(operation);
  }
}

export function findSection(shareId: string, sectionId: string): StackSection | undefined {
  return sectionsOf(stackDetails.getStackPreviewCacheData(shareId)?.stack)?.find(
    ({ id }) => id === sectionId,
  );
}

/** Shows a section of the page's stack in another way. The same object changes nothing. */
export function changeSection(
  shareId: string,
  sectionId: string,
  change: (section: StackSection) => StackSection,
): void {
  stackDetails.changeStack(shareId, (stack) => {
    const sections = sectionsOf(stack) ?? [];
    const changed = sections.map((one) => (one.id === sectionId ? change(one) : one));
    return changed.every((one, index) => one === sections[index])
      ? stack
      : withSections(stack, changed);
  });
}
