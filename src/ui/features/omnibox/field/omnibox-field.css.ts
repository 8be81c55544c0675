import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { newWordsTint } from '#ui/design/tokens/tints.ts';

const { Color, Type } = designTokens;

/**
 * Where the system has colors of its own it puts a plate behind each text, which would hide the text
 * in the input.
 */
const withoutPlate = {
  forcedColorAdjust: 'none',
  '@media': { '(forced-colors: active)': { color: 'CanvasText' } },
} as const;

/** Pixels. A field of several lines is as high when it has only one. */
export const lineBoxHeight = 52;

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

/** In the place of the glyph, and no wider. */
export const back = style({ flexShrink: 0, margin: '0 -6px' });

/** Stays beside the first line of several. */
export const sign = recipe({
  base: { display: 'flex', alignItems: 'center' },
  variants: {
    isMultiLine: { true: { alignSelf: 'flex-start', height: lineBoxHeight }, false: {} },
  },
});

export const typed = style({ position: 'relative', flex: 1, minWidth: 0, height: '100%' });

/** Stronger than the styles that inputs have by themselves, whichever are loaded first. */
export const input = recipe({
  base: {
    selectors: {
      '&&': {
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
      },
      '&&::selection': {
        background: Color['Selection Surface - State 1'],
        color: Color['Selection On Surface'],
      },
    },
  },
  variants: {
    isCovered: {
      // The caret stands in the hidden text, and would cut a word of the shown one.
      true: {
        selectors: {
          '&&': { color: 'transparent', caretColor: 'transparent', forcedColorAdjust: 'none' },
        },
      },
      false: { selectors: { '&&': { color: 'inherit' } } },
    },
  },
});

/** Above and below the lines. */
const linePadding = `calc((${lineBoxHeight}px - 1lh) / 2)`;
const mostLines = 8;

export const area = style({
  selectors: {
    '&&': {
      minHeight: lineBoxHeight,
      height: 'auto',
      maxHeight: `calc(${mostLines - 1} * 1lh + ${lineBoxHeight}px)`,
      padding: `${linePadding} 0`,
      overflowY: 'auto',
      // What stands below the text needs lines of the same width.
      scrollbarWidth: 'none',
    },
  },
});

/** What stands in the field beside the text. Clicks go through it. */
export const below = recipe({
  base: {
    position: 'absolute',
    overflow: 'hidden',
    color: Color['Text Subtle'],
    pointerEvents: 'none',
    ...withoutPlate,
  },
  variants: {
    isMultiLine: {
      true: { inset: `${linePadding} 0`, whiteSpace: 'pre-wrap', overflowWrap: 'break-word' },
      false: {
        inset: 0,
        display: 'flex',
        flexWrap: 'wrap',
        alignItems: 'center',
        whiteSpace: 'pre',
      },
    },
  },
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

export const cover = style({ color: Color['Text Base'], ...withoutPlate });

/** Goes to a line of its own, which isn't shown, rather than be cut off. */
export const callToAction = style({
  display: 'inline-block',
  whiteSpace: 'nowrap',
  marginLeft: 10,
  fontSize: Type.Size['Text Medium'],
  letterSpacing: 'normal',
});

/** In a field of one line: as high as that, so that the next one is out of sight. */
export const onlyLine = style({ display: 'flex', alignItems: 'center', height: '100%' });
