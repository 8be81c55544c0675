/**
 * Which key each section has for as long as the page lives, while its id changes from a temporary to the
 * cloud's. A section that never had another id has that for its key.
 */
export class SectionKeys {
  readonly #keys = new Map<string, string>();
  readonly #ids = new Map<string, string>();

  /** Undefined as long as nobody has asked for it. */
  find(sectionId: string): string | undefined {
    return this.#keys.get(sectionId);
  }

  get(sectionId: string): string {
    const key = this.#keys.get(sectionId) ?? sectionId;
    if (!this.#keys.has(sectionId)) this.bind(key, sectionId);
    return key;
  }

  /** The newest id of a section. */
  idOf(key: string): string | undefined {
    return this.#ids.get(key);
  }

  /** The section with this key has this id from now on. Its former ones still lead to the key. */
  bind(key: string, sectionId: string): void {
    const other = this.#keys.get(sectionId);
    if (other !== undefined && other !== key) this.#ids.delete(other);
    this.#keys.set(sectionId, key);
    this.#ids.set(key, sectionId);
  }

  clear(): void {
    this.#keys.clear();
    this.#ids.clear();
  }
}
