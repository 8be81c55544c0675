import { useQuery } from '@tanstack/react-query';
import PQueue from 'p-queue';
import { useCallback } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import { parseScrubberVtt, type ScrubberThumbEntry } from '#runtime/text/parse-scrubber-vtt.ts';

const log = tagged('scrubber-thumbs');

/** So many lists are loaded at a time, those further up the page first. */
const queue = new PQueue({ concurrency: 4 });

const noFrames: readonly ScrubberThumbEntry[] = [];

/**
 * The frames of a film.
 *
 * @param position of the film on the page.
 */
export function useScrubberFrames(vttUrl: string | undefined, position = 0) {
  const { data: entries = noFrames, isError } = useQuery({
    queryKey: ['scrubberThumbsVtt', vttUrl],
    queryFn: ({ signal }) =>
      queue.add(() => fetchFrames(vttUrl ?? '', signal), { priority: -position, signal }),
    enabled: vttUrl !== undefined,
    staleTime: 10 * 60_000,
    gcTime: 30 * 60_000,
  });
  /** The frame that is shown at a time, in seconds. */
  const getThumbnail = useCallback(
    (time: number) => entries.findLast(({ startTime }) => startTime <= time) ?? entries[0],
    [entries],
  );
  return { entries, getThumbnail, isError };
}

async function fetchFrames(vttUrl: string, signal: AbortSignal): Promise<ScrubberThumbEntry[]> {
  const response = await fetch(vttUrl, { signal });
  if (!response.ok) throw new Error(`Failed to fetch VTT: ${response.status}`);
  const entries = parseScrubberVtt(await response.text());
  log.debugLocal(`Parsed ${entries.length} scrubber thumb entries`);
  return entries;
}
