import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Spacing, Type } = designTokens;

/** Below the page, which gets smaller: the user may want to put the texts elsewhere first, in any of its fields. */
export const place = style({
  flexShrink: 0,
  boxSizing: 'border-box',
  maxHeight: '30vh',
  overflowY: 'auto',
  padding: `${Spacing['12']} ${Spacing['20']}`,
  borderTop: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Subtle'],
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});
globalStyle(`#root:has(${place})`, { display: 'flex', flexDirection: 'column' });

export const texts = style({ margin: 0, padding: 0, listStyle: 'none' });

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: Spacing['8'],
  marginTop: Spacing['4'],
});

export const text = style({
  flex: 1,
  minWidth: 0,
  maxHeight: 60,
  overflowY: 'auto',
  overflowWrap: 'anywhere',
  whiteSpace: 'pre-wrap',
  color: Color['Text Subtle'],
  userSelect: 'text',
});
