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

/** Which changes of sections are under way, and so which may begin: one for all sections, or one for each. */
export class SectionOperations {
  readonly #bySection = new Map<string, SectionOperation>();
  #allSections: SectionOperation | undefined;

  get isAnyActive(): boolean {
    return this.#allSections !== undefined || this.#bySection.size > 0;
  }

  canBegin(operation: SectionOperation): boolean {
    if (operation.scope === 'all-sections') return !this.isAnyActive;
    return !this.#allSections && !this.#bySection.has(operation.sectionId);
  }

  tryBegin(operation: SectionOperation): boolean {
    if (!this.canBegin(operation)) return false;
    if (operation.scope === 'section') this.#bySection.set(operation.sectionId, operation);
    else this.#allSections = operation;
    return true;
  }

  /** False when it isn't the active one, or no longer. */
  end(operation: SectionOperation): boolean {
    if (operation.scope === 'section') {
      if (this.#bySection.get(operation.sectionId) !== operation) return false;
      this.#bySection.delete(operation.sectionId);
    } else {
      if (this.#allSections !== operation) return false;
      this.#allSections = undefined;
    }
    return true;
  }
}
