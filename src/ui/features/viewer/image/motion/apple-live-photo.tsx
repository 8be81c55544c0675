/*
 * Puts LivePhotoPlayer, which handles the DOM by itself, into a component. Other bytes destroy the
 * player and make a new one in the same container; other callbacks don't, since its listeners read
 * the latest props from a ref.
 */
import { useEffect, useRef } from 'react';
import { LivePhotoPlayer } from './live-photo-player.ts';
import * as styles from './motion.css.ts';
import type { PlayableMotionPhotoProps } from './motion-photo.tsx';

/** A photo that moves while it is pressed. */
export function AppleLivePhoto(props: PlayableMotionPhotoProps) {
  const { photoBytes, videoBytes, layerViewportScale } = props;
  const container = useRef<HTMLDivElement>(null);
  const player = useRef<LivePhotoPlayer>(undefined);
  const latest = useRef(props);
  // Has no dependency list, so it runs after every render, and it stands before the effect that
  // makes the player.
  useEffect(() => {
    latest.current = props;
  });
  useEffect(() => {
    const element = container.current;
    if (!element) return;
    const sources = { photo: photoBytes, video: videoBytes, videoMimeType: 'video/quicktime' };
    const created = new LivePhotoPlayer(element, sources);
    player.current = created;
    created.addEventListener('error', (event) => {
      // The error of a video element is a MediaError and not an Error, so it is turned into text
      // and wrapped for onError.
      const reason: unknown = event instanceof CustomEvent ? event.detail?.error : undefined;
      const message = reason ? String(reason) : 'The live-photo player met an unknown error';
      latest.current.onError(reason instanceof Error ? reason : new Error(message));
    });
    created.observeWantsToPlay((wantsToPlay) => {
      if (wantsToPlay) latest.current.onRequestPlay();
    });
    return () => created.destroy();
  }, [photoBytes, videoBytes]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the container has another size then
  useEffect(() => player.current?.updateSize(), [layerViewportScale]);
  return (
    <div ref={container} className={styles.container} data-testid="apple-live-photo-container" />
  );
}
