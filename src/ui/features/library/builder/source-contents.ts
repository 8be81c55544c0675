import { useEffect, useMemo, useState } from 'react';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

/** "request_failed" may pass; the others mean that there is nothing to read. */
export type SourceError = 'request_failed' | 'cannot_find_content' | 'no_body_content';

export type SourceContent =
  | { state: 'loading'; source: ChatSource }
  | { state: 'loaded'; source: ChatSource; content: string }
  | { state: 'error'; source: ChatSource; error: SourceError };

/** By the sources' ids, in their order. */
export type SourceContents = ReadonlyMap<string, SourceContent>;

const log = tagged('library/source-contents');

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

  /** The texts when none of them is on its way any longer. */
  readonly whenLoaded = async (): Promise<SourceContents> => {
    await Promise.all(this.#loads.values());
    return this.#contents;
  };

  async #load(uuid: string, source: ChatSource): Promise<void> {
    const content = await loadSourceContent(uuid, source);
    // It may have been taken away meanwhile.
    if (!this.#contents.has(uuid)) return;
    this.#contents.set(uuid, content);
    this.onChange(new Map(this.#contents));
  }
}

async function loadSourceContent(uuid: string, source: ChatSource): Promise<SourceContent> {
  if (source.type === 'local_file_content') {
    return { state: 'loaded', source, content: source.content };
  }
  const failed = (error: SourceError): SourceContent => ({ state: 'error', source, error });
  try {
    const { results } = await getp('hvk-api').callApiV2('nzqGetLinkMetadata', {
      url_or_uuids: [{ link_type: { '.tag': 'uuid', uuid } }],
      include_body: true,
    });
    const [result] = results ?? [];
    if (!result) return failed('cannot_find_content');
    const content = result.body?.blob_content?.raw;
    return content ? { state: 'loaded', source, content } : failed('no_body_content');
  } catch (error) {
    void log.errorRemoteNoPii('failed to call nzqGetLinkMetadata', error);
    return failed('request_failed');
  }
}
