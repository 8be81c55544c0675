/*
 * Styles a full-height page out of the design tokens: a vertically centred column for title and
 * text, and a rounded scene that holds a picture. The picture has a fixed width, and the scene
 * cuts off what doesn't fit.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const page = style({
  height: '100%',
  overflow: 'hidden',
  background: Color['Background Base'],
  color: Color['Text Base'],
});

export const words = style({
  display: 'flex',
  flexDirection: 'column',
  justifyContent: 'center',
  height: '100%',
});

export const title = style({
  margin: '0 0 16px',
  fontSize: 28,
  fontWeight: Type.Weight.Strong,
  letterSpacing: '-0.02em',
  lineHeight: '36px',
  textWrap: 'balance',
});

export const text = style({
  margin: '0 0 10px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
  textWrap: 'pretty',
});

/**
 * The 24px taken from the height make up for the margins of 12px above and below. With a plain
 * 100% the scene would stick out of its parent.
 */
export const scene = style({
  display: 'flex',
  alignItems: 'center',
  boxSizing: 'border-box',
  height: 'calc(100% - 24px)',
  margin: '12px 12px 12px 0',
  paddingInlineStart: 48,
  overflow: 'hidden',
  borderRadius: Radius.XXLarge,
  background: Color['Background Subtle'],
});

/** The picture goes on beyond the edge. */
export const picture = style({
  display: 'block',
  width: 700,
  maxWidth: 'none',
  borderRadius: Radius.XLarge,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Floating}`,
});
