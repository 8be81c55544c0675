import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const narrative = style({ display: 'flex', flexDirection: 'column', gap: 4 });

/** As high as the text usually gets, so that the cards below stay in place when it comes. */
export const place = style({ display: 'flex', flexDirection: 'column', minHeight: 218 });

/** The lines give way to what the assistant tells of its work. */
export const lines = style({
  display: 'flex',
  flex: '1 1 0',
  flexDirection: 'column',
  gap: 16,
  minHeight: 0,
  overflow: 'hidden',
  marginTop: 14,
});

export const text = style({});

/** Each link names a source, so it stays behind the words. */
globalStyle(`${text} a`, {
  ...cutText,
  display: 'inline-block',
  maxWidth: 200,
  padding: '0 6px',
  borderRadius: Radius.Small,
  background: Color['Opacity Surface'],
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: '18px',
  textDecoration: 'none',
  verticalAlign: 'text-bottom',
});
globalStyle(`${text} a:hover`, { background: Color['Opacity Surface - State 1'] });
