/*
 * Draws a cloud from four overlapping shapes, each with a gradient of its own; one drawing serves
 * both modes.
 */
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const msOneDrive: Drawing = {
  definitions: [
    linear([4, 6, 15, 14], '#0a4fa8', '#0f6cbd'),
    linear([14, 8, 22, 15], '#1a86d9', '#1490df'),
    linear([1, 10, 10, 19], '#1368ce', '#1a86d9'),
    linear([6, 20, 21, 14], '#28a8ea', '#5fd0f8'),
  ],
  // SVG paints in document order, so the back comes first and the front last. The names follow the
  // order of the definitions: moving one there recolours the shapes here.
  shapes: ([back, right, left, front]) => (
    <>
      <path d="M4.5 10.5a6.5 6.5 0 0 1 12.3-1.7L13 15z" fill={back} />
      <path d="M12 10.5a6 6 0 0 1 7.2 1.1 4.3 4.3 0 0 1 2.6 6.9z" fill={right} />
      <path d="M5.5 9.7a4.9 4.9 0 0 1 5.6.4l3 2.4L3 18.6a4.9 4.9 0 0 1 2.5-8.9z" fill={left} />
      <path d="M2.6 18.2 13 11.9l9 6.4a4.4 4.4 0 0 1-3 1.2H6a5 5 0 0 1-3.4-1.3z" fill={front} />
    </>
  ),
};

export const [MsOneDriveBright, MsOneDriveDark] = createIconPair('MsOneDrive', msOneDrive);
