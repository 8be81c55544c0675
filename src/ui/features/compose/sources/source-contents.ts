import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

export type SourceContentError = 'request_failed' | 'cannot_find_content' | 'no_body_content';

/** What the assistant can read of a source. */
export type LoadedSource =
  | { state: 'loaded'; source: ChatSource; content: string }
  | { state: 'error'; source: ChatSource; error: SourceContentError };

const log = tagged('SourceContents');

/**
 * The texts of a session's sources. Each is loaded once, as soon as the source is there, and forgotten with
 * it.
 */
export class SourceContents {
  #entries = new Map<string, { source: ChatSource; loading: Promise<LoadedSource> }>();
  #loadingCount = 0;

  get isLoading(): boolean {
    return this.#loadingCount > 0;
  }

  follow(sources: readonly ChatSource[]): void {
    const before = this.#entries;
    this.#entries = new Map();
    for (const source of sources) {
      const uuid = getChatSourceUuid(source);
      if (uuid) this.#entries.set(uuid, before.get(uuid) ?? this.#start(uuid, source));
    }
  }

  /** In the order of the sources. */
  getAll(): Promise<LoadedSource[]> {
    return Promise.all([...this.#entries.values()].map(({ loading }) => loading));
  }

  #start(uuid: string, source: ChatSource) {
    this.#loadingCount += 1;
    const loading = loadSourceContent(uuid, source).finally(() => {
      this.#loadingCount -= 1;
    });
    return { source, loading };
  }
}

/** Never fails: what went wrong stands in the answer. */
export async function loadSourceContent(uuid: string, source: ChatSource): Promise<LoadedSource> {
  if (source.type === 'local_file_content') {
    return { state: 'loaded', source, content: source.content ?? '' };
  }
  const messages = source.type === 'vesk_search_result' ? readMessages(source.searchResult) : '';
  if (messages) return { state: 'loaded', source, content: messages };
  const result = await fetchLinkContent(uuid);
  return typeof result === 'string'
    ? { state: 'loaded', source, content: result }
    : { state: 'error', source, error: result.error };
}

/** Of a chat in another app, a line for each message. */
function readMessages(result: { branded_type?: unknown; messages?: unknown }): string {
  if (result.branded_type !== 'SlackMessage' || !Array.isArray(result.messages)) return '';
  return result.messages
    .map(({ body, sender }: { body?: unknown; sender?: { display_name?: string } }) => {
      const text = typeof body === 'string' ? body.trim() : '';
      return text && `[${sender?.display_name || 'Unknown sender'}] ${text}`;
    })
    .filter(Boolean)
    .join('\n');
}

async function fetchLinkContent(uuid: string): Promise<string | { error: SourceContentError }> {
  try {
    const { results } = await getp('hvk-api').callApiV2('nzqGetLinkMetadata', {
      url_or_uuids: [{ link_type: { '.tag': 'uuid', uuid } }],
      include_body: true,
    });
    const [result] = results ?? [];
    if (!result) {
      void log.warnRemoteNoPii('no results in nzqGetLinkMetadata response');
      return { error: 'cannot_find_content' };
    }
    const text = result.body?.blob_content?.raw;
    if (!text) {
      void log.warnRemoteNoPii('no body content in nzqGetLinkMetadata response');
      return { error: 'no_body_content' };
    }
    void log.infoRemoteNoPii(`fetched content for ${uuid}: ${text.length} chars`);
    return text;
  } catch (error) {
    void log.errorRemoteNoPii('failed to call nzqGetLinkMetadata', error);
    return { error: 'request_failed' };
  }
}
