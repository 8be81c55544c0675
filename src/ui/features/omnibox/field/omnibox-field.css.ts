import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { newWordsTint } from '#ui/design/tokens/tints.ts';

const { Color, Type } = designTokens;

/** The size of the text is the owner's. */
export const field = style({
  display: 'flex',
  alignItems: 'center',
  flex: 1,
  gap: 14,
  minWidth: 0,
  height: '100%',
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  letterSpacing: '-0.005em',
});

export const glyph = style({ flexShrink: 0, color: Color['Text Subtle'] });

export const typed = style({ position: 'relative', flex: 1, minWidth: 0, height: '100%' });

export const input = recipe({
  base: {
    boxSizing: 'border-box',
    width: '100%',
    height: '100%',
    minHeight: 0,
    margin: 0,
    padding: 0,
    border: 0,
    outline: 'none',
    background: 'none',
    caretColor: Color['Primary Base'],
    font: 'inherit',
    letterSpacing: 'inherit',
    selectors: {
      '&::selection': {
        background: Color['Selection Surface - State 1'],
        color: Color['Selection On Surface'],
      },
    },
  },
  variants: { isCovered: { true: { color: 'transparent' }, false: { color: 'inherit' } } },
});

/** What stands in the field beside the text. Clicks go through it. */
export const below = style({
  position: 'absolute',
  inset: 0,
  display: 'flex',
  alignItems: 'center',
  overflow: 'hidden',
  color: Color['Text Subtle'],
  pointerEvents: 'none',
  whiteSpace: 'pre',
});

/** As wide as the text, which the input itself draws. */
export const spacer = style({ visibility: 'hidden' });

const fade = keyframes({ from: { background: newWordsTint }, '80%': { background: newWordsTint } });

/** The input itself draws the words. */
export const newWords = style({
  paddingBlock: 4,
  borderRadius: designTokens.Radius.XSmall,
  color: 'transparent',
  animation: `${fade} 4s ease-out`,
});

export const cover = style({ color: Color['Text Base'] });

export const callToAction = style({
  marginLeft: 10,
  fontSize: Type.Size['Text Medium'],
  letterSpacing: 'normal',
});
