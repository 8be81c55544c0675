/*
 * Paints two parts of the published outline with a linear gradient each.
 */
import outline from 'simple-icons/icons/clickup.svg?raw';
import { outlineParts } from '../drawing/brand-drawings.tsx';
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

/**
 * Taken by position, like the paints below: the first definition goes to the first part, the
 * second to the other.
 */
const [smile, arrow] = outlineParts(outline);

export const clickUp: Drawing = {
  definitions: [
    linear([2, 21, 22, 21], '#8930fd', '#49ccf9'),
    linear([2, 8, 22, 8], '#ff02f0', '#ffc800'),
  ],
  shapes: ([smilePaint, arrowPaint]) => (
    <>
      <path d={smile} fill={smilePaint} />
      <path d={arrow} fill={arrowPaint} />
    </>
  ),
};

export const [ClickUpBright, ClickUpDark] = createIconPair('ClickUp', clickUp);
