import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { pageEdge } from './page-edge.ts';

const { Color, Radius, Type } = designTokens;

/** Fills the page, so that what floats over its lower edge doesn't cover a few results. */
export const results = style({ flex: '1 0 auto', padding: `12px ${pageEdge} 24px` });

/** What the page shows, above it. */
export const note = style({ display: 'block', padding: '0 12px 12px' });

export const dropArea = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  minHeight: '100%',
});

/** Over everything that is in view, wherever the page is scrolled to. */
export const dropOverlay = style({
  position: 'absolute',
  zIndex: 4,
  inset: 0,
  background: `color-mix(in srgb, ${Color['Background Base']} 88%, transparent)`,
});

export const dropMessage = style({
  position: 'sticky',
  top: 12,
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 8,
  boxSizing: 'border-box',
  height: 'calc(100vh - 24px)',
  margin: 12,
  border: `1.5px dashed ${Color['Border Bold']}`,
  borderRadius: Radius.XLarge,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  pointerEvents: 'none',
});

export const dropTitle = style({ color: Color['Text Base'] });
