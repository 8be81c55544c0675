/** Seconds; what stays. */
export interface Trim {
  start: number;
  end: number;
}

export type TrimEnd = keyof Trim;

/** Seconds that stay at least. */
const shortest = 1;

/** Moves one end, as far as it can go. */
export function moveTrim(trim: Trim, end: TrimEnd, seconds: number, duration: number): Trim {
  // Steps of a tenth would else end at 0.30000000000000004.
  const target = Math.round((trim[end] + seconds) * 1000) / 1000;
  return end === 'start'
    ? { ...trim, start: Math.max(0, Math.min(target, trim.end - shortest)) }
    : { ...trim, end: Math.min(duration, Math.max(target, trim.start + shortest)) };
}
