import { formatMoment } from '#i18n/time-text.ts';

/**
 * Names for versions of something. Agents are quick: where two would be called the same, they say the second.
 *
 * @param times milliseconds since the epoch.
 */
export function labelMoments(times: readonly number[]): string[] {
  const labels = times.map((time) => formatMoment(time));
  const counts = Map.groupBy(labels, (label) => label);
  return labels.map((label, index) =>
    counts.get(label)?.length === 1
      ? label
      : formatMoment(times[index] ?? 0, { withSeconds: true }),
  );
}
