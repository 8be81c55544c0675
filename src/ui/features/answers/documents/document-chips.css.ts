/*
 * Lays out chips in wrapping rows that are packed toward the end of the line.
 */
import { style } from '@vanilla-extract/css';

export const chips = style({
  display: 'flex',
  flexWrap: 'wrap',
  justifyContent: 'flex-end',
  gap: 6,
  maxWidth: '78%',
});

export const chip = style({ maxWidth: 220 });

/**
 * The doubled class outranks rules with a single class, whatever their order.
 */
export const icon = style({ selectors: { '&&': { display: 'flex', marginInlineEnd: 6 } } });

export const documentIcon = style({ display: 'inline-flex', flexShrink: 0 });
