/*
 * Draws a stem and two bars with gradients. The stem's colour is the one thing that differs
 * between the modes.
 */
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

const bright = draw('#001b38');
const dark = draw('#fff');
/** For both modes: navy and white would each vanish in one of them. */
export const front = draw('#5578a8');

export const [FrontBright, FrontDark] = createIconPair('Front', bright, dark);

/**
 * The stem ends at x 7 and the bars start at 9, so the ground shows between them whatever colour
 * the stem has.
 */
function draw(stemColor: string): Drawing {
  return {
    definitions: [
      linear([9, 3, 22, 9], '#ff5f7c', '#ff0057'),
      linear([9, 11, 19, 16], '#c9a2ff', '#7b5cff'),
    ],
    shapes: ([upperPaint, lowerPaint]) => (
      <>
        <path d="M2 7a5 5 0 0 1 5-5v15a5 5 0 0 1-5 5z" fill={stemColor} />
        <path d="M9 2h13v2a5 5 0 0 1-5 5H9z" fill={upperPaint} />
        <path d="M9 11h10v1a5 5 0 0 1-5 5H9z" fill={lowerPaint} />
      </>
    ),
  };
}
