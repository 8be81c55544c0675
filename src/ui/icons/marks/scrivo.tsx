/*
 * Draws a sheet and a pen from shared paths, with lighter colours for the dark mode.
 */
import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';
import { scrivoPaths } from '../drawing/scrivo-paths.ts';

const bright = draw('#0061fe', '#1e1919');
/** Also readable in the bright mode. */
export const scrivo = draw('#3984ff', '#696663');

export const [ScrivoBright, ScrivoDark] = createIconPair('Scrivo', bright, scrivo);

/**
 * With the evenodd rule, a contour inside the sheet's outline is cut out, whichever way it runs.
 */
function draw(accent: string, primary: string): Drawing {
  return {
    shapes: () => (
      <>
        <path d={scrivoPaths.sheet} fill={accent} fillRule="evenodd" clipRule="evenodd" />
        <path d={scrivoPaths.pen} fill={primary} />
      </>
    ),
  };
}
