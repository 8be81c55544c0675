/*
 * Draws one arrow three times, stepping down to the left, and cuts the result to a square for the
 * marks.
 */
import outline from 'simple-icons/icons/jira.svg?raw';
import { outlineParts } from '../drawing/brand-drawings.tsx';
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

/** The sign is one arrow, three times. The outline ends with the upper one. */
const arrow = outlineParts(outline).at(-1);

export const jira: Drawing = {
  definitions: [
    linear([23.5, 0.5, 17, 7], '#0052cc', '#2684ff'),
    linear([23.5, 0.5, 16, 8], '#0052cc', '#2684ff'),
  ],
  // The steps are even: the last shift, -11.44 by 11.514, is twice the middle one.
  shapes: ([middlePaint, lowerPaint]) => (
    <>
      <path d={arrow} fill="#2684ff" />
      <path d={arrow} fill={middlePaint} transform="translate(-5.72 5.757)" />
      <path d={arrow} fill={lowerPaint} transform="translate(-11.44 11.514)" />
    </>
  ),
};

/**
 * The square has to come last: jira.shapes takes the first two paints by position, and at(-1) then
 * finds the clip.
 */
const clipped: Drawing = {
  definitions: [...(jira.definitions ?? []), { type: 'square' }],
  shapes: (paints) => <g clipPath={paints.at(-1)}>{jira.shapes(paints)}</g>,
};

export const [JiraBright, JiraDark] = createIconPair('Jira', clipped);
