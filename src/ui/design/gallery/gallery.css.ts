/*
 * Lays out the gallery page as a fixed side column with links and a wide column of examples.
 * Colours and type come from the design tokens and so follow the chosen look, while distances are
 * plain pixels.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Type, Radius } = designTokens;

// The browser's own margin would make the page higher than the window, as it already asks for
// 100vh.
globalStyle('body', { margin: 0 });

/**
 * The lower bound of 0 lets the second column become narrower than its content; a bare 1fr would
 * grow with a wide example.
 */
export const page = style({
  display: 'grid',
  gridTemplateColumns: '200px minmax(0, 1fr)',
  minHeight: '100vh',
  backgroundColor: Color['Background Base'],
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  WebkitFontSmoothing: 'antialiased',
});

/**
 * Stays in view while the examples scroll and scrolls by itself when the links are higher than the
 * window.
 */
export const side = style({
  position: 'sticky',
  top: 0,
  height: '100vh',
  overflowY: 'auto',
  padding: '20px 12px',
  backgroundColor: Color['Background Subtle'],
  borderRight: `1px solid ${Color['Border Subtle']}`,
});

export const sideLink = style({
  display: 'block',
  padding: '4px 8px',
  borderRadius: Radius.Small,
  color: Color['Text Subtle'],
  textDecoration: 'none',
  ':hover': { backgroundColor: Color['Opacity Surface'], color: Color['Text Base'] },
  ':focus-visible': { outline: `2px solid ${Color['Utility Focus Ring']}` },
});

/**
 * The margin of 8 matches the padding of the links, so both texts start 12 + 8 = 20 pixels from
 * the edge.
 */
export const title = style({
  margin: '0 8px 12px',
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

export const looks = style({ display: 'grid', gap: 4, marginBottom: 16, padding: '0 8px' });

export const content = style({ padding: '24px 32px 96px', minWidth: 0 });

/**
 * Leaves 24 pixels above a group when a link jumps to it.
 */
export const group = style({ marginBottom: 48, scrollMarginTop: 24 });

export const groupName = style({
  margin: '0 0 12px',
  fontSize: Type.Size['Title Medium'],
  fontWeight: Type.Weight.Strong,
});

export const example = style({
  display: 'grid',
  gridTemplateColumns: '140px minmax(0, 1fr)',
  alignItems: 'start',
  gap: 16,
  padding: '12px 0',
  borderTop: `1px solid ${Color['Border Subtle']}`,
});

export const exampleName = style({ color: Color['Text Subtle'], paddingTop: 4 });
