import type { StackItem, StackSection } from '#api/records/stack.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import { itemsInSection } from './detail-entry.ts';

/** Only the very record that began an operation ends it. */
export type SectionOperation = Readonly<
  | {
      scope: 'section';
      type: 'section-title' | 'section-description' | 'section-layout';
      sectionId: string;
    }
  | {
      scope: 'all-sections';
      type:
        | 'section-title'
        | 'section-description'
        | 'section-layout'
        | 'section-reorder'
        | 'section-create'
        | 'section-delete';
      sectionId?: string;
    }
>;

export type SectionTitleState =
  { status: 'idle' } | { status: 'draft' | 'saving' | 'awaiting-preview-cache'; title: string };

/** A section that is being made. Replaced on every change. */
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

/** A section that is being deleted. Replaced on every change. */
export interface SectionDelete {
  type: 'delete';
  sectionId: string;
  /** False moves the section's items to the default section. */
  deleteItems: boolean;
  affectedItemCount: number;
  refresh: { status: 'pending' } | { status: 'refreshing'; revision: number };
  sectionOperation: SectionOperation;
}

export type TitleInteraction =
  { type: 'editing'; initialValue: string; sessionId: number } | { type: 'saving' };

/**
 * What a page knows of the section changes of one stack that are under way: which may begin, and
 * which key each section has for as long as the page lives, while its id changes from a temporary to
 * the cloud's.
 */
export class SectionState {
  readonly #keys = new Map<string, string>();
  readonly #ids = new Map<string, string>();
  readonly #operations = new Map<string, SectionOperation>();
  readonly #listeners = new Set<() => void>();
  #allSections: SectionOperation | undefined;
  #create: SectionCreate | undefined;
  #delete: SectionDelete | undefined;
  /** The one section whose title is typed. */
  #titleEdit: { key: string; sessionId: number } | undefined;
  #sessions = 0;
  #version = 0;

  /** Differs after each change. */
  get version(): number {
    return this.#version;
  }

  get activeSectionCreate(): SectionCreate | undefined {
    return this.#create;
  }

  get activeSectionDelete(): SectionDelete | undefined {
    return this.#delete;
  }

  get hasActiveSectionOperation(): boolean {
    return this.#allSections !== undefined || this.#operations.size > 0;
  }

  subscribe(listener: () => void): () => void {
    this.#listeners.add(listener);
    return () => void this.#listeners.delete(listener);
  }

