import trello from 'simple-icons/icons/trello.svg?raw';
import { ProductGlyph } from '#ui/shell/product-glyph.tsx';
import { outlineParts } from '../drawing/brand-drawings.tsx';
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createLogo } from './connector-logo.tsx';

export const VeskLogoBright = createLogo('VeskLogoBright', productSign('#24211d'));
export const VeskLogoDark = createLogo('VeskLogoDark', productSign('#f4f2ee'));

export const GoogleLogo = createLogo('GoogleLogo', {
  shapes: () => (
    <g strokeWidth="4.400">
      <path d="M4.200 7.500a9 9 0 0 1 14.160-1.860" stroke="#ea4335" />
      <path d="M4.200 16.500a9 9 0 0 1 0-9" stroke="#fbbc04" />
      <path d="M18.360 18.360A9 9 0 0 1 4.200 16.500" stroke="#34a853" />
      <path d="M12 12h9a9 9 0 0 1-2.640 6.360" stroke="#4285f4" />
    </g>
  ),
});

export const RingLogo = createLogo('RingLogo', {
  shapes: () => (
    <>
      <circle cx="12" cy="12" r="12" fill="#fff" />
      <circle cx="12" cy="12" r="7.500" stroke="#ff5043" strokeWidth="4.2375" />
      <circle cx="12" cy="12" r="2" fill="#000" />
    </>
  ),
});

export const SlackLogo = createLogo('SlackLogo', {
  shapes: () =>
    ['#36c5f0', '#2eb67d', '#ecb22e', '#e01e5a'].map((color, quarter) => (
      <path
        key={color}
        d="M9 1.500a2.250 2.250 0 0 0 0 4.500h2.250V3.750A2.250 2.250 0 0 0 9 1.500zM3.750 7.500H9A2.250 2.250 0 0 1 9 12H3.750a2.250 2.250 0 0 1 0-4.500z"
        fill={color}
        transform={`rotate(${quarter * 90} 12 12)`}
      />
    )),
});

export const TrelloLogo = createLogo('TrelloLogo', {
  definitions: [linear([12, 0, 12, 24], '#2684ff', '#0052cc')],
  shapes: ([paint]) => <path d={outlineParts(trello).join('')} fill={paint} />,
});

function productSign(color: string): Drawing {
  return { shapes: () => <ProductGlyph size={24} color={color} /> };
}
