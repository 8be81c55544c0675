import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { PageResult } from '../driver/page-result.ts';

/** By the address of the film: where its list of frames is. */
type ScrubberThumbsMap = Readonly<Record<string, string>>;

const log = tagged('scrubber-thumbs');
const noThumbs: ScrubberThumbsMap = {};

export function isVideoResult({ fileTypeInfo }: PageResult): boolean {
  return fileTypeInfo?.id === 'video';
}

/**
 * Finds the frames of all films among the results, with one question for each change of the list. Films
 * that were asked about already are left out; those whose question has failed come along with the next.
 */
export function useScrubberThumbs(results: readonly PageResult[]): ScrubberThumbsMap {
  const queryClient = useQueryClient();
  const [thumbs, setThumbs] = useState(noThumbs);
  const asked = useRef(new Set<string>());
  useEffect(() => {
    const urls = results.filter(isVideoResult).flatMap(({ url }) => url ?? []);
    const wanted = [...new Set(urls)].filter((url) => !asked.current.has(url)).sort();
    if (wanted.length === 0) return;
    for (const url of wanted) asked.current.add(url);
    queryClient
      .fetchQuery({
        queryKey: ['scrubberThumbs', wanted.join(',')],
        queryFn: () => fetchScrubberThumbs(wanted),
        staleTime: Number.POSITIVE_INFINITY,
        gcTime: 10 * 60_000,
      })
      .then((found) => setThumbs((known) => ({ ...known, ...found })))
      .catch((error: unknown) => {
        for (const url of wanted) asked.current.delete(url);
        log.debugLocal('Failed to fetch scrubber thumbs for video results', error);
      });
  }, [results, queryClient]);
  return thumbs;
}

async function fetchScrubberThumbs(urls: readonly string[]): Promise<ScrubberThumbsMap> {
  const { results = [] } = await getp('hvk-api').callApiV2('previewsGetPreviewDataBatch', {
    files: urls.map((url) => ({ url })),
    scrubber_resolution: { '.tag': 'res_248_140' },
  });
  log.debugLocal(`Fetched scrubber thumbs for ${results.length} new videos`);
  return Object.fromEntries(
    // The answers stand in the order of the questions.
    results.flatMap(({ preview }, index) => {
      const { content } = preview ?? {};
      const address = content?.['.tag'] === 'video' && content.thumb_scrubber_vtt_url;
      const url = urls[index];
      return url && typeof address === 'string' ? [[url, address]] : [];
    }),
  );
}
