import { useEffect, useState } from 'react';
import { parseScrubberVtt, type ScrubberThumbEntry } from '#runtime/text/parse-scrubber-vtt.ts';
import { contentFetcher } from '../../queries/content-fetcher.ts';

export interface ThumbnailTrack {
  state: 'requesting' | 'failed' | 'image_loaded';
  frames: readonly ScrubberThumbEntry[];
}

const requesting: ThumbnailTrack = { state: 'requesting', frames: [] };

/** Small pictures of a film, side by side on sheets. Undefined where there are none. */
export function useThumbnailTrack(
  address: string | undefined,
  onEnd: (isLoaded: boolean) => void,
): ThumbnailTrack | undefined {
  const [track, setTrack] = useState(requesting);
  // Addresses are renewed each hour: those of the first are loaded by then.
  const [first] = useState({ address, onEnd });
  useEffect(() => {
    if (!first.address) return;
    let isWanted = true;
    void loadTrack(first.address).then((loaded) => {
      if (!isWanted) return;
      setTrack(loaded);
      first.onEnd(loaded.state === 'image_loaded');
    });
    return () => {
      isWanted = false;
    };
  }, [first]);
  return first.address ? track : undefined;
}

async function loadTrack(address: string): Promise<ThumbnailTrack> {
  const { data: text } = await contentFetcher.fetchText(address);
  const frames = parseScrubberVtt(text ?? '');
  const [frame] = frames;
  const { data } = frame?.url ? await contentFetcher.fetchImage(frame.url) : {};
  return data ? { state: 'image_loaded', frames } : { state: 'failed', frames: [] };
}
