import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color } = designTokens;

/** The sign reaches over the cover by half, cut out in the colour of the page. */
export const frame = style({
  position: 'relative',
  display: 'inline-flex',
  margin: '-36px 0 0 -4px',
  padding: 4,
  borderRadius: 20,
  background: Color['Background Base'],
});

/** As large while it is only loading, with room for the outline of its field. */
export const picker = style({ boxSizing: 'border-box', width: 308, height: 352, padding: 2 });

export const panel = style({ paddingTop: 12 });
