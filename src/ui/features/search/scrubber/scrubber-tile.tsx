import type { CSSProperties } from 'react';
import type { ScrubberCrop, ScrubberThumbEntry } from '#runtime/text/parse-scrubber-vtt.ts';
import * as styles from './scrubber.css.ts';

/** Pixels. */
const tileWidth = 36;

export interface ScrubberTileProps {
  /** The frame; undefined until the frames are there. */
  entry: ScrubberThumbEntry | undefined;
  onLoad?: (() => void) | undefined;
}

/** One frame, cut out of its sheet. */
export function ScrubberTile({ entry, onLoad }: ScrubberTileProps) {
  const { containerStyle, imgStyle } = scrubberTileStyle(entry?.crop);
  return (
    <span className={styles.tile} style={containerStyle}>
      {entry && <img src={entry.url} alt="" draggable={false} style={imgStyle} onLoad={onLoad} />}
    </span>
  );
}

/** How one frame of a sheet is shown, 36 pixels wide. */
export function scrubberTileStyle(crop?: ScrubberCrop): {
  containerStyle?: CSSProperties;
  imgStyle: CSSProperties;
} {
  if (!crop) return { imgStyle: { width: '100%', height: '100%', objectFit: 'cover' } };
  const { x, y, width, height } = crop;
  return {
    containerStyle: { overflow: 'hidden' },
    imgStyle: {
      width,
      height,
      objectFit: 'none',
      objectPosition: `-${x}px -${y}px`,
      transform: `scale(${tileWidth / width})`,
      transformOrigin: 'top left',
    },
  };
}
