/*
 * Styles for the version history panel and the rows of its trees. The panel is a size container,
 * so the trees stand side by side or one below the other by the width of the panel and not of the
 * window. Rows set no padding at their start, because the tree component sets it inline from the
 * depth.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';
import { message as inPlaceOfAll } from '../session/session-chat.css.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The container query in the trees style measures this element through its containerType.
 */
export const view = style({
  ...tabularFigures,
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
  padding: 12,
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.XLarge,
  outline: 'none',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  containerType: 'inline-size',
});

export const head = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 8,
  color: Color['Text Subtle'],
});

export const select = style({ minWidth: 160 });

/**
 * An empty item with this style takes up the free width and pushes what follows to the end of the
 * line.
 */
export const spring = style({ flex: 1 });

export const message = style([inPlaceOfAll, { minHeight: 96 }]);

export const trees = style({
  display: 'grid',
  gap: 12,
  '@container': { '(min-width: 480px)': { gridTemplateColumns: '1fr 1fr' } },
});

/**
 * A tree is between 96 and 320 pixels high, padding included, and scrolls within itself beyond
 * that.
 */
export const tree = style({
  boxSizing: 'border-box',
  minWidth: 0,
  minHeight: 96,
  maxHeight: 320,
  overflowY: 'auto',
  padding: 8,
  borderRadius: Radius.Large,
  background: Color['Background Subtle'],
});

export const title = style({
  margin: 0,
  padding: '0 8px 4px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
});

export const crumbs = style({ padding: '0 8px 4px' });

export const nothing = style({ padding: '4px 8px', color: Color['Text Subtle'] });

export const list = style({ margin: 0, padding: 0, listStyle: 'none' });

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  minHeight: 28,
  paddingInlineEnd: 8,
});

/**
 * The fixed width also serves the empty span of entries without children, so that signs and names
 * line up.
 */
export const toggle = style({
  display: 'flex',
  flexShrink: 0,
  width: 14,
  borderRadius: Radius.XSmall,
  color: Color['Text Subtle'],
  ':focus-visible': insetFocusRing,
});

export const sign = style({ flexShrink: 0, color: Color['Text Subtle'] });

export const name = style({ ...cutText, flex: 1 });

export const folder = style([
  name,
  {
    borderRadius: Radius.XSmall,
    textAlign: 'start',
    selectors: {
      '&:hover': { textDecoration: 'underline' },
      '&:focus-visible': insetFocusRing,
    },
  },
]);
