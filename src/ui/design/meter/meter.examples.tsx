/*
 * Shows the meter in the gallery, first as single values with different tones, sizes and subtexts,
 * then as one track shared by several bars with a legend below.
 */
import type { Examples } from '../gallery/examples.ts';
import { Meter } from './meter.tsx';
import { legendColor } from './meter-colors.ts';

/**
 * They add up to 77, so 23% of the track stays free. No entry has a colour: the legend picks by
 * position, and the bars ask for the same one. Their orders 1 to 3 start them 83 ms apart.
 */
const parts = [
  { label: 'Documents', value: 42 },
  { label: 'Pictures', value: 23 },
  { label: 'Films', value: 12 },
];

const grid = { display: 'grid', gap: 16, width: 320 };

export const examples: Examples = {
  Meter: () => (
    <div style={grid}>
      <Meter aria-label="Storage" value={30} withSubtext="3 of 10 GB" />
      <Meter aria-label="Storage" value={80} tone="warning" size="medium" />
      <Meter
        aria-label="Storage"
        value={97}
        tone="alert"
        size="large"
        withSubtext={{ text: '97 %', placement: 'end' }}
      />
    </div>
  ),
  'Several parts': () => (
    <div style={grid}>
      <div>
        <Meter.Track size="large">
          {parts.map(({ label, value }, position) => (
            <Meter.Bar
              key={label}
              label={label}
              value={value}
              tooltipDescription={`${value} GB`}
              color={legendColor(position)}
              animationDelayOrder={position + 1}
            />
          ))}
        </Meter.Track>
        <Meter.Legend data={parts} />
      </div>
    </div>
  ),
};
