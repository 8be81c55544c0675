import type { StackSection } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import {
  generateSectionKeyBetween,
  mergeFetchedCreatedSection,
  sectionsOf,
  withChangedSections,
  withSections,
} from '#stack-model/detail/section-list.ts';
import { generateOwnSortKeyBetween } from '#stack-model/sort-keys.ts';
import { isUsableShareId } from '#stack-model/stack.ts';
import { stackDetails } from '#ui/features/stacks/entry.ts';
import { updateSectionTexts } from './update-section.ts';

export interface NewSection {
  shareId: string;
  section: Pick<StackSection, 'title' | 'description' | 'layout'>;
  /** The section before it. At the end when absent, or gone. */
  afterSectionId?: string | undefined;
  /** Whether sections have keys for their order. */
  hasSortKeys: boolean;
  /** Shows it with an open field for its title: the cloud gets the given one until there is another. */
  beginTitleEdit?: boolean;
}

export interface CreatedSection {
  /** Names the section from its creation on, also before it has an id. See `SectionState`. */
  key: string;
  sectionId: string;
  sectionSortKey: string | undefined;
}

/**
 * Makes a section. It shows at once and goes again when the cloud refuses: then this fails. A title that
 * was typed meanwhile is stored right after.
 */
export async function createSectionV2(request: NewSection): Promise<CreatedSection> {
  const { shareId, afterSectionId, hasSortKeys, beginTitleEdit = false } = request;
  const sections = sectionsOf(stackDetails.getStackPreviewCacheData(shareId)?.stack);
  if (!isUsableShareId(shareId)) {
    throw new Error('V2 section creation requires a usable share ID');
  }
  if (!sections) throw new Error('V2 section creation requires Stack section data');
  const before = sections.findIndex(({ id }) => !!id && id === afterSectionId);
  const insertionIndex = before < 0 ? sections.length : before + 1;
  const title = request.section.title ?? '';
  const section = {
    ...request.section,
    title,
    ...(hasSortKeys && {
      // Others may add one here, too, and by its key each finds theirs again.
      sort_key: generateSectionKeyBetween(
        sections[insertionIndex - 1],
        sections[insertionIndex],
        generateOwnSortKeyBetween,
      ),
    }),
  };
  const state = stackDetails.getSectionState(shareId);
  const temporaryId = crypto.randomUUID();
  const key = state.beginSectionCreate({
    section: beginTitleEdit ? { ...section, title: '' } : section,
    temporaryId,
    insertionIndex,
    beginSectionTitleEdit: beginTitleEdit,
    editFallbackTitle: title,
  });
  let created: StackSection;
  try {
    const request = { stackId: shareId, section: { ...section, id: temporaryId } };
    const answer = await getp('stacks').createStackSection(request);
    const { id } = answer;
    if (!id) throw new Error('V2 section creation returned no server section ID');
    created = { ...section, ...answer, id };
    // The cloud gets it later, and gives it another id.
    if (id === temporaryId) void takeLateId(shareId, key, created);
    state.observeServerSectionForCreate(key, created);
  } catch (error) {
    state.abortSectionCreate(key);
    throw error;
  }
  await persistCreatedSectionTitle(shareId, key);
  return { key, sectionId: created.id ?? '', sectionSortKey: created.sort_key };
}

async function takeLateId(shareId: string, key: string, section: StackSection): Promise<void> {
  const stacks = getp('stacks');
  await stacks.untilTextsSettled(shareId);
  const id = await stacks.getSectionId(section.id ?? '');
  const state = stackDetails.getSectionState(shareId);
  // The section's title may still be typed, for the first time or again.
  state.observeServerSectionForCreate(key, { ...section, id });
  state.takeSectionId(key, id);
  showNewId(shareId, section.id, id);
  await stackDetails.invalidateStackCaches(shareId);
}

/** Until the stack is loaded again, its items have to find their section. */
function showNewId(shareId: string, before: string | undefined, id: string): void {
  if (!before || before === id) return;
  stackDetails.change(shareId, ({ stack, items, ...detail }) => ({
    ...detail,
    stack: stack && withChangedSections(stack, (one) => (one.id === before ? { ...one, id } : one)),
    items: items.map((item) =>
      item.parent_section_id === before ? { ...item, parent_section_id: id } : item,
    ),
  }));
}

/**
 * Stores the title that the user has typed for a section that is being made, once the cloud has it.
 * Answers false when the cloud refuses: the section has its former title then.
 */
export async function persistCreatedSectionTitle(shareId: string, key: string): Promise<boolean> {
  const state = stackDetails.getSectionState(shareId);
  const sectionId = state.getSectionCreateByKey(key)?.serverId;
  const title = sectionId && state.takeSectionCreateTitleForSaving(key);
  let isStored = true;
  if (title !== undefined && sectionId) {
    try {
      state.markSectionCreateTitlePersisted(
        key,
        await updateSectionTexts(shareId, sectionId, { title }),
      );
    } catch {
      isStored = false;
      state.markSectionCreateTitleFailed(key);
    }
  }
  endCreation(shareId);
  return isStored;
}

/** The section becomes one of the others as soon as the cloud has it and nobody names it any more. */
export function endCreation(shareId: string): void {
  const state = stackDetails.getSectionState(shareId);
  const create = state.activeSectionCreate;
  if (!create?.serverId || create.titleEdit) return;
  if (create.titleState.status === 'draft' || create.titleState.status === 'saving') return;
  const section = { ...create.protectedSection, id: create.serverId };
  stackDetails.changeStack(shareId, (stack) => {
    const currentSections = sectionsOf(stack) ?? [];
    const request = { activeCreate: create, currentSections, fetchedSections: [section] };
    return withSections(stack, mergeFetchedCreatedSection(request));
  });
  state.abortSectionCreate(create.key);
}
