import { useQuery } from '@tanstack/react-query';
import { filter, firstValueFrom, fromEvent, map, takeUntil } from 'rxjs';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';

const log = tagged('url-metadata');

/** Milliseconds. The service behind it keeps what it knows, and renews it. */
const keptForMs = 5 * 60_000;

/** What is known of a link; `data` is null for one that nobody knows. */
export function useUrlMetadata(url: string | null | undefined) {
  return useQuery({
    queryKey: ['urlMetadata', url],
    queryFn: ({ signal }) => fetchUrlMetadata(url ?? '', signal),
    enabled: Boolean(url),
    staleTime: keptForMs,
    gcTime: keptForMs,
  });
}

async function fetchUrlMetadata(url: string, signal: AbortSignal): Promise<UrlMetadata | null> {
  // What follows may be the key to a shared document.
  const [loggedUrl] = url.split(/[?#]/, 1);
  log.infoLocal('metadataForUrls fetch start', loggedUrl);
  try {
    const entry$ = get('url-metadata')
      .metadataForUrls([{ url }])
      .pipe(
        // The first answer has only what was known before.
        map((entries) => entries[url]),
        filter((entry) => entry !== undefined),
        takeUntil(fromEvent(signal, 'abort')),
      );
    const entry = await firstValueFrom(entry$, { defaultValue: null });
    if (entry) log.infoLocal('metadataForUrls fetch done', loggedUrl, entry.uuid);
    else log.infoLocal('metadataForUrls completed without entry', loggedUrl);
    return entry;
  } catch (error) {
    log.errorLocal('metadataForUrls fetch error', loggedUrl, error);
    throw error;
  }
}
