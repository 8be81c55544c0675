import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const choice = style({
  alignSelf: 'flex-end',
  marginTop: 'auto',
  padding: '8px 14px',
  borderRadius: Radius.XXLarge,
  borderEndEndRadius: Radius.XSmall,
  background: Color['Opacity Surface'],
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
});

export const question = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
  minWidth: 0,
  margin: 'auto 0 0',
  padding: 0,
  border: 0,
  outline: 'none',
  selectors: { [`${choice} + &`]: { marginTop: 0 } },
});

export const questionText = style({
  marginBottom: 12,
  padding: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
});

export const chips = style({ display: 'flex', flexWrap: 'wrap', gap: 8 });

export const toneSign = style({
  display: 'flex',
  alignItems: 'center',
  color: Color['Text Subtle'],
});
