import { type MouseEvent, memo } from 'react';
import { useOpenLink } from '../../controls/use-open-link.ts';
import type { DocFont, DocTextBox } from '../../queries/document-data.ts';
import type { HitPart } from '../find/find-hits.ts';
import { separatorsOf } from '../text/separators.ts';
import * as styles from './page.css.ts';
import { TextLine } from './text-line.tsx';

export interface DocTextLayerProps {
  boxes: readonly DocTextBox[];
  fonts: Readonly<Record<string, DocFont>>;
  dimension: readonly [width: number, height: number];
  hits: readonly HitPart[];
  /** The index of the hit that the user is at. */
  currentHit: number | undefined;
}

/** The words of a page, to be selected, copied and found. */
export const DocTextLayer = memo(function DocTextLayer(props: DocTextLayerProps) {
  const { boxes, fonts, dimension, hits, currentHit } = props;
  const [width, height] = dimension;
  const openLink = useOpenLink();
  const separators = separatorsOf(boxes);
  const open = (event: MouseEvent) => {
    const link = event.target instanceof Element && event.target.closest('a');
    // The right button opens a menu.
    if (!link || event.button === 2) return;
    event.preventDefault();
    openLink(link.getAttribute('href') ?? '');
  };
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: Enter on a link is a click, too
    // biome-ignore lint/a11y/noSvgWithoutTitle: it is text
    <svg
      className={styles.text}
      data-testid="text-layer"
      data-has-hits={hits.length > 0 || undefined}
      viewBox={`0 ${-height} ${width} ${height}`}
      preserveAspectRatio="none"
      onClick={open}
      onAuxClick={open}
    >
      {boxes.map((box, index) => (
        <TextLine
          // biome-ignore lint/suspicious/noArrayIndexKey: they never move
          key={index}
          box={box}
          font={fonts[box.f ?? '']}
          separator={separators[index] ?? ''}
          hits={hits.length > 0 ? hits.filter(({ boxIndex }) => boxIndex === index) : noHits}
          currentHit={currentHit}
        />
      ))}
    </svg>
  );
});

const noHits: readonly HitPart[] = [];
