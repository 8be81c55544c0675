import type { Drawing } from './drawing.tsx';

/** The published outline of a brand, in one colour. `image` is the text of its SVG file. */
export function brandOutline(image: string, color: string): Drawing {
  const path = outlineOf(image);
  return { shapes: () => <path d={path} fill={color} /> };
}

/** The same on a tile, for brands so dark or so light that they would vanish on some surface. */
export function brandTile(image: string, color: string, tileColor = '#fff'): Drawing {
  const path = outlineOf(image);
  return {
    shapes: () => (
      <>
        <path d={tilePath} fill={tileColor} />
        <path d={path} fill={color} transform="translate(4.4 4.4) scale(.63333)" />
      </>
    ),
  };
}

/** A simple sign on a tile, for brands without a published outline. */
export function signTile(tileColor: string, sign: string, color = '#fff'): Drawing {
  return {
    shapes: () => (
      <>
        <path d={tilePath} fill={tileColor} />
        <path d={sign} fill={color} fillRule="evenodd" clipRule="evenodd" />
      </>
    ),
  };
}

/** The parts of an outline that can be painted on their own. */
export function outlineParts(image: string): string[] {
  // Only an absolute move starts afresh: a relative one leans on the part before it.
  return outlineOf(image).split(/(?=M)/);
}

const tilePath = 'M6 1h12a5 5 0 0 1 5 5v12a5 5 0 0 1-5 5H6a5 5 0 0 1-5-5V6a5 5 0 0 1 5-5z';

function outlineOf(image: string): string {
  const path = / d="([^"]+)"/.exec(image)?.[1];
  if (!path) throw new Error('The image of a brand has no outline');
  return path;
}
