/*
 * Builds the sign from three overlapping shapes, filling each one twice: first with its colours,
 * then with a partly transparent gradient on top.
 */
import { type Drawing, linear, radial } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

const lowerSweep =
  'M21.5 17.3A8.5 8.5 0 0 1 17 18.5c-4.5 0-7.5-2.7-7.5-5.7 0-1.3.7-2.4 1.7-3C7 9.8 5 13 5 16c0 4.5 4 7 8 7 3.8 0 7-2.3 8.8-5.3z';
const leftSweep =
  'M11 22.96A11 11 0 0 1 1 12c0-3.5 3.3-5.7 7-5.7 3.5 0 5.6 1.7 5.6 3.5-3-.6-5.6 1.8-5.6 5.2 0 3.3 1.2 6 3 7.96z';
const upperWave =
  'M1 12C1 6 5.8 1 12 1s11 4.7 11 9.7c0 3.3-2.6 5.6-5.8 5.6-2.7 0-3.9-.9-3.9-1.7 0-.6.9-1.1.9-2.8 0-2.7-2.7-5-6.2-5-3.6 0-6.3 2-7 5.2z';

/**
 * The order is that of the parameters of shapes. The last two hex digits of the long colours are
 * opacity: 59 is 89 of 255, about 35%.
 */
export const msEdge: Drawing = {
  definitions: [
    linear([5, 16, 21, 18], '#0c59a4', '#114a8b'),
    radial([14, 15, 9], '#00000000', '#00000059'),
    linear([13, 9, 5, 22], '#1b9de2', '#0078d4'),
    radial([8, 17, 11], '#00000000', '#00000040'),
    radial([4, 7, 20], '#35c1f1', '#2fc7a8', '#36c752'),
    radial([22, 8, 8], '#66eb6e', '#66eb6e00'),
  ],
  // The shade comes second in its pair, as the opaque fill would hide it otherwise. The paint is
  // the key because the path is the same for both.
  shapes: ([low, lowShade, side, sideShade, wave, shine]) => (
    <>
      {[low, lowShade].map((paint) => (
        <path key={paint} d={lowerSweep} fill={paint} />
      ))}
      {[side, sideShade].map((paint) => (
        <path key={paint} d={leftSweep} fill={paint} />
      ))}
      {[wave, shine].map((paint) => (
        <path key={paint} d={upperWave} fill={paint} />
      ))}
    </>
  ),
};

export const [MsEdgeBright, MsEdgeDark] = createIconPair('MsEdge', msEdge);
