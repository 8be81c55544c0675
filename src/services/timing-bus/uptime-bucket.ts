const HOUR_S = 3600;
const DAY_S = 24 * HOUR_S;

const buckets = [
  [HOUR_S, 'under_1_hour'],
  [8 * HOUR_S, '1_to_8_hours'],
  [DAY_S, '8_to_24_hours'],
  [3 * DAY_S, '1_to_3_days'],
  [7 * DAY_S, '3_to_7_days'],
  [30 * DAY_S, '7_to_30_days'],
] as const;

/** How long the machine has been running, coarse enough to tell nothing about its user. */
export function uptimeBucket(seconds: number): string {
  return buckets.find(([end]) => seconds < end)?.[1] ?? 'over_30_days';
}
