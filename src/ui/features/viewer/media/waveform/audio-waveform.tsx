/*
 * Draws the heights of a sound as two equal SVG paths, one for the whole and one that is clipped
 * to the share already played. The path is remade when the heights or the size of the element
 * change, while the clip moves in a frame loop that writes to the element's style and needs no
 * render.
 */
import { useEffect, useMemo, useRef } from 'react';
import { useIntl } from 'react-intl';
import { VideoEventName } from '../../logging/video-event.ts';
import type { RendererProps } from '../../preview/renderer-props.ts';
import { waveformQuery } from '../../queries/waveform-query.ts';
import * as styles from '../media.css.ts';
import type { Player } from '../player/player.ts';
import { useAnimationFrameLoop } from '../seek/use-animation-frame-loop.ts';
import { useScrubbing } from '../seek/use-scrubbing.ts';
import { useElementSize } from '../use-element-size.ts';
import { usePlaybackLogger } from '../use-playback-logger.ts';
import { waveformPath } from './waveform-path.ts';

/**
 * One shared array: a new one for each render would remake the path and run the logging effect
 * again.
 */
const noHeights: readonly number[] = [];

/** Stands for the picture of a sound, and leads to each place in it. */
export function AudioWaveform({ player, ...props }: RendererProps & { player: Player }) {
  const intl = useIntl();
  const { previewKey, previewMetadata } = props;
  const { data: heights = noHeights, isPending } = waveformQuery.useQuery({
    previewKey,
    previewMetadata,
  });
  const area = useRef<HTMLDivElement>(null);
  const played = useRef<SVGSVGElement>(null);
  const { width, height } = useElementSize(area);
  const scrubbing = useScrubbing(player);
  const log = usePlaybackLogger(player, props);
  useEffect(() => {
    // Once the query has settled, having no heights counts as a failure, whether it failed or its
    // answer was empty.
    if (isPending) return;
    log(heights.length ? VideoEventName.AudioWaveformLoaded : VideoEventName.AudioWaveformFailed);
  }, [log, isPending, heights]);
  const path = useMemo(() => waveformPath(heights, width, height), [heights, width, height]);
  useAnimationFrameLoop(() => {
    if (!played.current || player.isDisposed()) return;
    // A duration of NaN or 0 becomes infinity, which makes the share 0 and hides the played layer.
    const share = (player.currentTime() ?? 0) / (player.duration() || Number.POSITIVE_INFINITY);
    // At 30 of 120 seconds the share is 0.25, so 75% is cut off from the right.
    played.current.style.clipPath = `inset(0 ${(1 - share) * 100}% 0 0)`;
  });
  return (
    <div
      ref={area}
      role="img"
      className={styles.waveform}
      aria-label={intl.formatMessage({ id: 'xpJ5V0', defaultMessage: 'Audio waveform' })}
      {...scrubbing}
    >
      <svg aria-hidden className={styles.waveformRest} width={width} height={height}>
        <path d={path} />
      </svg>
      <svg ref={played} aria-hidden className={styles.waveformLayer} width={width} height={height}>
        <path d={path} />
      </svg>
    </div>
  );
}
