import { useEffect, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { VideoEventName } from '../../logging/video-event.ts';
import type { RendererProps } from '../../preview/renderer-props.ts';
import { waveformQuery } from '../../queries/waveform-query.ts';
import * as styles from '../media.css.ts';
import type { Player } from '../player/player.ts';
import { useAnimationFrames } from '../seek/use-animation-frames.ts';
import { useScrubbing } from '../seek/use-scrubbing.ts';
import { usePlaybackLogger } from '../use-playback-logger.ts';
import { drawWaveform } from './draw-waveform.ts';

const noHeights: readonly number[] = [];

/** Stands for the picture of a sound, and leads to each place in it. */
export function AudioWaveform({ player, ...props }: RendererProps & { player: Player }) {
  const intl = useIntl();
  const { previewKey, previewMetadata } = props;
  const { data: heights = noHeights, isPending } = waveformQuery.useQuery({
    ...{ previewKey, previewMetadata },
  });
  const area = useRef<HTMLDivElement>(null);
  const rest = useRef<HTMLCanvasElement>(null);
  const played = useRef<HTMLCanvasElement>(null);
  const { width, height } = useElementSize(area);
  const scrubbing = useScrubbing(player);
  const log = usePlaybackLogger(player, props);
  useEffect(() => {
    if (isPending) return;
    log(heights.length ? VideoEventName.AudioWaveformLoaded : VideoEventName.AudioWaveformFailed);
  }, [log, isPending, heights]);
  useEffect(() => {
    if (!area.current || !rest.current || !played.current) return;
    const { color } = getComputedStyle(area.current);
    drawWaveform({ canvas: rest.current, color, width, height, heights });
    drawWaveform({ canvas: played.current, color, width, height, heights });
  }, [width, height, heights]);
  useAnimationFrames(() => {
    if (!played.current || player.isDisposed()) return;
    const share = (player.currentTime() ?? 0) / (player.duration() || Number.POSITIVE_INFINITY);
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
      <canvas ref={rest} className={styles.waveformLayer} style={{ opacity: 0.3 }} />
      <canvas ref={played} className={styles.waveformLayer} />
    </div>
  );
}

function useElementSize(ref: { current: HTMLElement | null }) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  useEffect(() => {
    if (!ref.current) return;
    const observer = new ResizeObserver(([entry]) => {
      if (!entry) return;
      const { width, height } = entry.contentRect;
      setSize({ width: Math.round(width), height: Math.round(height) });
    });
    observer.observe(ref.current);
    return () => observer.disconnect();
  }, [ref]);
  return size;
}
