/*
 * Draws a sheet in an envelope, with a tile in front that carries a ring; the four larger shapes
 * have gradients.
 */
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const msOutlook: Drawing = {
  definitions: [
    linear([7, 2, 21, 11], '#50d9ff', '#1a8fe8'),
    linear([7, 10, 18, 22], '#2f9df4', '#1769d1'),
    linear([23, 10, 12, 22], '#7fdcff', '#2b9bf0'),
    linear([1, 7, 12, 19], '#1f7fe0', '#0c4fae'),
  ],
  // Later shapes cover earlier ones, so the envelope hides the sheet's lower edge. The ring shares
  // the tile's centre, 7,13, and its stroke reaches from 1.85 to 3.55 around it.
  shapes: ([sheet, left, right, tile]) => (
    <>
      <path d="M8.5 2h11a1.5 1.5 0 0 1 1.5 1.5V14H7V3.5A1.5 1.5 0 0 1 8.5 2z" fill={sheet} />
      <path d="M6 10l16 10a2 2 0 0 1-1.5 1.5h-12A2.5 2.5 0 0 1 6 19z" fill={left} />
      <path d="M23 10v9a2.5 2.5 0 0 1-2.5 2.5H8a2.5 2.5 0 0 1-1.6-.8z" fill={right} />
      <path d="M3 7h8a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H3a2 2 0 0 1-2-2V9a2 2 0 0 1 2-2z" fill={tile} />
      <circle cx="7" cy="13" r="2.7" stroke="#fff" strokeWidth="1.7" />
    </>
  ),
};

export const [MsOutlookBright, MsOutlookDark] = createIconPair('MsOutlook', msOutlook);
