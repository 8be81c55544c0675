/** One measured thing, beside something known that was measured in the same run. */
export interface Figure {
  name: string;
  unit: 'ms' | 'µs' | 'MB';
  samples: readonly number[];
  /** What our users would have otherwise, or the bare means below ours. */
  reference: { name: string; samples: readonly number[] };
  /** The median that we want to reach. */
  aim?: number;
}

/** What each file of this folder exports as its default, apart from this one. */
export type Measurement = () => Promise<readonly Figure[]>;

export function formatFigure({ name, unit, samples, reference, aim }: Figure): string {
  const parts = [
    `${name}: ${describe(samples, unit)}`,
    `${reference.name}: ${describe(reference.samples, unit)}`,
  ];
  if (aim !== undefined) parts.push(`aim: ${aim} ${unit}`);
  return parts.join('\n    ');
}

function describe(samples: readonly number[], unit: string): string {
  const sorted = [...samples].sort((a, b) => a - b);
  const at = (share: number) => sorted[Math.ceil(share * sorted.length) - 1] ?? Number.NaN;
  const median = `${Number(at(0.5).toPrecision(3))} ${unit}`;
  if (samples.length < 2) return median;
  return `${median} (of ${samples.length}; 95 % within ${Number(at(0.95).toPrecision(3))})`;
}
