/*
 * Plays a muted, looping film over a photo, with a button that starts and stops it. The bytes
 * become an object URL, and nothing is drawn before that exists. The button flips isPlaying, an
 * effect brings the video element in line with it, and the stylesheet shows the film by its
 * data-is-playing attribute.
 */
import { useEffect, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Pause, Play } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './motion.css.ts';
import type { PlayableMotionPhotoProps } from './motion-photo.tsx';

/** A short film that plays again and again, until it's stopped. */
export function AndroidMotionPhoto({ videoBytes, onRequestPlay }: PlayableMotionPhotoProps) {
  const intl = useIntl();
  const url = useObjectUrl(videoBytes, 'video/mp4');
  const film = useRef<HTMLVideoElement>(null);
  const [isPlaying, setIsPlaying] = useState(false);
  // Also runs after the first render, when there is no URL and so no video element yet; hence the
  // optional calls.
  useEffect(() => {
    // Playing is called off when the user stops it before it has begun.
    if (isPlaying) film.current?.play().catch(() => {});
    else film.current?.pause();
  }, [isPlaying]);
  // Stands after the hooks, whose order must be the same in every render.
  if (!url) return null;
  const label = isPlaying
    ? intl.formatMessage({ id: 'NJcnxO', defaultMessage: 'Pause' })
    : intl.formatMessage({ id: 'iooQK2', defaultMessage: 'Play' });
  const toggle = () => {
    // Only a start is reported, not a stop.
    if (!isPlaying) onRequestPlay();
    setIsPlaying(!isPlaying);
  };
  return (
    <div className={styles.container} data-testid="android-motion-photo-container">
      <video
        ref={film}
        className={styles.film}
        data-testid="motion-photo-container"
        data-is-playing={isPlaying || undefined}
        loop
        muted
        playsInline
      >
        <source src={url} type="video/mp4" />
      </video>
      <IconButton
        variant="transparent"
        className={styles.button}
        iconSize={14}
        aria-label={label}
        onClick={toggle}
      >
        <UIIcon src={isPlaying ? Pause : Play} className={styles.icon} />
      </IconButton>
    </div>
  );
}

function useObjectUrl(bytes: Uint8Array<ArrayBuffer>, type: string): string | undefined {
  const [url, setUrl] = useState<string>();
  // Made in an effect so that each URL has a cleanup that revokes it; otherwise the browser would
  // keep the bytes in memory.
  useEffect(() => {
    const created = URL.createObjectURL(new Blob([bytes], { type }));
    setUrl(created);
    return () => URL.revokeObjectURL(created);
  }, [bytes, type]);
  return url;
}
