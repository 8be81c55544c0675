import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { pageEdge } from '../page/page-edge.ts';

const { Color, Type } = designTokens;

/** Stays while the results scroll below it. */
export const header = style({
  position: 'sticky',
  top: 0,
  zIndex: 2,
  padding: `12px ${pageEdge} 0`,
  background: Color['Background Base'],
  boxShadow: `inset 0 -1px 0 ${Color['Border Subtle']}`,
});

/** Below the field that stands above all pages of the launcher. */
export const launcherHeader = style([header, { paddingTop: 0 }]);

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
