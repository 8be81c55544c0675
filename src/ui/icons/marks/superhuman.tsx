import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const superhuman: Drawing = {
  definitions: [linear([2, 2, 22, 22], '#ff6b9c', '#9b5cff', '#4f6bff')],
  shapes: ([paint]) => (
    <>
      <path d="M12 1.500 21.500 11l-3.200 3.200L12 8l-6.300 6.200L2.500 11z" fill={paint} />
      <path d="M12 11l6.300 6.200-3.200 3.200L12 17.300l-3.100 3.100-3.200-3.200z" fill={paint} />
    </>
  ),
};

export const [SuperhumanBright, SuperhumanDark] = createIconPair('Superhuman', superhuman);
