/*
 * Gets the text of a source, from the source itself if it carries any, otherwise from the cloud by
 * its uuid. `loadSourceContent` tries these in turn and wraps the outcome together with the
 * source. `fetchLinkContent` does the cloud part and is also called directly when a message's
 * links are resolved. Failed requests come back as values, so callers look for `error` or
 * `content` instead of catching.
 */
import type { ChatSource } from '#chat-model/chat-source.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

/** "request_failed" may pass; the others mean that there is nothing to read. */
export type SourceContentError = 'request_failed' | 'cannot_find_content' | 'no_body_content';

/** What the assistant can read of a source. */
export type LoadedSourceContent =
  | { state: 'loaded'; source: ChatSource; content: string }
  | { state: 'error'; source: ChatSource; error: SourceContentError };

const log = tagged('source-contents');

/** Never fails: what went wrong stands in the answer. */
export async function loadSourceContent(
  uuid: string,
  source: ChatSource,
): Promise<LoadedSourceContent> {
  const content = ownTextOf(source);
  // Compared with undefined on purpose: an empty text counts as loaded and asks nothing of the
  // cloud.
  if (content !== undefined) return { state: 'loaded', source, content };
  const fetched = await fetchLinkContent(uuid);
  return 'error' in fetched
    ? { state: 'error', source, error: fetched.error }
    : { state: 'loaded', source, content: fetched.content };
}

/** Undefined for a source that is only named. */
function ownTextOf(source: ChatSource): string | undefined {
  switch (source.type) {
    case 'local_file_content':
      // A local file without content yields an empty text, so its uuid is never looked up in the
      // cloud.
      return source.content ?? '';
    case 'browser_tab_cache':
    case 'browser_tab_snapshot':
      return source.body;
    case 'vesk_search_result':
      // Messages without any text give an empty string, which becomes undefined here so that the
      // cloud is asked instead.
      return source.searchResult.branded_type === 'SlackMessage'
        ? readMessages(source.searchResult.messages) || undefined
        : undefined;
    default:
      return undefined;
  }
}

/** A line for each message of a talk in another app. */
function readMessages(messages: readonly Record<string, unknown>[] = []): string {
  return messages
    .flatMap(({ body, sender }) => {
      // A body of " Hi " from Ana becomes "[Ana] Hi"; one that is blank or no string leaves no
      // line.
      const text = typeof body === 'string' && body.trim();
      const { display_name: name } = (sender ?? {}) as { display_name?: string };
      return text ? [`[${name || 'Unknown sender'}] ${text}`] : [];
    })
    .join('\n');
}

export async function fetchLinkContent(
  uuid: string,
): Promise<{ content: string } | { error: SourceContentError }> {
  try {
    const { results } = await getp('hvk-api').callApiV2('nzqGetLinkMetadata', {
      url_or_uuids: [{ link_type: { '.tag': 'uuid', uuid } }],
      include_body: true,
    });
    // One uuid was asked for, so only the first result matters.
    const [result] = results ?? [];
    if (!result) {
      log.warnRemoteNoPii('no results in nzqGetLinkMetadata response');
      return { error: 'cannot_find_content' };
    }
    const content = result.body?.blob_content?.raw;
    // An empty text counts as missing too, so `content` is never empty.
    if (!content) {
      log.warnRemoteNoPii('no body content in nzqGetLinkMetadata response');
      return { error: 'no_body_content' };
    }
    log.infoRemoteNoPii(`fetched content for ${uuid}: ${content.length} chars`);
    return { content };
  } catch (error) {
    log.errorRemoteNoPii('failed to call nzqGetLinkMetadata', error);
    return { error: 'request_failed' };
  }
}
