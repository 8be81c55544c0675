import { globalStyle, style } from '@vanilla-extract/css';
import { focusRing } from '../tokens/focus-ring.ts';

export const stylelessButton = style({});

// Without weight: the styles of whoever uses it win, whichever style sheet loads first.
globalStyle(`:where(${stylelessButton})`, {
  appearance: 'none',
  margin: 0,
  padding: 0,
  border: 0,
  background: 'none',
  color: 'inherit',
  font: 'inherit',
  letterSpacing: 'inherit',
  textAlign: 'inherit',
  outline: 'none',
});
globalStyle(`:where(${stylelessButton}:focus-visible)`, focusRing);
