import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const googleDrive = draw('M8 15.9h16l-4 6.9H4z');
// On a dark ground the dark blue bar sinks away between its neighbours, so it stands apart.
const dark = draw('M8.5 16.7h15l-3.5 6.1H5z');

export const [GoogleDriveBright, GoogleDriveDark] = createIconPair(
  'GoogleDrive',
  googleDrive,
  dark,
);

function draw(bar: string): Drawing {
  return {
    shapes: () => (
      <>
        <path d="M8 2l4 6.95-8 13.85-4-6.9z" fill="#0f9d58" />
        <path d="M8 2h8l8 13.9h-8z" fill="#ffcd40" />
        <path d={bar} fill="#4285f4" />
      </>
    ),
  };
}
