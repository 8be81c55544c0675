import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { pageEdge } from '../page/page-edge.ts';

const { Color, Radius, Type } = designTokens;

/** Stays while the results scroll below it. */
export const header = style({
  position: 'sticky',
  top: 0,
  zIndex: 2,
  padding: `12px ${pageEdge}px 0`,
  background: Color['Background Base'],
  boxShadow: `inset 0 -1px 0 ${Color['Border Subtle']}`,
});

export const field = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  boxSizing: 'border-box',
  height: 40,
  padding: '0 6px 0 12px',
  borderRadius: Radius.Large,
  background: Color['Opacity Surface'],
  color: Color['Text Subtle'],
  ':focus-within': { boxShadow: `inset 0 0 0 1px ${Color['Border Bold']}` },
});

export const input = style({
  flex: 1,
  minWidth: 0,
  height: '100%',
  padding: 0,
  border: 0,
  outline: 'none',
  background: 'none',
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Medium'],
});

/** Lies on the line of the texts below. */
export const suggestion = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 6,
  minHeight: 28,
  padding: '0 12px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});

export const dot = style({ color: Color['Text Subtle'] });

export const suggestedQuery = style({
  marginLeft: 4,
  color: Color['Primary Base'],
  ':hover': { textDecoration: 'underline' },
});
