/*
 * Gives the agent page its centred column while loading, at most 704 pixels wide, and its subdued,
 * centred message text.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const waiting = style({ maxWidth: 704, margin: '0 auto', padding: '64px 24px' });

export const message = style({
  padding: '96px 24px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  textAlign: 'center',
});
