import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const quiet = style({ color: Color['Text Subtle'] });

/** A button whose text is a choice, not a command. */
export const trigger = style({ fontWeight: Type.Weight.Base });

export const label = style({ display: 'flex', alignItems: 'center', gap: 2 });

/** Logos stand below each other, whatever is chosen. */
export const modelSide = style({ display: 'flex', alignItems: 'center', gap: 8 });

export const modelCheck = style({ display: 'flex', width: 16 });

export const agent = style({ maxWidth: 250 });

export const about = style({ display: 'block', whiteSpace: 'normal' });
