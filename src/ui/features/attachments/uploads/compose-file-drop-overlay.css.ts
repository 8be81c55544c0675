/*
 * Styles for the panel that lies over a drop target and for the small pile of sheets in it. The
 * panel is absolute, so the element around it has to be positioned. `sheets` is the box that the
 * pile is placed in: each `sheet` starts at the same spot and is then moved by its position among
 * its siblings.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const overlay = style({
  position: 'absolute',
  zIndex: 3,
  inset: 8,
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 4,
  padding: 24,
  border: `1.5px dashed ${Color['Selection Base']}`,
  borderRadius: Radius.XLarge,
  background: `color-mix(in srgb, ${Color['Selection Base']} 9%, ${Color['Background Base']})`,
  color: Color['Text Subtle'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textAlign: 'center',
  // The element below takes the files.
  pointerEvents: 'none',
});

export const title = style({
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
});

export const limits = style({ maxWidth: 440 });

export const sheets = style({ position: 'relative', width: 96, height: 64, marginBottom: 12 });

/**
 * The common spot is the middle: 28 on the left and 40 of width leave 28 of the 96 on the right.
 * The third sheet is painted last and so covers the other two.
 */
export const sheet = style({
  position: 'absolute',
  top: 4,
  left: 28,
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 40,
  height: 52,
  borderRadius: Radius.Small,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
  selectors: {
    '&:nth-child(1)': { transform: 'translate(-26px, 4px) rotate(-12deg)' },
    '&:nth-child(2)': { transform: 'translate(26px, 4px) rotate(12deg)' },
    '&:nth-child(3)': { transform: 'translateY(-4px)' },
  },
});
