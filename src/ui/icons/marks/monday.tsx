import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const monday: Drawing = {
  shapes: () => (
    <>
      <path d="M3.500 16.500 8 8.500" stroke="#ff3d57" strokeWidth="5" strokeLinecap="round" />
      <path d="M11 16.500l4.500-8" stroke="#ffcb00" strokeWidth="5" strokeLinecap="round" />
      <circle cx="20" cy="16.500" r="2.700" fill="#00ca72" />
    </>
  ),
};

export const [MondayBright, MondayDark] = createIconPair('Monday', monday);
