/*
 * Lays out a column of messages and, for their sources, a row of cards that share the width and
 * scroll sideways once they no longer fit. The width of a card in the row comes from global rules
 * on the row's children, not from the card's own class. The card for further sources builds on the
 * plain one and has to outweigh those rules.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

export const list = style({ display: 'flex', flexDirection: 'column', gap: 24, minWidth: 0 });

/** In the room between messages. */
export const questionActions = style({
  height: 0,
  marginTop: -6,
  opacity: 0,
  transition: 'opacity 100ms',
  selectors: { 'article:is(:hover, :focus-within) > &': { opacity: 1 } },
});

export const retrySign = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
});

/** A text between two lines. */
export const divider = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  selectors: {
    '&::before, &::after': {
      content: '""',
      flex: 1,
      borderTop: `1px solid ${Color['Border Subtle']}`,
    },
  },
});

/**
 * Has no box of its own: its children are laid out as if they stood directly in the parent, and
 * get the parent's gap.
 */
export const answerParts = style({ display: 'contents' });

/** In a narrow column they move sideways. */
export const sources = style({
  display: 'flex',
  gap: 8,
  overflowX: 'auto',
  scrollbarWidth: 'none',
  selectors: { '&[data-shows-all="true"]': { flexWrap: 'wrap' } },
});

export const source = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  boxSizing: 'border-box',
  minWidth: 0,
  height: 48,
  padding: '0 12px 0 10px',
  borderRadius: Radius.Medium,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  textAlign: 'start',
  cursor: 'pointer',
  selectors: {
    '&:hover:not(:disabled)': { background: Color['Opacity Surface'] },
    // An attached file has no place to open.
    '&:disabled': { cursor: 'default' },
    '&:focus-visible': focusRing,
  },
});

/**
 * Three cards and the two gaps of 8 between them fill the row: at 616px a card gets (616 - 16) / 3
 * = 200px. Has to change with the gap of the row.
 */
const third = 'calc((100% - 16px) / 3)';

// The doubled class outweighs the single one of a card, whose minWidth of 0 would otherwise
// compete. A minimum beats a maximum, so below 3 × 140 + 16 = 436px three cards stop shrinking and
// the row scrolls.
globalStyle(`${sources}${sources} > *`, { flex: '1 1 160px', minWidth: 140, maxWidth: third });
// Weighs as much as the rule above and wins by coming later. The basis decides where lines break:
// with 160px a wide row would take more than three cards in a line.
globalStyle(`${sources}[data-shows-all="true"] > *`, { flexBasis: third });

/**
 * Without the minimum of 0 this column would stay as wide as its longest text, and the texts in it
 * would never be cut.
 */
export const sourceTexts = style({ display: 'flex', flexDirection: 'column', minWidth: 0 });

const line = { overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' } as const;

export const sourceName = style({
  ...line,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Label Medium'],
});

export const sourceMeta = style({
  ...line,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: Type.Lineheight['Label XSmall'],
});

/**
 * Three times its own class outweighs the doubled class of the row, so that this card stays 48px
 * wide, as wide as it is high, also when all are shown.
 */
export const moreSources = style([
  source,
  {
    selectors: { '&&&': { flex: '0 0 48px', minWidth: 0 } },
    justifyContent: 'center',
    padding: 0,
    color: Color['Text Subtle'],
    fontSize: Type.Size['Text Small'],
  },
]);
