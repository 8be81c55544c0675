/*
 * Gallery entries for the slider: a plain one, a balance that is filled from its middle and
 * labelled in words, and one that cannot be moved.
 */
import type { Examples } from '../gallery/examples.ts';
import { Slider } from './slider.tsx';

const grid = { display: 'grid', gap: 16, width: 280 };

export const examples: Examples = {
  Slider: () => (
    <div style={grid}>
      <Slider aria-label="Volume" defaultValue={30} />
      <Slider
        aria-label="Balance"
        direction="bi-directional"
        min={-50}
        max={50}
        value={-20}
        labelFn={(value) => `${Math.abs(value)} ${value < 0 ? 'left' : 'right'}`}
      />
      <Slider aria-label="Fixed" value={60} isDisabled />
    </div>
  ),
};
