/*
 * Styles a row of the list, which is positioned absolutely: its height is fixed and its top comes
 * in through a variable, so no row depends on the layout of another. States arrive as attributes
 * and pseudo-classes on the row and are told apart here.
 */
import { createVar, globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { selectionTint } from '#ui/design/tokens/tints.ts';
import { cut } from './item-look.css.ts';

const { Color, Radius, Type } = designTokens;

/** Pixels. */
export const rowHeight = 48;

/**
 * Set on each row as its index times rowHeight: the row with index 3 starts at 144px.
 */
export const top = createVar();

/**
 * The three backgrounds have equal specificity, so their order decides: selected wins over
 * current, and current over pointed. The corner rules likewise have to override the borderRadius
 * above them.
 */
export const row = style({
  position: 'absolute',
  insetInline: 0,
  top,
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  boxSizing: 'border-box',
  height: rowHeight,
  padding: '0 8px',
  borderRadius: Radius.Medium,
  outline: 'none',
  cursor: 'default',
  scrollMarginBlock: 72,
  selectors: {
    '&:hover, &[data-is-pointed]': { backgroundColor: Color['Opacity Surface'] },
    '&[aria-current]': { backgroundColor: Color['Opacity Surface - State 1'] },
    '&[aria-selected="true"]': { backgroundColor: selectionTint },
    // Neighbours join into one block.
    '&[data-joins-previous]': { borderStartStartRadius: 0, borderStartEndRadius: 0 },
    '&[data-joins-next]': { borderEndStartRadius: 0, borderEndEndRadius: 0 },
    '&[data-dragged]': { opacity: 0.4 },
    '&:focus-visible': insetFocusRing,
  },
});

/**
 * The cell is there for its role only. Without a box of its own, its children are laid out by the
 * row's flex and its gap.
 */
export const cell = style({ display: 'contents' });

export const texts = style({ display: 'grid', flex: 1, gap: 1, minWidth: 0 });

export const nameLine = style({ display: 'flex', gap: 6, minWidth: 0 });

export const name = style([
  cut,
  {
    color: Color['Text Base'],
    fontSize: Type.Size['Text Small'],
    fontWeight: Type.Weight.Strong,
    lineHeight: '18px',
    selectors: { '&[data-is-restricted]': { color: Color['Text Subtle'] } },
  },
]);

/**
 * The menu has to be the last child, as the rule below hides the others in a container of up to
 * 400px.
 */
export const actions = style({ display: 'flex', flexShrink: 0, gap: 2 });

// Beside a file there is only room for the menu, which has the others too.
globalStyle(`${actions} > :not(:last-child)`, {
  '@container': { '(max-width: 400px)': { display: 'none' } },
});

export const comments = style({
  ...tabularFigures,
  display: 'inline-flex',
  alignItems: 'center',
  flexShrink: 0,
  gap: 4,
  paddingInlineEnd: 4,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
});
