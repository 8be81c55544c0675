import { type Drawing, linear, radial } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

const lowerSweep =
  'M21.500 17.300A8.500 8.500 0 0 1 17 18.500c-4.500 0-7.500-2.700-7.500-5.700 0-1.300.7-2.400 1.700-3C7 9.800 5 13 5 16c0 4.500 4 7 8 7 3.800 0 7-2.300 8.800-5.300z';
const leftSweep =
  'M11 22.960A11 11 0 0 1 1 12c0-3.500 3.300-5.700 7-5.700 3.500 0 5.600 1.700 5.600 3.500-3-.6-5.600 1.800-5.600 5.200 0 3.300 1.200 6 3 7.960z';
const upperWave =
  'M1 12C1 6 5.800 1 12 1s11 4.700 11 9.700c0 3.300-2.600 5.600-5.800 5.600-2.700 0-3.900-.9-3.900-1.700 0-.6.900-1.100.9-2.800 0-2.700-2.700-5-6.200-5-3.600 0-6.300 2-7 5.200z';

export const msEdge: Drawing = {
  definitions: [
    linear([5, 16, 21, 18], '#0c59a4', '#114a8b'),
    radial([14, 15, 9], '#00000000', '#00000059'),
    linear([13, 9, 5, 22], '#1b9de2', '#0078d4'),
    radial([8, 17, 11], '#00000000', '#00000040'),
    radial([4, 7, 20], '#35c1f1', '#2fc7a8', '#36c752'),
    radial([22, 8, 8], '#66eb6e', '#66eb6e00'),
  ],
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
