import { useEffect, useMemo, useState } from 'react';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { type LoadedSourceContent, loadSourceContent } from '#ui/features/sources/entry.ts';

export type SourceContent = LoadedSourceContent | { state: 'loading'; source: ChatSource };

/** By the sources' ids, in their order. */
export type SourceContents = ReadonlyMap<string, SourceContent>;

/** The texts of the sources, each loaded once, as soon as it is among them. */
export function useSourceContents(sources: readonly ChatSource[]) {
  const [cache] = useState(() => new SourceCache());
  const [contents, setContents] = useState<SourceContents>(() => new Map());
  useEffect(() => {
    cache.onChange = setContents;
    return () => {
      cache.onChange = () => {};
    };
  }, [cache]);
  useEffect(() => cache.follow(sources), [cache, sources]);
  return useMemo(() => ({ contents, whenLoaded: cache.whenLoaded }), [contents, cache]);
}

class SourceCache {
  onChange: (contents: SourceContents) => void = () => {};
  #loads = new Map<string, Promise<void>>();
  #contents = new Map<string, SourceContent>();

  follow(sources: readonly ChatSource[]): void {
    const before = this.#contents;
    const loadsBefore = this.#loads;
    this.#contents = new Map();
    this.#loads = new Map();
    for (const source of sources) {
      const uuid = getChatSourceUuid(source);
      if (!uuid) continue;
      this.#contents.set(uuid, before.get(uuid) ?? { state: 'loading', source });
      this.#loads.set(uuid, loadsBefore.get(uuid) ?? this.#load(uuid, source));
    }
    this.onChange(new Map(this.#contents));
  }

  /** Resolves to the texts when none of them is on its way any longer. */
  readonly whenLoaded = async (): Promise<SourceContents> => {
    await Promise.all(this.#loads.values());
    return this.#contents;
  };

  async #load(uuid: string, source: ChatSource): Promise<void> {
    const content = await loadSourceContent(uuid, source);
    // The source may have been taken away meanwhile.
    if (!this.#contents.has(uuid)) return;
    this.#contents.set(uuid, content);
    this.onChange(new Map(this.#contents));
  }
}
