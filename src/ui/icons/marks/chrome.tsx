import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

/** From the inner ring to the rim, along two tangents of the ring. */
const third = 'M12 6.5h9.526a11 11 0 0 0-19.052 0l4.763 8.25A5.5 5.5 0 0 1 12 6.5z';

export const chrome: Drawing = {
  shapes: () => (
    <>
      <path d={third} fill="#ea4335" />
      <path d={third} fill="#fbbc04" transform="rotate(120 12 12)" />
      <path d={third} fill="#34a853" transform="rotate(240 12 12)" />
      <circle cx="12" cy="12" r="5.5" fill="#fff" />
      <circle cx="12" cy="12" r="4.3" fill="#4285f4" />
    </>
  ),
};

export const [ChromeBright, ChromeDark] = createIconPair('Chrome', chrome);
