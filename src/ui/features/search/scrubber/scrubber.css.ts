/*
 * A fixed frame of 36 by 20 pixels that cuts off whatever reaches beyond it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

export const tile = style({
  display: 'block',
  width: 36,
  height: 20,
  overflow: 'hidden',
  borderRadius: Radius.XSmall,
  background: Color['Opacity Surface - State 1'],
});
