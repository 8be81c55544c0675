/*
 * Lays out an invitation as one row: an optional icon, the texts taking the free width, then the
 * buttons. The embedded look is a second class laid over the base one.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const invitation = style({
  boxSizing: 'border-box',
  display: 'flex',
  alignItems: 'center',
  gap: 16,
  width: '100%',
  padding: '12px 8px 12px 16px',
  borderRadius: Radius.Large,
  background: Color['Background Subtle'],
});

// Reaches direct children only, so the icon gets 40 by 40 pixels while the close glyph and the
// small app icons, which are nested deeper, keep their own sizes.
globalStyle(`${invitation} > :is(svg, img)`, { width: 40, height: 40 });

/**
 * Must stay below the base class: both are equally specific, so the later rule wins.
 */
export const embedded = style({
  alignItems: 'flex-start',
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
});

export const apps = style({ display: 'flex', gap: 6, marginBottom: 6 });

export const texts = style({ flex: 1, minWidth: 0 });

export const title = style({
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
});

export const text = style({
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const buttonBelow = style({ marginTop: 10 });
