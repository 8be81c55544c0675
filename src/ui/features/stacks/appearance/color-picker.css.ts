/*
 * Styles the colour picker and the rows of colour swatches in menus. A surface and its marker are
 * laid out here, while their colours and the marker's place arrive through CSS variables that
 * `ColorArea` sets inline, so dragging needs no new classes.
 */
import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius } = designTokens;

export const picker = style({ display: 'flex', flexDirection: 'column', gap: 16, width: 232 });

export const surface = createVar();
export const markerColor = createVar();
export const markerX = createVar();
export const markerY = createVar();

/**
 * Has no height of its own, since the marker is positioned absolutely: `square` or `hue` must be
 * added. Without `touchAction: 'none'` a finger's drag could scroll the page and end the pointer
 * events.
 */
export const area = style({
  position: 'relative',
  borderRadius: Radius.Small,
  background: surface,
  cursor: 'crosshair',
  touchAction: 'none',
  ':focus-visible': focusRing,
});

export const square = style({ height: 144 });

export const hue = style({ height: 12, borderRadius: Radius.Circular, cursor: 'pointer' });

/**
 * The shift by half its size puts the marker's centre, not its corner, on the chosen point.
 */
export const marker = style({
  position: 'absolute',
  insetInlineStart: markerX,
  top: markerY,
  width: 16,
  height: 16,
  border: '2px solid #fff',
  borderRadius: Radius.Circular,
  boxShadow: '0 0 0 1px rgb(0 0 0 / 0.24), 0 1px 4px rgb(0 0 0 / 0.24)',
  backgroundColor: markerColor,
  transform: 'translate(-50%, -50%)',
  pointerEvents: 'none',
});

export const hexRow = style({ display: 'flex', alignItems: 'center', gap: 8 });

export const hexField = style({ flex: 1, minWidth: 0 });

export const buttons = style({ display: 'flex', justifyContent: 'flex-end', gap: 8 });

/** The soft colours stand on one line, the deep ones below. */
export const swatches = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(9, 28px)',
  paddingInline: 16,
  paddingBlock: 4,
});

/** A row of a menu that is as small as a colour needs. */
export const swatch = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flex: 'none',
  width: 28,
  minHeight: 28,
  padding: 0,
  borderRadius: Radius.Circular,
});

export const dot = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 20,
  height: 20,
  borderRadius: Radius.Circular,
  backgroundColor: Color['Primary Surface'],
  color: Color['Text Base'],
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
});

/**
 * Worn together with `dot` and must stay below it: both rules weigh the same, so the later one
 * wins.
 */
export const emptyDot = style({ backgroundColor: 'transparent', color: Color['Text Subtle'] });
