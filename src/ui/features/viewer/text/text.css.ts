/*
 * Styles a text in blocks that the browser may skip while they are out of view, with line numbers
 * drawn by a CSS counter. Each block starts the counter from `before` and reserves its height by
 * `lineCount`, so neither depends on other blocks being drawn.
 */
import { createVar, fallbackVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { paperSurface } from '#ui/design/tokens/surfaces.ts';

const { Color, Type } = designTokens;

export const lineCount = createVar();
/** Lines before the block. */
export const before = createVar();

/** Pixels. */
const lineHeight = 20;
const numberWidth = 64;

export const text = style({
  flex: 1,
  minHeight: 0,
  overflow: 'hidden auto',
  padding: '16px 0',
  background: paperSurface,
  color: Color['Text Base'],
  fontFamily: Type.Family.Monospace,
  fontSize: 13,
  lineHeight: `${lineHeight}px`,
  whiteSpace: 'pre-wrap',
  overflowWrap: 'anywhere',
  tabSize: 4,
  ':focus-visible': insetFocusRing,
});

/**
 * With `before` at 60, the first line counts up to 61. A block of 60 lines reserves 1200 pixels
 * until it is drawn; after that, `auto` lets the browser use the size it last had.
 */
export const block = style({
  counterReset: `line ${fallbackVar(before, '0')}`,
  contentVisibility: 'auto',
  containIntrinsicBlockSize: `auto calc(${lineCount} * ${lineHeight}px)`,
  padding: `0 20px 0 ${numberWidth}px`,
  // Each line begins where its language does.
  unicodeBidi: 'plaintext',
  selectors: { [`${text}[data-no-numbers] &`]: { paddingLeft: 20 } },
});

/**
 * Doesn't raise the counter, so the later pieces of a long line show no number.
 */
export const continuedLine = style({ position: 'relative', unicodeBidi: 'plaintext' });

/**
 * The number hangs in the 64 pixels of padding; its box is 48 wide, which leaves 16 before the
 * text.
 */
export const line = style([
  continuedLine,
  {
    counterIncrement: 'line',
    '::before': {
      content: 'counter(line)',
      position: 'absolute',
      insetInlineStart: -numberWidth,
      width: numberWidth - 16,
      color: Color['Text Subtle'],
      textAlign: 'end',
      userSelect: 'none',
    },
    selectors: { [`${text}[data-no-numbers] &::before`]: { display: 'none' } },
  },
]);
