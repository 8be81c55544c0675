/*
 * Draws a square of four coloured quarters with a white pen across them, and makes the bright and
 * dark icons from it.
 */
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

const whiteboard: Drawing = {
  definitions: [
    linear([2, 2, 12, 12], '#73c3e2', '#4ea9cd'),
    linear([12, 2, 22, 12], '#b9c0a5', '#98a27e'),
    linear([2, 12, 12, 22], '#f1bf8e', '#e09a58'),
    linear([12, 12, 22, 22], '#f7f7f7', '#c9c9c9'),
  ],
  // The paints come in the order of the definitions, so both lists must change together. The pen
  // comes last because SVG paints later shapes over earlier ones.
  shapes: ([topLeft, topRight, bottomLeft, bottomRight]) => (
    <>
      <path d="M6 2h6v10H2V6a4 4 0 0 1 4-4z" fill={topLeft} />
      <path d="M12 2h6a4 4 0 0 1 4 4v6H12z" fill={topRight} />
      <path d="M2 12h10v10H6a4 4 0 0 1-4-4z" fill={bottomLeft} />
      <path d="M12 12h10v6a4 4 0 0 1-4 4h-6z" fill={bottomRight} />
      <path d="M15.5 5.5l3 3-8.8 8.8-4.2 1.2 1.2-4.2z" fill="#fff" />
    </>
  ),
};

export const [WhiteboardBright, WhiteboardDark] = createIconPair('Whiteboard', whiteboard);
