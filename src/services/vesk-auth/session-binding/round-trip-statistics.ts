/** All in milliseconds, but `count`. */
export interface RttStatistics {
  mean: number;
  median: number;
  min: number;
  max: number;
  /** How much one sample differs from the next. */
  jitter: number;
  variance: number;
  count: number;
}

/** Figures of the samples, without those that lie far from the others. */
export function computeRttStatistics(samples: readonly number[]): RttStatistics {
  if (!samples.length) {
    return { mean: 0, median: 0, min: 0, max: 0, jitter: 0, variance: 0, count: 0 };
  }
  const kept = filterOutliersIqr(samples);
  const sorted = kept.toSorted((a, b) => a - b);
  const differences = kept.slice(1).map((sample, index) => sample - (kept[index] ?? 0));
  return {
    mean: average(kept),
    median: sorted[Math.floor(sorted.length / 2)] ?? 0,
    min: sorted[0] ?? 0,
    max: sorted.at(-1) ?? 0,
    jitter: differences.length ? Math.sqrt(populationVariance(differences)) : 0,
    variance: populationVariance(kept),
    count: kept.length,
  };
}

/** Keeps all samples where fewer than half would remain. */
export function filterOutliersIqr(samples: readonly number[]): readonly number[] {
  if (samples.length < 4) return samples;
  const sorted = samples.toSorted((a, b) => a - b);
  const quartile = (share: number) => sorted[Math.floor(sorted.length * share)] ?? 0;
  const [low, high] = [quartile(0.25), quartile(0.75)];
  const reach = 1.5 * (high - low);
  const kept = samples.filter((sample) => sample >= low - reach && sample <= high + reach);
  return kept.length < samples.length / 2 ? samples : kept;
}

function average(numbers: readonly number[]): number {
  return numbers.reduce((sum, number) => sum + number, 0) / numbers.length;
}

function populationVariance(numbers: readonly number[]): number {
  const mean = average(numbers);
  return average(numbers.map((number) => (number - mean) ** 2));
}
