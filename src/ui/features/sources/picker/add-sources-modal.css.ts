/*
 * Styles for the modal's footer and error line; the growing spacer pushes Done to the far end.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const foot = style({ display: 'flex', alignItems: 'center', flex: 1, gap: 8 });

export const spring = style({ flex: 1 });

export const error = style({ margin: '8px 24px', color: designTokens.Color['Alert Base'] });
