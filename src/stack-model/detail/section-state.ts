import type { StackItem, StackSection } from '#api/records/stack.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import { itemsInSection } from './detail-entry.ts';
import {
  type SectionCreate,
  withDraftTitle,
  withoutTitleEdit,
  withPersistedTitle,
  withRefusedTitle,
  withServerSection,
  withTitleEdit,
} from './section-create.ts';
import { SectionKeys } from './section-keys.ts';
import { type SectionOperation, SectionOperations } from './section-operations.ts';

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
  | {
      type: 'editing';
      initialValue: string;
      /** What the section is called for everybody else meanwhile. */
      storedTitle: string;
      sessionId: number;
    }
  | { type: 'saving' };

/**
 * What a page knows of the section changes of one stack that are under way: a section that is being
 * made, one that is being deleted, and the title that is typed. Tells its listeners of each step.
 */
export class SectionState {
  readonly #keys = new SectionKeys();
  readonly #operations = new SectionOperations();
  readonly #listeners = new Set<() => void>();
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
    return this.#operations.isAnyActive;
  }

  subscribe(listener: () => void): () => void {
    this.#listeners.add(listener);
    return () => void this.#listeners.delete(listener);
  }

  getSectionKeyForId(sectionId: string): string {
    return this.#keys.get(sectionId);
  }

  getSectionIdForKey(key: string): string | undefined {
    return this.#keys.idOf(key);
  }

  /** The cloud has given a section another id. It keeps its key, and so what is typed for it. */
  takeSectionId(key: string, sectionId: string): void {
    const other = this.#keys.find(sectionId);
    // The section may be edited under the key that it has there by now.
    if (other === key || (other !== undefined && this.#titleEdit?.key !== key)) return;
    this.#keys.bind(key, sectionId);
    this.#changed();
  }

  canBeginSectionOperation(operation: SectionOperation): boolean {
    return this.#operations.canBegin(operation);
  }

  tryBeginSectionOperation(operation: SectionOperation): boolean {
    if (!this.#operations.tryBegin(operation)) return false;
    this.#changed();
    return true;
  }

  /** False when it isn't the active one, or no longer. */
  endSectionOperation(operation: SectionOperation): boolean {
    if (!this.#operations.end(operation)) return false;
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
      key,
      temporaryId,
      insertionIndex,
      operation,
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
    if (!create || (create.serverId === id && this.#keys.find(id) === key)) return;
    this.#keys.bind(key, id);
    this.#replaceCreate(withServerSection(create, id, serverSection));
  }

  /** False while an earlier title is on its way. */
  setSectionCreateDraftTitle(key: string, title: string): boolean {
    return this.#changeCreate(key, (create) => withDraftTitle(create, title));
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
    return this.#changeCreate(key, (create) => withPersistedTitle(create, persistedSection));
  }

  /** The title is the cloud's again. */
  markSectionCreateTitleFailed(key: string): boolean {
    return this.#changeCreate(key, withRefusedTitle);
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
    if (this.getSectionCreateByKey(key)) {
      return this.#changeCreate(key, (create) => withTitleEdit(create, ++this.#sessions));
    }
    const id = this.#keys.idOf(key) ?? key;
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
    if (this.#changeCreate(key, withoutTitleEdit)) return;
    if (this.#titleEdit?.key === key) {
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
      const storedTitle = initialValue;
      return {
        section,
        titleInteraction: { type: 'editing', initialValue, storedTitle, sessionId },
      };
    }
    const { protectedSection, titleEdit, titleState } = create;
    if (titleEdit) {
      const { initialValue, fallbackTitle, sessionId } = titleEdit;
      const storedTitle = fallbackTitle;
      const titleInteraction = { type: 'editing', initialValue, storedTitle, sessionId } as const;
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
      sectionId,
      deleteItems,
      sectionOperation,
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
    if (this.#create) {
      const { key, temporaryId, serverId } = this.#create;
      this.#keys.bind(key, temporaryId);
      if (serverId) this.#keys.bind(key, serverId);
    }
    this.#changed();
  }

  #beginAlone(operation: SectionOperation): SectionOperation {
    if (!this.tryBeginSectionOperation(operation)) {
      throw new Error('A section operation is already active for this stack');
    }
    return operation;
  }

  /** False when there is nothing to change. */
  #changeCreate(
    key: string,
    change: (create: SectionCreate) => SectionCreate | undefined,
  ): boolean {
    const create = this.getSectionCreateByKey(key);
    const changed = create && change(create);
    if (changed) this.#replaceCreate(changed);
    return changed !== undefined;
  }

  #replaceCreate(create: SectionCreate): void {
    this.#create = create;
    this.#changed();
  }

  #changed(): void {
    this.#version += 1;
    for (const listener of this.#listeners) listener();
  }
}
