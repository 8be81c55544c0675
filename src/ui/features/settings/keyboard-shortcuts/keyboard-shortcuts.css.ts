import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const editor = style({ display: 'flex', alignItems: 'center', gap: 4, minWidth: 0 });

export const field = style({ width: 180, minWidth: 0 });

/** There for the keyboard alone, while the keys show in its place. */
export const hiddenInput = style({ width: 0, flex: 'none', padding: 0, caretColor: 'transparent' });

export const keys = style({ display: 'inline-flex', alignItems: 'center', gap: 12 });

export const pencil = style({ color: designTokens.Color['Text Subtle'] });
