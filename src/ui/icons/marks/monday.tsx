/*
 * Draws two slanted bars and a dot. The bars are lines with round caps, which add 2.5 at both
 * ends: the first reaches down to y 19.
 */
import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const monday: Drawing = {
  shapes: () => (
    <>
      <path d="M3.5 16.5 8 8.5" stroke="#ff3d57" strokeWidth="5" strokeLinecap="round" />
      <path d="M11 16.5l4.5-8" stroke="#ffcb00" strokeWidth="5" strokeLinecap="round" />
      <circle cx="20" cy="16.5" r="2.7" fill="#00ca72" />
    </>
  ),
};

export const [MondayBright, MondayDark] = createIconPair('Monday', monday);
