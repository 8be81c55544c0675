/*
 * Lays out the search bar as one row that floats over the pages, in which the field takes the room
 * that the counter and the buttons leave.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/** Over the pages, at their upper end. */
export const bar = style({
  position: 'absolute',
  zIndex: 4,
  top: 12,
  insetInlineEnd: 20,
  display: 'flex',
  alignItems: 'center',
  boxSizing: 'border-box',
  width: 'min(348px, calc(100% - 32px))',
  height: 44,
  paddingInlineEnd: 8,
  borderRadius: Radius.Large,
  backgroundColor: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Floating}`,
});

/**
 * Without the zero, a flex item wouldn't get narrower than its content.
 */
export const field = style({ flex: 1, minWidth: 0 });

/**
 * Keeps its full width on one line, so a longer count narrows the field instead.
 */
export const status = style({
  ...tabularFigures,
  flexShrink: 0,
  marginInline: 6,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  whiteSpace: 'nowrap',
});
