import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const footer = style({ display: 'flex', gap: 4 });

/** As quiet as the actions that it stands beside. */
globalStyle(`${footer} button`, { color: Color['Text Subtle'], fontWeight: Type.Weight.Base });