  getSectionKeyForId(sectionId: string): string {
    const key = this.#keys.get(sectionId) ?? sectionId;
    if (!this.#keys.has(sectionId)) this.#bind(key, sectionId);
    return key;
  }

  getSectionIdForKey(key: string): string | undefined {
    return this.#ids.get(key);
  }

  /** The cloud has given a section another id. It keeps its key, and so what is typed for it. */
  takeSectionId(key: string, sectionId: string): void {
    const other = this.#keys.get(sectionId);
    // It may be edited under the key that it has there by now.
    if (other === key || (other !== undefined && this.#titleEdit?.key !== key)) return;
    if (other !== undefined) this.#ids.delete(other);
    this.#bind(key, sectionId);
    this.#changed();
  }

  canBeginSectionOperation(operation: SectionOperation): boolean {
    if (operation.scope === 'all-sections') return !this.hasActiveSectionOperation;
    return !this.#allSections && !this.#operations.has(operation.sectionId);
  }

  tryBeginSectionOperation(operation: SectionOperation): boolean {
    if (!this.canBeginSectionOperation(operation)) return false;
    if (operation.scope === 'section') this.#operations.set(operation.sectionId, operation);
    else this.#allSections = operation;
    this.#changed();
    return true;
  }

  /** False when it isn't the active one, or no longer. */
  endSectionOperation(operation: SectionOperation): boolean {
    if (operation.scope === 'section') {
      if (this.#operations.get(operation.sectionId) !== operation) return false;
      this.#operations.delete(operation.sectionId);
    } else {
      if (this.#allSections !== operation) return false;
      this.#allSections = undefined;
    }
    this.#changed();
    return true;
  }

  /** Answers the new section's key. */
  beginSectionCreate(request: {
    section: StackSection;
    temporaryId: string;
    insertionIndex: number;
    beginSectionTitleEdit?: boolean;
    editFallbackTitle?: string;
  }): string {
    const {
      section,
      temporaryId,
      insertionIndex,
      beginSectionTitleEdit: beginTitleEdit,
      editFallbackTitle,
    } = request;
    const operation = this.#beginAlone({ scope: 'all-sections', type: 'section-create' });
    const key = this.getSectionKeyForId(temporaryId);
    const initialValue = section.title ?? '';
    this.#create = {
      type: 'create',
      ...{ key, temporaryId, insertionIndex, operation },
      protectedSection: { ...section, id: temporaryId },
      serverSectionObserved: false,
      titleState: { status: 'idle' },
      ...(beginTitleEdit && {
        titleEdit: {
          initialValue,
          fallbackTitle: editFallbackTitle ?? initialValue,
          sessionId: ++this.#sessions,
        },
      }),
    };
    this.#changed();
    return key;
  }

  getSectionCreateByKey(key: string): SectionCreate | undefined {
    return this.#create?.key === key ? this.#create : undefined;
  }

  /** The cloud has made the section. What the user has typed since wins over its title. */
  observeServerSectionForCreate(key: string, serverSection: StackSection): void {
    if (!serverSection.id) throw new Error('Server section is missing an ID');
    const { id } = serverSection;
    const create = this.getSectionCreateByKey(key);
    if (!create || (create.serverId === id && this.#keys.get(id) === key)) return;
    const other = this.#keys.get(id);
    if (other !== undefined && other !== key) this.#ids.delete(other);
    this.#bind(key, id);
    const { titleState } = create;
    const title = titleState.status === 'idle' ? {} : { title: titleState.title };
    this.#replaceCreate({
      ...create,
      serverId: id,
      serverSectionObserved: true,
      baselineSection: { ...serverSection },
      protectedSection: { ...serverSection, ...title },
    });
  }

  /** False while an earlier title is on its way. */
  setSectionCreateDraftTitle(key: string, title: string): boolean {
    const create = this.getSectionCreateByKey(key);
    if (!create || !['idle', 'draft'].includes(create.titleState.status)) return false;
    const { titleEdit: _, ...rest } = create;
    this.#replaceCreate({
      ...rest,
      protectedSection: { ...create.protectedSection, title },
      titleState: { status: 'draft', title },
    });
    return true;
  }

  /** The title to send, if there is one. */
  takeSectionCreateTitleForSaving(key: string): string | undefined {
    const create = this.getSectionCreateByKey(key);
    if (create?.titleState.status !== 'draft') return undefined;
    const { title } = create.titleState;
    this.#replaceCreate({ ...create, titleState: { status: 'saving', title } });
    return title;
  }

  markSectionCreateTitlePersisted(key: string, persistedSection: StackSection): boolean {
    const create = this.getSectionCreateByKey(key);
    if (!create?.serverId || !create.baselineSection) return false;
    const { titleState, baselineSection, serverId: id } = create;
    if (titleState.status !== 'saving') return false;
    const { title } = titleState;
    const section = { ...baselineSection, ...persistedSection, id, title };
    this.#replaceCreate({
      ...create,
      baselineSection: section,
      protectedSection: section,
      titleState: { status: 'awaiting-preview-cache', title },
    });
    return true;
  }

