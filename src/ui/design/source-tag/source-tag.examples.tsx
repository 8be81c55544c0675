/*
 * Shows the tag in the gallery inside a narrow paragraph, where lines have to break. The word
 * before each tag is handed over as `withWordBefore` instead of standing in the text, because only
 * then does it stay beside the tag.
 */
import { FigmaLogo } from '#ui/icons/connector-logos/mark-logos.ts';
import type { Examples } from '../gallery/examples.ts';
import { prose } from '../prose/prose.css.ts';
import { SourceTag } from './source-tag.tsx';

export const examples: Examples = {
  SourceTag: () => (
    <p className={prose} style={{ maxWidth: 420 }}>
      The price comparison that you asked for is ready: 83 of 97 customers would pay the same or{' '}
      <SourceTag withWordBefore="less." withIcon={<FigmaLogo size={12} />}>
        Atlas prices
      </SourceTag>{' '}
      The date is open until the hardware{' '}
      <SourceTag withWordBefore="review." withIcon={<FigmaLogo size={12} />} withCount="+2">
        A very long name of a board
      </SourceTag>
    </p>
  ),
};
