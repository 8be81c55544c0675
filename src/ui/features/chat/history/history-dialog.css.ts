/*
 * Lays out the history dialog: a head with the search field, and below it the list, a notice or a
 * skeleton. Rows and headings have fixed heights, which the dialog also reads as numbers. A row
 * that is hovered or holds the focus swaps its time for its actions.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

/** Pixels. */
export const rowHeight = 48;
/**
 * `heightOf` in the dialog hands both heights to the windowed list, so the styles below have to
 * use the same constants.
 */
export const headingHeight = 34;

/** The dialog is as high whatever is found. */
export const history = style({
  display: 'flex',
  flexDirection: 'column',
  boxSizing: 'border-box',
  height: 'min(508px, 70vh)',
  padding: '12px 24px 0',
});

export const head = style({ display: 'flex', alignItems: 'center', gap: 8 });

export const search = style({ flex: 1 });

/**
 * The negative margin cancels the 24px padding of `history` at the sides. The list's 12px and a
 * row's 12px then add up to 24 again. `minHeight: 0` lets the list become smaller than its
 * content.
 */
export const list = style({
  flex: 1,
  minHeight: 0,
  margin: '0 -24px',
  // The tint of a row begins before its text, which lines up with the field.
  padding: '0 12px 24px',
  maskImage: 'linear-gradient(to bottom, #000 calc(100% - 32px), transparent)',
});

/**
 * With `border-box` the padding of 14 and 4 counts within the 34px, which leaves 16 for the text.
 */
export const group = style({
  boxSizing: 'border-box',
  height: headingHeight,
  margin: 0,
  padding: '14px 12px 4px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Label XSmall'],
});

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  boxSizing: 'border-box',
  height: rowHeight,
  padding: '0 12px',
  borderRadius: Radius.Medium,
  cursor: 'pointer',
});

/**
 * Relies on an ancestor with `role="row"`; without that role the actions would stay invisible.
 */
const isInUse = '[role="row"]:is(:hover, :focus-within)';

/**
 * `minWidth: 0` lets the column shrink below the width of its text; otherwise long titles would
 * push the time aside instead of ending in an ellipsis.
 */
export const texts = style({ display: 'flex', flexDirection: 'column', flex: 1, minWidth: 0 });

const line = { overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' } as const;

export const title = style({
  ...line,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Label Medium'],
});

export const preview = style({
  ...line,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Label Small'],
});

/** Gives way to the actions. */
export const time = style({
  flexShrink: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  fontVariantNumeric: 'tabular-nums',
  selectors: { [`${isInUse} &`]: { display: 'none' } },
});

/**
 * While invisible they are out of the flow and take no width from the texts. Once the focus
 * reaches one of them, `:focus-within` brings them into view.
 */
export const actions = style({
  display: 'flex',
  gap: 2,
  // Not hidden altogether: the Tab key has to find them.
  position: 'absolute',
  opacity: 0,
  pointerEvents: 'none',
  selectors: { [`${isInUse} &`]: { position: 'static', opacity: 1, pointerEvents: 'auto' } },
});

export const nothing = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  height: '100%',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
});

/**
 * As high and as far indented as a row, so that the text doesn't jump when the chats arrive.
 */
export const skeleton = style({
  display: 'flex',
  flexDirection: 'column',
  justifyContent: 'center',
  gap: 8,
  height: rowHeight,
  paddingInlineStart: 12,
});
