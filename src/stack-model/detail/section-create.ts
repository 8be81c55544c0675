import type { StackSection } from '#api/records/stack.ts';
import type { SectionOperation } from './section-operations.ts';

export type SectionTitleState =
  { status: 'idle' } | { status: 'draft' | 'saving' | 'awaiting-preview-cache'; title: string };

/**
 * A section that is being made. Replaced on every change: the functions below give the next record, or
 * nothing when that step can't follow now. The user may type its title before the cloud has made it;
 * what is typed wins over each answer until the cloud has refused it.
 */
export interface SectionCreate {
  type: 'create';
  key: string;
  temporaryId: string;
  serverId?: string;
  insertionIndex: number;
  /** As the page has to show it, whatever else arrives. */
  protectedSection: StackSection;
  /** The section as the cloud last had it. */
  baselineSection?: StackSection;
  serverSectionObserved: boolean;
  titleState: SectionTitleState;
  /** Present while its title is typed. */
  titleEdit?: { initialValue: string; fallbackTitle: string; sessionId: number };
  operation: SectionOperation;
}

/** The cloud has made the section. */
export function withServerSection(
  create: SectionCreate,
  serverId: string,
  serverSection: StackSection,
): SectionCreate {
  const { titleState } = create;
  const title = titleState.status === 'idle' ? {} : { title: titleState.title };
  return {
    ...create,
    serverId,
    serverSectionObserved: true,
    baselineSection: { ...serverSection },
    protectedSection: { ...serverSection, ...title },
  };
}

/** Not while an earlier title is on its way. */
export function withTitleEdit(create: SectionCreate, sessionId: number): SectionCreate | undefined {
  if (!mayTypeTitle(create)) return undefined;
  const initialValue = create.protectedSection.title ?? '';
  return { ...create, titleEdit: { initialValue, fallbackTitle: initialValue, sessionId } };
}

export function withoutTitleEdit(create: SectionCreate): SectionCreate | undefined {
  const { titleEdit, ...rest } = create;
  if (!titleEdit) return undefined;
  const title = create.protectedSection.title || titleEdit.fallbackTitle;
  return { ...rest, protectedSection: { ...create.protectedSection, title } };
}

/** Not while an earlier title is on its way. */
export function withDraftTitle(create: SectionCreate, title: string): SectionCreate | undefined {
  if (!mayTypeTitle(create)) return undefined;
  const { titleEdit: _, ...rest } = create;
  return {
    ...rest,
    protectedSection: { ...create.protectedSection, title },
    titleState: { status: 'draft', title },
  };
}

export function withPersistedTitle(
  create: SectionCreate,
  persistedSection: StackSection,
): SectionCreate | undefined {
  const { titleState, baselineSection, serverId: id } = create;
  if (!id || !baselineSection || titleState.status !== 'saving') return undefined;
  const { title } = titleState;
  const section = { ...baselineSection, ...persistedSection, id, title };
  return {
    ...create,
    baselineSection: section,
    protectedSection: section,
    titleState: { status: 'awaiting-preview-cache', title },
  };
}

/** The title is the cloud's again. */
export function withRefusedTitle(create: SectionCreate): SectionCreate | undefined {
  if (create.titleState.status !== 'saving') return undefined;
  const title = create.baselineSection?.title ?? '';
  return {
    ...create,
    protectedSection: { ...create.protectedSection, title },
    titleState: { status: 'idle' },
  };
}

function mayTypeTitle({ titleState }: SectionCreate): boolean {
  return titleState.status === 'idle' || titleState.status === 'draft';
}
