/*
 * Draws one text box of a page as SVG text, stretched to the box's width, with links inside it and
 * rectangles behind it for search hits. The readable text is made from the box, split at its links
 * and rendered. Once the browser has laid out the letters, a hook measures them in the rendered
 * element and a second render adds the rectangles. Hit offsets are therefore taken as character
 * positions in that element.
 */
import { memo, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { DocFont, DocTextBox } from '../../queries/document-data.ts';
import type { HitPart } from '../find/find-hits.ts';
import { tokenizeLinks } from '../links/tokenize-links.ts';
import { separatorAttribute } from '../text/copy-text.ts';
import { isRightToLeft, readableText } from '../text/readable-text.ts';
import type { Separator } from '../text/separators.ts';
import * as styles from './page.css.ts';

export interface TextLineProps {
  box: DocTextBox;
  font: DocFont | undefined;
  separator: Separator;
  hits: readonly HitPart[];
  currentHit: number | undefined;
}

/** A text box, stretched to the width that it has on the page. */
export const TextLine = memo(function TextLine(props: TextLineProps) {
  const { box, font, separator, hits, currentHit } = props;
  const ref = useRef<SVGTextElement>(null);
  const text = readableText(box);
  const segments = useMemo(() => tokenizeLinks(text), [text]);
  const places = useHitPlaces(ref, hits);
  // Numbers missing from the box count as 0. The baseline is measured upwards while SVG counts
  // downwards, hence the minus signs below: a baseline of 700 is drawn at y = -700.
  const [left = 0, baseline = 0, width = 0, height = 0] = box.r;
  const isTurnedRound = isRightToLeft(text);
  // The angle comes in radians: Math.PI / 2 gives 90 and so rotate(-90), a quarter turn against
  // the clock about the left end of the baseline. An angle of 0 sets no transform.
  const degrees = ((box.d ?? 0) * 180) / Math.PI;
  return (
    <g transform={degrees ? `rotate(${-degrees} ${left} ${-baseline})` : undefined}>
      {places.map(({ hit, ...place }) => (
        <rect
          key={hit}
          className={styles.hit}
          data-current={hit === currentHit || undefined}
          rx={2}
          {...place}
        />
      ))}
      <text
        ref={ref}
        {...{ [separatorAttribute]: separator }}
        // Texts from right to left begin at their right edge.
        x={isTurnedRound ? left + width : left}
        y={-baseline}
        direction={isTurnedRound ? 'rtl' : 'ltr'}
        fontSize={box.h ?? height}
        fontFamily={font?.fontFamily}
        fontWeight={font?.isBold ? 'bold' : undefined}
        fontStyle={font?.isItalic ? 'italic' : undefined}
        textLength={width || undefined}
        lengthAdjust="spacingAndGlyphs"
      >
        {segments.map((segment, index) =>
          segment.type === 'text' ? (
            segment.text
          ) : (
            // biome-ignore lint/suspicious/noArrayIndexKey: they never move
            <a key={index} href={segment.href} rel="noreferrer noopener">
              {segment.text}
            </a>
          ),
        )}
      </text>
    </g>
  );
});

interface HitPlace {
  hit: number;
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Units around the letters. */
const margin = 1.5;

/** Only the browser knows where letters are. */
function useHitPlaces(
  ref: React.RefObject<SVGTextElement | null>,
  hits: readonly HitPart[],
): readonly HitPlace[] {
  const [places, setPlaces] = useState<readonly HitPlace[]>([]);
  // A layout effect runs before the browser paints, so the rectangles appear together with the
  // letters they mark, not a frame later.
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element || hits.length === 0) {
      // Keeping the same empty array lets React skip a render; a new one would cost another render
      // for a box without hits.
      setPlaces((last) => (last.length > 0 ? [] : last));
      return;
    }
    const count = element.getNumberOfChars();
    const found = hits.flatMap(({ hit, start, end }) => {
      // The end is exclusive, and both are held within the rendered letters: with 10 letters, 8 to
      // 14 becomes letters 8 and 9. With no letters, first is -1 and the hit is dropped.
      const [first, last] = [Math.min(start, count - 1), Math.min(end, count) - 1];
      if (first < 0 || last < first) return [];
      const letters = [element.getExtentOfChar(first), element.getExtentOfChar(last)];
      // From right to left the first letter stands at the right, so both edges are sought in both
      // letters. Letters at x 80 and 20, each 10 wide, give x 20 and width 70, and with the margin
      // 18.5 and 73.
      const x = Math.min(...letters.map((letter) => letter.x));
      const width = Math.max(...letters.map((letter) => letter.x + letter.width)) - x;
      const { y = 0, height = 0 } = letters[0] ?? {};
      const size = { width: width + 2 * margin, height: height + 2 * margin };
      return [{ hit, x: x - margin, y: y - margin, ...size }];
    });
    setPlaces(found);
  }, [ref, hits]);
  return places;
}
