import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const msSuite: Drawing = {
  shapes: () => (
    <>
      <path d="M2 2h9.500v9.500H2z" fill="#f35325" />
      <path d="M12.500 2H22v9.500h-9.500z" fill="#81bc06" />
      <path d="M2 12.500h9.500V22H2z" fill="#05a6f0" />
      <path d="M12.500 12.500H22V22h-9.500z" fill="#ffba08" />
    </>
  ),
};

export const [MsSuiteBright, MsSuiteDark] = createIconPair('MsSuite', msSuite);
