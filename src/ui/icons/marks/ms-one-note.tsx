/*
 * Draws a book with a lettered tile over its left side, using one gradient for each.
 */
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const msOneNote: Drawing = {
  definitions: [
    linear([7, 2, 22, 22], '#d38cf0', '#9332bf'),
    linear([1, 6, 13, 18], '#9a3fc4', '#6b1f93'),
  ],
  // The tile reaches to x 13.5 and the book starts at 6.5, so the tile must come later. The tabs
  // are partly transparent to let the book's gradient through.
  shapes: ([book, tile]) => (
    <>
      <path
        d="M8.5 2H20a2 2 0 0 1 2 2v16a2 2 0 0 1-2 2H8.5a2 2 0 0 1-2-2V4a2 2 0 0 1 2-2z"
        fill={book}
      />
      <path d="M18.5 7H22v4.5h-3.5zM18.5 12.5H22V17h-3.5z" fill="#fff" fillOpacity=".35" />
      <path
        d="M3 6h8.5a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H3a2 2 0 0 1-2-2V8a2 2 0 0 1 2-2z"
        fill={tile}
      />
      <path d="M4.3 15.5v-7h1.9l2.6 4.2V8.5h1.7v7H8.7L6 11.2v4.3z" fill="#fff" />
    </>
  ),
};

export const [MsOneNoteBright, MsOneNoteDark] = createIconPair('MsOneNote', msOneNote);
