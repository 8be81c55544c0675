/** As players show it: 00:59, 59:59, 01:00:00. */
export function formatDuration(seconds: number): string {
  const hours = Math.floor(seconds / 3600);
  const parts = [Math.floor((seconds % 3600) / 60), Math.floor(seconds % 60)];
  if (hours > 0) parts.unshift(hours);
  // Padding only fills up to two digits, so 360000 seconds keep all three of "100:00:00".
  return parts.map((part) => String(part).padStart(2, '0')).join(':');
}
