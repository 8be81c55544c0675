import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { type LoadedSourceContent, loadSourceContent } from '#ui/features/sources/entry.ts';

/**
 * The texts of a session's sources. Each is loaded once, as soon as the source is there, and forgotten with
 * it.
 */
export class SourceContents {
  #entries = new Map<string, Promise<LoadedSourceContent>>();
  #loadingCount = 0;

  get isLoading(): boolean {
    return this.#loadingCount > 0;
  }

  follow(sources: readonly ChatSource[]): void {
    const before = this.#entries;
    this.#entries = new Map();
    for (const source of sources) {
      const uuid = getChatSourceUuid(source);
      if (uuid) this.#entries.set(uuid, before.get(uuid) ?? this.#load(uuid, source));
    }
  }

  /** In the order of the sources, as soon as the last one is there. */
  getAll(): Promise<LoadedSourceContent[]> {
    return Promise.all(this.#entries.values());
  }

  #load(uuid: string, source: ChatSource): Promise<LoadedSourceContent> {
    this.#loadingCount += 1;
    return loadSourceContent(uuid, source).finally(() => {
      this.#loadingCount -= 1;
    });
  }
}
