import { useEffect, useMemo } from 'react';
import { AndroidMotionPhoto } from './android-motion-photo.tsx';
import { AppleLivePhoto } from './apple-live-photo.tsx';
import { isLivePhotoFilm } from './live-photo-key.ts';
import { canPlayFilm } from './probe-video-codecs.ts';

export interface MotionPhotoProps {
  layerViewportScale: number;
  photoBytes: Uint8Array<ArrayBuffer> | undefined;
  videoBytes: Uint8Array<ArrayBuffer> | undefined;
  onRequestPlay: () => void;
  onReady: () => void;
  onError: (error: Error) => void;
}

export type PlayableMotionPhotoProps = MotionPhotoProps & {
  photoBytes: Uint8Array<ArrayBuffer>;
  videoBytes: Uint8Array<ArrayBuffer>;
};

/** Plays the film of a photo over it. What the browser can't play leaves the photo alone. */
export function MotionPhoto({ photoBytes, videoBytes, ...others }: MotionPhotoProps) {
  const { onReady } = others;
  const isLivePhoto = useMemo(() => videoBytes && isLivePhotoFilm(videoBytes), [videoBytes]);
  // The verdict belongs to the film that it was made for.
  const playable = useMemo(() => videoBytes && canPlayFilm(videoBytes), [videoBytes]);
  useEffect(() => {
    if (photoBytes && videoBytes) onReady();
  }, [photoBytes, videoBytes, onReady]);
  if (!photoBytes || !videoBytes || !playable) return null;
  const props = { ...others, photoBytes, videoBytes };
  return isLivePhoto ? <AppleLivePhoto {...props} /> : <AndroidMotionPhoto {...props} />;
}
