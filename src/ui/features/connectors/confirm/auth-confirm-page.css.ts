import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/** This page stands alone: no window of ours has these styles. */
globalStyle('body', { margin: 0 });

export const page = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  boxSizing: 'border-box',
  minHeight: '100vh',
  padding: '32px 24px',
  background: Color['Background Base'],
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
});

export const brand = style({ display: 'flex', alignItems: 'center', gap: 8 });

/** In the same place in each state, however long the texts are. */
export const panel = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  width: '100%',
  maxWidth: 400,
  marginTop: '18vh',
  textAlign: 'center',
});

export const title = style({ margin: '20px 0 0' });

export const description = style({
  margin: '6px 0 24px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
  textWrap: 'balance',
});