  /** The title is the cloud's again. */
  markSectionCreateTitleFailed(key: string): boolean {
    const create = this.getSectionCreateByKey(key);
    if (create?.titleState.status !== 'saving') return false;
    const title = create.baselineSection?.title ?? '';
    this.#replaceCreate({
      ...create,
      protectedSection: { ...create.protectedSection, title },
      titleState: { status: 'idle' },
    });
    return true;
  }

  /** Ends the creation when the section is there, or won't ever be. */
  abortSectionCreate(key: string): void {
    const create = this.getSectionCreateByKey(key);
    if (!create) return;
    this.#create = undefined;
    if (!this.endSectionOperation(create.operation)) this.#changed();
  }

  isTemporarySectionIdInUse(sectionId: string): boolean {
    return this.#create?.temporaryId === sectionId;
  }

  /** False when another title is being typed or saved. */
  beginTitleEdit(key: string): boolean {
    const create = this.getSectionCreateByKey(key);
    if (create) {
      if (!['idle', 'draft'].includes(create.titleState.status)) return false;
      const initialValue = create.protectedSection.title ?? '';
      const titleEdit = { initialValue, fallbackTitle: initialValue, sessionId: ++this.#sessions };
      this.#replaceCreate({ ...create, titleEdit });
      return true;
    }
    const id = this.#ids.get(key) ?? key;
    const operation = { scope: 'section', type: 'section-title', sectionId: id } as const;
    if (
      !this.canBeginSectionOperation(operation) ||
      (this.#titleEdit && this.#titleEdit.key !== key)
    )
      return false;
    this.#titleEdit = { key, sessionId: ++this.#sessions };
    this.#changed();
    return true;
  }

  cancelSectionTitleEdit(key: string): void {
    const create = this.getSectionCreateByKey(key);
    if (create?.titleEdit) {
      const { titleEdit, ...rest } = create;
      const title = create.protectedSection.title || titleEdit.fallbackTitle;
      this.#replaceCreate({ ...rest, protectedSection: { ...create.protectedSection, title } });
    } else if (this.#titleEdit?.key === key) {
      this.#titleEdit = undefined;
      this.#changed();
    }
  }

  /** What a page shows of one section. */
  getSectionModel(
    key: string,
    section: StackSection | undefined,
  ): { section: StackSection | undefined; titleInteraction?: TitleInteraction } {
    const create = this.getSectionCreateByKey(key);
    if (!create) {
      if (this.#titleEdit?.key !== key) return { section };
      const { sessionId } = this.#titleEdit;
      const initialValue = section?.title ?? '';
      return { section, titleInteraction: { type: 'editing', initialValue, sessionId } };
    }
    const { protectedSection, titleEdit, titleState } = create;
    if (titleEdit) {
      const { initialValue, sessionId } = titleEdit;
      const titleInteraction = { type: 'editing', initialValue, sessionId } as const;
      return { section: protectedSection, titleInteraction };
    }
    return {
      section: protectedSection,
      ...(titleState.status === 'saving' && { titleInteraction: { type: 'saving' } }),
    };
  }

  beginSectionDelete(request: {
    sectionId: string;
    deleteItems: boolean;
    items: readonly StackItem[];
  }): SectionDelete {
    const { sectionId, deleteItems, items } = request;
    const sectionOperation = this.#beginAlone({
      scope: 'all-sections',
      type: 'section-delete',
      sectionId: requireNonEmpty(sectionId, 'sectionId'),
    });
    this.#delete = {
      type: 'delete',
      ...{ sectionId, deleteItems, sectionOperation },
      affectedItemCount: itemsInSection(items, sectionId).length,
      refresh: { status: 'pending' },
    };
    this.#changed();
    return this.#delete;
  }

  /** The record as it is from now on; undefined when another one is active. */
  markSectionDeleteRefreshing(
    deletion: SectionDelete,
    revision: number,
  ): SectionDelete | undefined {
    if (this.#delete !== deletion) return undefined;
    this.#delete = { ...deletion, refresh: { status: 'refreshing', revision } };
    this.#changed();
    return this.#delete;
  }

  /** Ends the deletion after its refresh, whether that failed or not. */
  endSectionDelete(deletion: SectionDelete | undefined = this.#delete): boolean {
    if (!deletion || this.#delete?.sectionOperation !== deletion.sectionOperation) return false;
    this.#delete = undefined;
    if (!this.endSectionOperation(deletion.sectionOperation)) this.#changed();
    return true;
  }

  /** After other sections have been loaded. The section that is being made keeps its key. */
  resetSectionKeys(): void {
    this.#keys.clear();
    this.#ids.clear();
    if (this.#create) {
      const { key, temporaryId, serverId } = this.#create;
      this.#bind(key, temporaryId);
      if (serverId) this.#bind(key, serverId);
    }
    this.#changed();
  }

  #beginAlone(operation: SectionOperation): SectionOperation {
    if (!this.tryBeginSectionOperation(operation)) {
      throw new Error('A section operation is already active for this stack');
    }
    return operation;
  }

  #replaceCreate(create: SectionCreate): void {
    this.#create = create;
    this.#changed();
  }

  #bind(key: string, sectionId: string): void {
    this.#keys.set(sectionId, key);
    this.#ids.set(key, sectionId);
  }

  #changed(): void {
    this.#version += 1;
    for (const listener of this.#listeners) listener();
  }
}
