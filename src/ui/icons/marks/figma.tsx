/*
 * Builds the sign from five flat pieces on a grid of 8 units: two columns that meet at x 12, and
 * rows starting at y 0, 8 and 16.
 */
import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const figma: Drawing = {
  shapes: () => (
    <>
      <path d="M12 0H8a4 4 0 0 0 0 8h4z" fill="#f24e1e" />
      <path d="M12 0h4a4 4 0 0 1 0 8h-4z" fill="#ff7262" />
      <path d="M12 8H8a4 4 0 0 0 0 8h4z" fill="#a259ff" />
      <circle cx="16" cy="12" r="4" fill="#1abcfe" />
      <path d="M12 16H8a4 4 0 1 0 4 4z" fill="#0acf83" />
    </>
  ),
};

export const [FigmaBright, FigmaDark] = createIconPair('Figma', figma);
