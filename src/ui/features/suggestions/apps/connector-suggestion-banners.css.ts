/*
 * Lays out the stacked banners and the line inside each; the compact form has tighter gaps and its
 * own padding.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';

export const group = recipe({
  base: { display: 'flex', flexDirection: 'column' },
  variants: { isCompact: { true: { gap: 4, padding: '4px 8px' }, false: { gap: 8 } } },
});

export const message = style({ display: 'flex', alignItems: 'center', gap: 8 });
