/*
 * Places the sync banner and keeps it on one line. Inside a chat it takes its place in the flow;
 * on a page its wrapper sticks to the lower edge with no height, and aligning to the end lets the
 * banner stick out upwards.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { windowHost } from '#ui/design/snackbar/snackbar.css.ts';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const place = recipe({
  base: { display: 'flex', justifyContent: 'center' },
  variants: {
    surface: {
      inline: {},
      // Takes no room: it floats over the lower edge while the page scrolls.
      page: {
        position: 'sticky',
        zIndex: 2,
        bottom: 16,
        height: 0,
        alignItems: 'flex-end',
        // Makes room for a notice, such as that the app is connected.
        selectors: { [`body:has(> .${windowHost}) &`]: { bottom: 72 } },
      },
    },
  },
});

/**
 * Since the padding counts as part of the width, 32 pixels always remain beside it: 328 at most in
 * a place 360 wide.
 */
export const banner = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  boxSizing: 'border-box',
  maxWidth: 'calc(100% - 32px)',
  padding: '8px 16px 8px 12px',
  borderRadius: Radius.Large,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
  color: Color['Text Subtle'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
});

/**
 * Icons keep their size when space is short; the text gives way instead.
 */
export const icons = style({ display: 'flex', flexShrink: 0, gap: 4 });

/**
 * Hiding the overflow also lets this flex item shrink below its content, without which no ellipsis
 * would appear.
 */
export const text = style({ overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' });
