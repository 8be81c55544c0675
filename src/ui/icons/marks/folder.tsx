/*
 * Draws a folder in one grey, lighter for the dark mode.
 */
import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

const bright = draw('#7f776f');
const dark = draw('#978f86');

export const [FolderBright, FolderDark] = createIconPair('Folder', bright, dark);

/**
 * The back ends at y 9 and the front starts at 10.5, so the gap alone tells them apart.
 */
function draw(color: string): Drawing {
  return {
    shapes: () => (
      <>
        <path d="M2 9V6.5A2.5 2.5 0 0 1 4.5 4h4.3l2.5 2.5h8.2A2.5 2.5 0 0 1 22 9z" fill={color} />
        <path d="M2 10.5h20v7a2.5 2.5 0 0 1-2.5 2.5h-15A2.5 2.5 0 0 1 2 17.5z" fill={color} />
      </>
    ),
  };
}
