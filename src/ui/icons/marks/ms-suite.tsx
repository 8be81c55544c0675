/*
 * Four flat squares in a field from 2 to 22: two sides of 9.5 and a gap of 1 make up the 20.
 */
import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const msSuite: Drawing = {
  shapes: () => (
    <>
      <path d="M2 2h9.5v9.5H2z" fill="#f35325" />
      <path d="M12.5 2H22v9.5h-9.5z" fill="#81bc06" />
      <path d="M2 12.5h9.5V22H2z" fill="#05a6f0" />
      <path d="M12.5 12.5H22V22h-9.5z" fill="#ffba08" />
    </>
  ),
};

export const [MsSuiteBright, MsSuiteDark] = createIconPair('MsSuite', msSuite);
