import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

export const card = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  gap: 4,
  boxSizing: 'border-box',
  width: '100%',
  padding: 16,
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.XLarge,
  background: 'none',
  color: Color['Text Base'],
  textAlign: 'start',
  selectors: {
    '&:enabled:hover': { background: Color['Opacity Surface'] },
    '&:disabled': { color: Color['Text Subtle'] },
    '&[data-border="dotted"]': { borderStyle: 'dashed' },
    '&:focus-visible': focusRing,
  },
});

export const accessories = style({ position: 'absolute', top: 12, insetInlineEnd: 12 });
export const emoji = style({ fontSize: 24, lineHeight: '32px' });

const clamped = (lines: number) =>
  ({
    display: '-webkit-box',
    WebkitBoxOrient: 'vertical',
    WebkitLineClamp: lines,
    overflow: 'hidden',
    overflowWrap: 'anywhere',
  }) as const;

export const title = style([
  { fontSize: Type.Size['Text Medium'], fontWeight: Type.Weight.Strong },
  clamped(2),
]);

export const description = style([
  { color: Color['Text Subtle'], fontSize: Type.Size['Text Small'] },
  clamped(3),
]);
