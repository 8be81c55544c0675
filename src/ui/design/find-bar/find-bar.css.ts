/*
 * Lays the find bar out as one row that floats at the inline end of the nearest positioned
 * element, with the field taking the room that status and buttons leave.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';
import { tabularFigures } from '../tokens/fonts.ts';
import { edgeWithoutColors } from '../tokens/without-colors.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/**
 * The 40px are the inset of 20 on both sides: in a container 300px wide the bar shrinks to 260px.
 */
export const bar = style({
  position: 'absolute',
  insetInlineEnd: 20,
  display: 'flex',
  alignItems: 'center',
  boxSizing: 'border-box',
  gap: 2,
  width: 348,
  maxWidth: 'calc(100% - 40px)',
  padding: 4,
  borderRadius: Radius.Large,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Floating}`,
  ...edgeWithoutColors,
});

export const field = style({ flex: 1, minWidth: 0 });

export const status = style({
  ...tabularFigures,
  flexShrink: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  whiteSpace: 'nowrap',
  selectors: { '&:not(:empty)': { paddingInline: 6 } },
});
