import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

const bright = draw('#7f776f');
const dark = draw('#978f86');

export const [FolderBright, FolderDark] = createIconPair('Folder', bright, dark);

function draw(color: string): Drawing {
  return {
    shapes: () => (
      <>
        <path
          d="M2 9V6.500A2.500 2.500 0 0 1 4.500 4h4.300l2.500 2.500h8.200A2.500 2.500 0 0 1 22 9z"
          fill={color}
        />
        <path
          d="M2 10.500h20v7a2.500 2.500 0 0 1-2.500 2.500h-15A2.500 2.500 0 0 1 2 17.500z"
          fill={color}
        />
      </>
    ),
  };
}
