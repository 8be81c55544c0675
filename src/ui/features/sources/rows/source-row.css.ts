/*
 * Styles shared by the rows of added sources and of running uploads: icon, texts that take the
 * free width, then the controls. Long titles and facts are cut with an ellipsis instead of
 * wrapping, as the row's height is fixed.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The 12 pixels on the left offset the list's margin of -12, so the icon lines up with the caption
 * while the hover background reaches beyond it.
 */
export const row = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 48,
  padding: '0 8px 0 12px',
  borderRadius: Radius.Medium,
  selectors: { '&:hover, &:focus-within': { background: Color['Opacity Surface'] } },
});

/**
 * The fixed width makes titles start at the same place in each row. Quiet icons, as for uploads,
 * are faded and grey.
 */
export const icon = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 24,
  selectors: { '&[data-is-quiet=true]': { opacity: 0.5, filter: 'grayscale(1)' } },
});

/**
 * Without minWidth 0 a long title would push the controls out of the row.
 */
export const texts = style({ flex: 1, minWidth: 0, fontFamily: Type.Family.Text });

export const title = style({
  overflow: 'hidden',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
  selectors: { '&[data-is-quiet=true]': { color: Color['Text Subtle'] } },
});

export const facts = style({
  overflow: 'hidden',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const line = style({ display: 'flex', minWidth: 0 });

/** Stands before the other facts. */
export const author = style({ flexShrink: 0, '::after': { content: '"·"', margin: '0 6px' } });

export const failure = style({ color: Color['Alert Base'] });

export const hint = style({
  display: 'flex',
  borderRadius: Radius.Small,
  color: Color['Text Subtle'],
  selectors: { '&:focus-visible': focusRing },
});
