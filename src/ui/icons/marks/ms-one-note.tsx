import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const msOneNote: Drawing = {
  definitions: [
    linear([7, 2, 22, 22], '#d38cf0', '#9332bf'),
    linear([1, 6, 13, 18], '#9a3fc4', '#6b1f93'),
  ],
  shapes: ([book, tile]) => (
    <>
      <path
        d="M8.500 2H20a2 2 0 0 1 2 2v16a2 2 0 0 1-2 2H8.500a2 2 0 0 1-2-2V4a2 2 0 0 1 2-2z"
        fill={book}
      />
      <path
        d="M18.500 7H22v4.500h-3.500zM18.500 12.500H22V17h-3.500z"
        fill="#fff"
        fillOpacity=".35"
      />
      <path
        d="M3 6h8.500a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H3a2 2 0 0 1-2-2V8a2 2 0 0 1 2-2z"
        fill={tile}
      />
      <path
        d="M4.300 15.500v-7h1.900l2.600 4.200V8.500h1.700v7H8.700L6 11.200v4.300z"
        fill="#fff"
      />
    </>
  ),
};

export const [MsOneNoteBright, MsOneNoteDark] = createIconPair('MsOneNote', msOneNote);
