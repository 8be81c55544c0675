import { deepEqual } from 'fast-equals';
import { useCallback, useEffect, useRef, useState } from 'react';
import type { StackItem } from '#api/records/stack.ts';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { logStackItemMetadataResult } from '#ui/features/stack-sharing/entry.ts';

const log = tagged('stack-item-metadata');

/** Milliseconds in which links that come into view are asked for together. */
const togetherMs = 100;

/**
 * Gives what is known of the links of some items. They change with each bit that the page is scrolled: what
 * was known of one stays, and one that only passes by isn't asked for.
 */
export function useLinksInView(
  items: readonly StackItem[],
): (item: StackItem) => UrlMetadata | undefined {
  const known = useRef(new Map<string, UrlMetadata>());
  const [, setNews] = useState({});
  const latest = useRef(items);
  useEffect(() => {
    latest.current = items;
  });
  const urls = items.flatMap(({ url }) => url || []).join('\n');

  useEffect(() => {
    if (!urls) return;
    const request = [...new Set(urls.split('\n'))].map((url) => ({ url }));
    let following: { unsubscribe(): void } | undefined;
    const timer = setTimeout(() => {
      following = followStream(() => get('url-metadata').metadataForUrls(request)).subscribe({
        next(metadata) {
          // Cards draw anew for another object.
          const news = Object.entries(metadata).filter(
            ([url, entry]) => !deepEqual(entry, known.current.get(url)),
          );
          for (const [url, entry] of news) {
            known.current.set(url, entry);
            const item = latest.current.find((one) => one.url === url);
            if (item) logStackItemMetadataResult(item, entry);
          }
          if (news.length > 0) setNews({});
        },
        error: (error: unknown) => log.warnLocal('Links show without their pictures', error),
      });
    }, togetherMs);
    return () => {
      clearTimeout(timer);
      following?.unsubscribe();
    };
  }, [urls]);

  return useCallback(({ url = '' }) => known.current.get(url), []);
}
