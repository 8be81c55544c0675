/*
 * Centres a button in a strip that ends 12 pixels above its positioned ancestor. The strip lets
 * clicks through to what lies beneath it, and the button takes them back for itself.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Utilities } = designTokens;

/** Over the messages, above the field. */
export const place = style({
  position: 'absolute',
  zIndex: 1,
  insetBlockEnd: '100%',
  insetInline: 0,
  display: 'flex',
  justifyContent: 'center',
  marginBottom: 12,
  pointerEvents: 'none',
});

export const button = style({
  selectors: {
    '&&': {
      background: Color['Background Raised'],
      boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
      pointerEvents: 'auto',
    },
  },
});
