import PQueue from 'p-queue';
import { requestIdHeader } from '#api/route.ts';
import type { StackLinkMetadata } from '#api/routes/stacks.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import type { UrlMetadata } from './contract.ts';

type Api = Pick<ApiClient, 'callApiV2WithResponseHeaders'>;
type Trace = UrlMetadata['trace'][number];

const chunkSize = 25;
/** The id in a link to a shared file or folder. What stands behind it may differ between links. */
const linkIdPattern = /\/shared\/f[io]\/([^/?#]+)/i;

/** Never fails: what can't be fetched is missing. */
export type FetchUrlMetadata = (
  urls: readonly string[],
  isPublic: boolean,
) => Promise<UrlMetadata[]>;

export function createUrlMetadataFetcher(api: Api): FetchUrlMetadata {
  const entityCalls = new PQueue({ concurrency: buildSettings.linkMetadataConcurrency });

  return async (urls, isPublic) => {
    if (isPublic) return fetchPages(urls, isPublic);
    const traces = new Map<string, Trace[]>();
    const found = new Map<string, UrlMetadata>();
    const now = Date.now();
    await Promise.all(
      chunksOf(urls).map(async (chunk, chunkIndex) => {
        try {
          const { results, trace } = await entityCalls.add(() => fetchDocuments(chunk));
          for (const url of chunk) traces.set(url, [trace]);
          for (const entry of results.flatMap((result) => toEntry(result, now, trace))) {
            found.set(entry.url, entry);
          }
        } catch (error) {
          const message = 'Error calling stacksGetEntityMetadataByLinks';
          const details = { chunkIndex, chunkSize: chunk.length };
          reportLogOnlyError(ensureErrorObject(error), message, details);
        }
      }),
    );
    addAliases(urls, found);

    const unresolved = urls.filter((url) => !found.has(url));
    const withoutPreview = [...found.values()].filter(({ previewUrl }) => !previewUrl);
    const [pages, previews] = await Promise.all([
      fetchPages(unresolved, false),
      fetchPages(
        withoutPreview.map(({ url }) => url),
        false,
      ),
    ]);
    const wholeTrace = ({ url, trace }: UrlMetadata) => [...(traces.get(url) ?? []), ...trace];
    for (const page of pages) found.set(page.url, { ...page, trace: wholeTrace(page) });
    for (const page of previews) {
      const entry = found.get(page.url);
      const { thumbnailUrl } = page;
      if (entry && thumbnailUrl) {
        found.set(page.url, { ...entry, thumbnailUrl, trace: wholeTrace(page) });
      }
    }
    return [...found.values()];
  };

  async function fetchDocuments(urls: readonly string[]) {
    const source = 'stacksGetEntityMetadataByLinks';
    const { result, headers } = await api.callApiV2WithResponseHeaders(source, { urls: [...urls] });
    const trace = { source, traceId: headers[requestIdHeader] ?? '' };
    return { results: result.results ?? [], trace };
  }

  async function fetchPages(urls: readonly string[], isPublic: boolean): Promise<UrlMetadata[]> {
    if (urls.length === 0) return [];
    const source = isPublic ? 'stacksGetMetadataForPublicUrls' : 'stacksGetMetadataForUrls';
    const lastFetched = Date.now();
    try {
      const { result, headers } = await api.callApiV2WithResponseHeaders(
        source,
        { urls: [...urls] },
        isPublic ? 'app' : 'user',
      );
      const trace = [{ source, traceId: headers[requestIdHeader] ?? '' }];
      return (result.url_metadata ?? []).flatMap(({ url, title, favicon_url, thumbnail_url }) =>
        url
          ? {
              url,
              title: title ?? '',
              faviconUrl: favicon_url ?? '',
              thumbnailUrl: thumbnail_url ?? '',
              lastFetched,
              contentLastModifiedMs: null,
              previewUrl: null,
              trace,
            }
          : [],
      );
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), `Error calling ${source}`);
      return [];
    }
  }
}

function toEntry({ input, result }: StackLinkMetadata, now: number, trace: Trace): UrlMetadata[] {
  if (!input?.url || !result) return [];
  return [
    {
      url: input.url,
      ...(result.web_url && { webUrl: result.web_url }),
      title: result.title ?? '',
      faviconUrl: '',
      thumbnailUrl: '',
      uuid: result.entity_id?.uuid ?? '',
      summarizableStatus: result.summarizable_result?.status?.['.tag'],
      lastFetched: now,
      contentLastModifiedMs: result.updated_at ?? null,
      previewUrl: result.preview_url_result?.preview_url ?? null,
      trace: [trace],
    },
  ];
}

/** Links to the same shared file, of which the search may know only one. */
function addAliases(urls: readonly string[], found: Map<string, UrlMetadata>): void {
  const idOf = (url: string) => linkIdPattern.exec(url)?.[1];
  for (const url of urls) {
    const id = found.has(url) ? undefined : idOf(url);
    const entry = id && [...found.values()].find((known) => idOf(known.url) === id);
    if (entry) found.set(url, { ...entry, url });
  }
}

function chunksOf(urls: readonly string[]): string[][] {
  const count = Math.ceil(urls.length / chunkSize);
  return Array.from({ length: count }, (_, index) =>
    urls.slice(index * chunkSize, (index + 1) * chunkSize),
  );
}
