import type { Drawing } from '../drawing/drawing.tsx';

/** A compass. The published outline has each of its marks, which nobody sees at this size. */
export const safari: Drawing = {
  shapes: () => (
    <>
      <circle cx="12" cy="12" r="11" fill="#006cff" />
      <circle cx="12" cy="12" r="9" stroke="#fff" strokeWidth="1.4" strokeDasharray=".6 1.756" />
      <path d="m18.2 5.8-4.7 7.7-3-3z" fill="#ff4b3e" />
      <path d="m5.8 18.2 4.7-7.7 3 3z" fill="#fff" />
    </>
  ),
};
