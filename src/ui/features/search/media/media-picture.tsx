/*
 * Shows the preview picture of a result and, for a film, lets the pointer run through its frames.
 * Nothing is requested until the element comes within 400 pixels of view; then the thumbnail is
 * fetched, and a placeholder stands in until the image has loaded. Only after that are the film
 * frames laid over it. Load and failure are both passed on to the parent, which gets the picture's
 * natural size.
 */
import { type PointerEvent, type ReactNode, useCallback, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Play } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { usePreviewThumbnail } from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import { useScrubberFrames } from '../scrubber/use-scrubber-frames.ts';
import { isVideoResult } from '../scrubber/use-scrubber-thumbs.ts';
import * as styles from './multimedia-result-item.css.ts';
import { useOnVisible } from './use-on-visible.ts';

export interface MediaPictureProps {
  result: PageResult;
  /** Lies over the lower edge of the picture. */
  badge?: ReactNode;
  onLoad: (size: { width: number; height: number }) => void;
  onError: () => void;
  thumbScrubberVttUrl?: string | undefined;
  vttFetchPosition?: number | undefined;
}

/** Pixels of the square that the picture fits into. */
const pictureSize = 512;

/** A picture, or a film through which the pointer leads. It is loaded when it comes near. */
export function MediaPicture({
  result,
  badge,
  onLoad,
  onError,
  thumbScrubberVttUrl,
  vttFetchPosition,
}: MediaPictureProps) {
  const { t } = useTranslation();
  const ref = useRef<HTMLSpanElement>(null);
  const [isNear, setIsNear] = useState(false);
  // Goes one way only: once near, the picture stays requested even if it is scrolled away again.
  // The stable callback gives the visibility hook no new function at each render.
  const approach = useCallback(() => setIsNear(true), []);
  useOnVisible(ref, approach, { threshold: 0, rootMargin: '400px' });
  const picture = usePreviewThumbnail(isNear ? result.previewUrl : undefined, pictureSize);
  const [hasFailed, setHasFailed] = useState(false);
  const [isLoaded, setIsLoaded] = useState(false);
  // A result without a preview URL counts as missing at once, without waiting to come near.
  const isMissing = hasFailed || picture.hasError || !result.previewUrl;

  return (
    <span ref={ref} className={styles.picture}>
      {isMissing && <span className={styles.missing}>{t('image_preview_error')}</span>}
      {!isMissing && !isLoaded && <Skeleton.Box className={styles.filling} />}
      {!isMissing && picture.base64Image && (
        <img
          src={picture.base64Image}
          alt=""
          draggable={false}
          decoding="async"
          className={styles.image}
          onLoad={({ currentTarget }) => {
            setIsLoaded(true);
            // These are the image's own pixels, not the size at which it is laid out, so the
            // parent can work out its proportions.
            const { naturalWidth: width, naturalHeight: height } = currentTarget;
            onLoad({ width, height });
          }}
          onError={() => {
            setHasFailed(true);
            onError();
          }}
        />
      )}
      {badge && <span className={styles.badge}>{badge}</span>}
      {isVideoResult(result) && isLoaded && (
        <VideoFrames
          vttUrl={isNear ? thumbScrubberVttUrl : undefined}
          position={vttFetchPosition}
        />
      )}
    </span>
  );
}

/** Where the pointer is in the picture, there it is in the film. */
function VideoFrames({
  vttUrl,
  position,
}: {
  vttUrl: string | undefined;
  position: number | undefined;
}) {
  const { entries } = useScrubberFrames(vttUrl, position);
  const [share, setShare] = useState<number>();
  // Taking 0.01 off keeps the right edge inside the list: with 10 entries, a share of 1 gives 9.99
  // and so index 9, and 0.5 gives index 4. An empty list yields no frame.
  const frame =
    share === undefined ? undefined : entries[Math.floor(share * (entries.length - 0.01))];
  function follow({ currentTarget, clientX }: PointerEvent) {
    const { left, width } = currentTarget.getBoundingClientRect();
    // With the left edge at 100 and a width of 200, a pointer at 150 gives 0.25. The limits hold
    // it between 0 and 1 if the pointer is reported slightly outside.
    setShare(Math.min(Math.max((clientX - left) / width, 0), 1));
  }
  // Without a frame or its crop, the play icon is shown instead, as it is before the pointer
  // enters.
  const { crop } = frame ?? {};
  return (
    <span
      className={styles.frames}
      onPointerMove={follow}
      onPointerLeave={() => setShare(undefined)}
    >
      {frame && crop ? (
        <>
          <svg
            viewBox={`${crop.x} ${crop.y} ${crop.width} ${crop.height}`}
            preserveAspectRatio="xMidYMid slice"
            className={styles.image}
            aria-hidden="true"
          >
            <image href={frame.url} />
          </svg>
          <span className={styles.progress} style={{ width: `${(share ?? 0) * 100}%` }} />
        </>
      ) : (
        <span className={styles.play}>
          <UIIcon src={Play} size="small" />
        </span>
      )}
    </span>
  );
}
