import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

const { Spacing } = designTokens;

export const label = style({ display: 'flex', alignItems: 'center', gap: Spacing['8'] });

/** Stays in reach above the link that covers the card. */
export const actions = style({ position: 'relative', zIndex: 2 });

export const mobileActions = style({ marginTop: Spacing['8'] });

export const footer = style({});

globalStyle(`${footer} :is(a, button)`, { position: 'relative', zIndex: 2 });
