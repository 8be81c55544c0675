import type { SearchHit } from '#api/records/search-hit.ts';
import {
  type ChatSource,
  getChatSourceTitle,
  getChatSourceUrl,
  type RecommendedSource,
} from '#chat-model/chat-source.ts';
import type { Translation } from '#i18n/i18n.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { camelCased } from '#runtime/camel-cased.ts';
import { formatFileSize } from '#runtime/text/file-size.ts';
import type { ShownResult } from '#ui/features/results/entry.ts';

/** What the search knows of a source; undefined for one that it has not found. */
export function toShownResult(source: ChatSource): ShownResult | undefined {
  switch (source.type) {
    case 'vesk_search_result':
      return hitToShownResult(source.searchResult);
    case 'tessel_search_result': {
      const { uuid = '', title = '' } = source.searchResult;
      return { ...source.searchResult, uuid, title };
    }
    case 'recommendation': {
      // What the search recommends brings more than messages take along.
      const recommendation: RecommendedSource & Partial<ShownResult> = source.recommendation;
      return { ...recommendation, previewUrl: recommendation.previewUrl ?? null };
    }
    default:
      return undefined;
  }
}

function hitToShownResult(hit: SearchHit): ShownResult {
  return {
    ...(camelCased(hit) as ShownResult),
    uuid: hit.uuid ?? '',
    title: hit.title ?? '',
    id3p: hit.id_3p ?? null,
    providerUpdateAtMs: hit.provider_updated_at_ms ?? null,
  };
}

/** Messages have no title of their own: they are named after who wrote them, or where. */
export function nameOfSource(source: ChatSource): string {
  if (source.type === 'kqz_file' || source.type === 'kqz_folder') return source.name ?? '';
  const title = getChatSourceTitle(source);
  if (title) return title;
  const { sender, creator, channel } = toShownResult(source) ?? {};
  return (
    sender?.displayName || creator?.displayName || channel?.name || getChatSourceUrl(source) || ''
  );
}

/** Short facts about a source that the search has not found. */
export function factsOfSource(source: ChatSource, { t }: Translation): string[] {
  switch (source.type) {
    case 'local_file_content':
    case 'kqz_file':
      return source.fileSize === undefined ? [] : [formatFileSize(source.fileSize, t)];
    case 'browser_tab_cache':
    case 'browser_tab_snapshot': {
      const { url, lastAccessed } = source.tabInfo;
      return [...siteOf(url), ...(lastAccessed ? [formatTimeAgo(lastAccessed, shortTime)] : [])];
    }
    default:
      return siteOf(getChatSourceUrl(source));
  }
}

const shortTime = { abbreviateTime: true, abbreviateDate: true };

export function siteOf(url: string | undefined): string[] {
  const site = url && URL.parse(url)?.hostname.replace(/^www\./, '');
  return site ? [site] : [];
}
