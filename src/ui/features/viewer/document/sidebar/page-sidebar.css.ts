/*
 * Styles a scrolling column of page thumbnails. The thumbnails are placed absolutely in the list,
 * so they give it no height: the component has to set the list's height and the top of each
 * thumbnail. The state of a thumbnail, current, focused or hovered, is read by the box inside it
 * to colour its border.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { pageSidebarWidth } from '../fit-scales.ts';
import { thumbnailBorder, thumbnailWidth } from './thumbnail-places.ts';

const { Color, Radius, Type } = designTokens;

export const sidebar = style({
  boxSizing: 'border-box',
  flexShrink: 0,
  width: pageSidebarWidth,
  overflow: 'hidden auto',
  // As for the pages beside it.
  willChange: 'scroll-position',
  borderInlineEnd: `1px solid ${Color['Border Subtle']}`,
});

export const list = style({ position: 'relative', outline: 'none' });

export const thumbnail = style({
  position: 'absolute',
  insetInline: 0,
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  color: Color['Text Subtle'],
  outline: 'none',
  textDecoration: 'none',
  ...tabularFigures,
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
  selectors: { '&[aria-current]': { color: Color['Text Base'], fontWeight: Type.Weight.Strong } },
});

/**
 * The border of 2 and the padding of 2 make up thumbnailBorder, so of 92 + 2 * 4 = 100 pixels, 92
 * are left for the paper. When the current thumbnail has keyboard focus, the focus colour wins:
 * both selectors weigh the same and it comes later.
 */
export const box = style({
  boxSizing: 'border-box',
  display: 'flex',
  width: thumbnailWidth + 2 * thumbnailBorder,
  marginBottom: 4,
  padding: thumbnailBorder - 2,
  border: '2px solid transparent',
  borderRadius: Radius.Small,
  selectors: {
    [`${thumbnail}[aria-current] &`]: { borderColor: Color['Primary CTA Base'] },
    [`${thumbnail}:focus-visible &`]: { borderColor: Color['Utility Focus Ring'] },
    [`${thumbnail}:hover:not([aria-current]) &`]: { borderColor: Color['Border Base'] },
  },
});

export const paper = style({
  display: 'flex',
  flex: 1,
  alignItems: 'center',
  justifyContent: 'center',
  overflow: 'hidden',
  borderRadius: 2,
  backgroundColor: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
});

/**
 * Until data-is-loaded is set, the picture is transparent and out of the flow, so it takes no room
 * in the paper.
 */
export const picture = style({
  width: '100%',
  height: '100%',
  selectors: { '&:not([data-is-loaded])': { position: 'absolute', opacity: 0 } },
});
