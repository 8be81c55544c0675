import { CircleAlert, CircleCheck, CircleX, type LucideIcon, TriangleAlert } from 'lucide-react';
import type { SVGProps } from 'react';
import { createGlyph, type Glyph } from '../icons/glyph.tsx';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color } = designTokens;

/** What a notice is about, as its icon tells it. */
export const bannerGlyphs = {
  attention: createGlyph(CircleAlert),
  success: createGlyph(CircleCheck),
  warning: createGlyph(TriangleAlert),
  alert: createGlyph(CircleX),
};

export const bannerPictograms = {
  attention: createPictogram(CircleAlert, 'Primary'),
  success: createPictogram(CircleCheck, 'Success'),
  warning: createPictogram(TriangleAlert, 'Warning'),
  alert: createPictogram(CircleX, 'Alert'),
};

/** The icon on a disc of its colour, with a smaller disc behind that gives it some depth. */
function createPictogram(
  Icon: LucideIcon,
  color: 'Primary' | 'Success' | 'Warning' | 'Alert',
): Glyph {
  function Pictogram(props: SVGProps<SVGSVGElement>) {
    return (
      // biome-ignore lint/a11y/noSvgWithoutTitle: PictogramIcon names it or makes it decoration
      <svg viewBox="0 0 64 64" fill="none" {...props}>
        <circle cx="47" cy="17" r="9" fill={Color[`${color} Surface - State 2`]} />
        <circle cx="30" cy="35" r="23" fill={Color[`${color} Base`]} />
        <Icon
          x="17"
          y="22"
          width="26"
          height="26"
          strokeWidth={1.75}
          color={Color[`${color} On Base`]}
        />
      </svg>
    );
  }
  Pictogram.displayName = `${color}Pictogram`;
  return Pictogram;
}
