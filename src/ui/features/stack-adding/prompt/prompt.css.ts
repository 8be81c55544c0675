/*
 * Lays out the page that shows a stack being made, and sets the width of the prompt field that
 * starts it. The page centres one column, and each step gets its colour from the `data-state` that
 * the component puts on it.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const page = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  height: '100%',
});
/**
 * Out of the flow, so the bar keeps to the top edge of `page` and the column stays centred.
 */
export const bar = style({ position: 'absolute', insetInline: 0, top: 0 });
export const middle = style({ display: 'grid', justifyItems: 'center', gap: 12 });

/**
 * Only the midpoint is given: the browser takes 0% and 100% from the element's own style, so each
 * round ends where it began.
 */
const glow = keyframes({ '50%': { opacity: 0.45, transform: 'scale(0.92)' } });
export const sign = style({
  display: 'inline-flex',
  color: Color['Selection Base'],
  '@media': {
    '(prefers-reduced-motion: no-preference)': {
      animation: `${glow} 1.6s ease-in-out infinite`,
    },
  },
});

export const title = style({
  margin: 0,
  fontSize: Type.Size['Title Small'],
  lineHeight: '28px',
  fontWeight: Type.Weight.Strong,
});

export const steps = style({ display: 'grid', gap: 8, margin: 0, padding: 0, listStyle: 'none' });
export const step = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
  selectors: { '&[data-state=current]': { color: Color['Text Base'] } },
});
export const mark = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 16,
  height: 16,
});
export const announcement = style([visuallyHidden]);

export const field = style({ width: '100%', maxWidth: 440, marginTop: 8 });
