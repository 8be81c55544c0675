/*
 * Turns small pictures written as shapes in code, or made by a helper, into logo components. Each
 * call gives `createLogo` a name and a `Drawing` on the grid of 24 units. The drawings are built
 * while the module loads; their elements are made when `shapes` is called.
 */
import trello from 'simple-icons/icons/trello.svg?raw';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import { outlineParts, signTile } from '../drawing/brand-drawings.tsx';
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createLogo } from './connector-logo.tsx';

export const VeskLogoBright = createLogo('VeskLogoBright', productSign('#24211d'));
export const VeskLogoDark = createLogo('VeskLogoDark', productSign('#f4f2ee'));

export const HavlundLogo = createLogo(
  'HavlundLogo',
  signTile('#2f5fe0', 'M6 6h3v4.5h6V6h3v12h-3v-4.8H9V18H6z'),
);

/**
 * The arcs lie on one circle of radius 9 around 12,12, so the stroke of 4.4 covers radii 6.8 to
 * 11.2. They set no fill and must inherit `none`, or SVG would fill them black.
 */
export const GoogleLogo = createLogo('GoogleLogo', {
  shapes: () => (
    <g strokeWidth="4.4">
      <path d="M4.2 7.5a9 9 0 0 1 14.16-1.86" stroke="#ea4335" />
      <path d="M4.2 16.5a9 9 0 0 1 0-9" stroke="#fbbc04" />
      <path d="M18.36 18.36A9 9 0 0 1 4.2 16.5" stroke="#34a853" />
      <path d="M12 12h9a9 9 0 0 1-2.64 6.36" stroke="#4285f4" />
    </g>
  ),
});

export const RingLogo = createLogo('RingLogo', {
  shapes: () => (
    <>
      <circle cx="12" cy="12" r="12" fill="#fff" />
      <circle cx="12" cy="12" r="7.5" stroke="#ff5043" strokeWidth="4.2375" />
      <circle cx="12" cy="12" r="2" fill="#000" />
    </>
  ),
});

/**
 * One path in the upper left quarter, turned about the centre by 0, 90, 180 and 270 degrees. The
 * colours are the keys, so none may appear twice.
 */
export const SlackLogo = createLogo('SlackLogo', {
  shapes: () =>
    ['#36c5f0', '#2eb67d', '#ecb22e', '#e01e5a'].map((color, quarter) => (
      <path
        key={color}
        d="M9 1.5a2.25 2.25 0 0 0 0 4.5h2.25V3.75A2.25 2.25 0 0 0 9 1.5zM3.75 7.5H9A2.25 2.25 0 0 1 9 12H3.75a2.25 2.25 0 0 1 0-4.5z"
        fill={color}
        transform={`rotate(${quarter * 90} 12 12)`}
      />
    )),
});

export const TrelloLogo = createLogo('TrelloLogo', {
  definitions: [linear([12, 0, 12, 24], '#2684ff', '#0052cc')],
  // `outlineParts` cuts before each `M` and drops nothing, so the join gives back the whole
  // outline.
  shapes: ([paint]) => <path d={outlineParts(trello).join('')} fill={paint} />,
});

/**
 * A function declaration is hoisted, which lets the constants at the top call it while the module
 * loads.
 */
function productSign(color: string): Drawing {
  return { shapes: () => <ProductGlyph size={24} color={color} /> };
}
