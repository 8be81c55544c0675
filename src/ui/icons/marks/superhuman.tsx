/*
 * Draws two stacked folded bands in a single gradient and makes the bright and dark icons from
 * that one drawing.
 */
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const superhuman: Drawing = {
  definitions: [linear([2, 2, 22, 22], '#ff6b9c', '#9b5cff', '#4f6bff')],
  // Both paths take the same paint, so the colours run on from one to the other.
  shapes: ([paint]) => (
    <>
      <path d="M12 1.5 21.5 11l-3.2 3.2L12 8l-6.3 6.2L2.5 11z" fill={paint} />
      <path d="M12 11l6.3 6.2-3.2 3.2L12 17.3l-3.1 3.1-3.2-3.2z" fill={paint} />
    </>
  ),
};

export const [SuperhumanBright, SuperhumanDark] = createIconPair('Superhuman', superhuman);
