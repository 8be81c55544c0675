/*
 * Draws a cloud as one closed path in a flat blue, its bumps made of arcs that end where they
 * began.
 */
import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const salesforce: Drawing = {
  shapes: () => (
    <path
      d="M10 6.2a4.6 4.6 0 0 1 7.3 1.1 4.9 4.9 0 1 1 1 9.3 4 4 0 0 1-5 1.8 4.7 4.7 0 0 1-8.3-.7A4.3 4.3 0 0 1 2.7 10 4.7 4.7 0 0 1 10 6.2z"
      fill="#00a1e0"
    />
  ),
};

export const [SalesforceBright, SalesforceDark] = createIconPair('Salesforce', salesforce);
