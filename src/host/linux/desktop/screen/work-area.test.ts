import { expect, test } from 'vitest';
import { withoutReservedEdges } from './work-area.ts';

// A laptop's screen with a larger monitor at its right.
const laptop = { x: 0, y: 0, width: 1440, height: 900 };
const monitor = { x: 1440, y: 0, width: 1920, height: 1200 };
const whole = { x: 0, y: 0, width: 3360, height: 1200 };

test.each([
  ['a bar above the laptop', [0, 0, 30, 0, 0, 0, 0, 0, 0, 1439, 0, 0], { y: 30, height: 870 }, {}],
  ['a bar below the monitor', [0, 0, 0, 40, 0, 0, 0, 0, 0, 0, 1440, 3359], {}, { height: 1160 }],
  // Between the monitors: told as the depth from the far left edge.
  ['a dock at the monitor’s left', [1490, 0, 0, 0, 0, 1199], {}, { x: 1490, width: 1870 }],
  ['a dock at the monitor’s right', [0, 50, 0, 0, 0, 0, 0, 1199], {}, { width: 1870 }],
  // From the lower edge of the whole screen, which lies below the laptop's.
  ['a bar below the laptop', [0, 0, 0, 330, 0, 0, 0, 0, 0, 0, 0, 1439], { height: 870 }, {}],
])('%s takes room from its own screen only', (_, edges, onLaptop, onMonitor) => {
  expect(withoutReservedEdges(laptop, whole, [edges])).toEqual({ ...laptop, ...onLaptop });
  expect(withoutReservedEdges(monitor, whole, [edges])).toEqual({ ...monitor, ...onMonitor });
});
