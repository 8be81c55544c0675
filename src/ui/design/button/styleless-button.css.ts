import { style } from '@vanilla-extract/css';
import { focusRing } from '../tokens/focus-ring.ts';

export const stylelessButton = style({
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
  ':focus-visible': focusRing,
});
