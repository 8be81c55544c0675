/** The time of this machine's zone with its distance from UTC: 2027-01-31T09:05:00.007+01:00. */
export function localIsoTimestamp(): string {
  const now = new Date();
  const offsetMinutes = -now.getTimezoneOffset();
  // Shifted by its offset, the time in UTC reads as the local one.
  const local = new Date(now.getTime() + offsetMinutes * 60_000).toISOString().slice(0, -1);
  const sign = offsetMinutes < 0 ? '-' : '+';
  const distance = Math.abs(offsetMinutes);
  return `${local}${sign}${twoDigits(Math.floor(distance / 60))}:${twoDigits(distance % 60)}`;
}

function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}
