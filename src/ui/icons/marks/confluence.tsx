/*
 * Paints the two parts of the published outline with gradients, and shrinks the lower part a
 * little for the dark mode.
 */
import outline from 'simple-icons/icons/confluence.svg?raw';
import { outlineParts } from '../drawing/brand-drawings.tsx';
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

const [lower, upper] = outlineParts(outline);

export const confluence = draw();
// Bright shapes on a dark ground look larger than they are: the lower one makes room.
const dark = draw('translate(.4 .8) scale(.967)');

export const [ConfluenceBright, ConfluenceDark] = createIconPair('Confluence', confluence, dark);

/**
 * Without a transform the attribute is left out. The dark one scales first and then shifts: the
 * point 12,24 lands on 12.004,24.008, so the part shrinks towards its bottom middle.
 */
function draw(lowerTransform?: string): Drawing {
  return {
    definitions: [
      linear([23, 22, 6, 14], '#0052cc', '#2684ff'),
      linear([1, 2, 18, 10], '#0052cc', '#2684ff'),
    ],
    shapes: ([lowerPaint, upperPaint]) => (
      <>
        <path d={lower} fill={lowerPaint} transform={lowerTransform} />
        <path d={upper} fill={upperPaint} />
      </>
    ),
  };
}
