export const TimeUnit = {
  NANOSECONDS: 0,
  MILLISECONDS: 1,
  SECONDS: 2,
  MINUTES: 3,
  HOURS: 4,
  DAYS: 5,
} as const;

export type TimeUnit = (typeof TimeUnit)[keyof typeof TimeUnit];

/** A point in time or a duration. */
export interface Instant {
  value: number;
  unit: TimeUnit;
}

export interface Clock {
  now(): Instant;
}

export function toMilliseconds({ value, unit }: Instant): number {
  // Nanoseconds are divided: a factor of 1e-6 would cost accuracy.
  return unit === TimeUnit.NANOSECONDS ? value / 1_000_000 : value * millisecondsPer[unit];
}

const millisecondsPer = {
  [TimeUnit.MILLISECONDS]: 1,
  [TimeUnit.SECONDS]: 1000,
  [TimeUnit.MINUTES]: 60_000,
  [TimeUnit.HOURS]: 3_600_000,
  [TimeUnit.DAYS]: 24 * 3_600_000,
};

/** Time since the page started. Changes of the system's clock don't move it. */
export class BrowserPerformanceClock implements Clock {
  now(): Instant {
    return { value: performance.now(), unit: TimeUnit.MILLISECONDS };
  }
}
