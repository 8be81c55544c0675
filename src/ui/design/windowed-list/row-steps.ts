/** Where a key leads from a row: at least as far, and in which direction to look on from there. */
export function stepOfKey(
  key: string,
  { index, count, page }: { index: number; count: number; page: number },
): { to: number; direction: 1 | -1 } | undefined {
  const within = (to: number) => Math.min(Math.max(to, 0), count - 1);
  switch (key) {
    case 'ArrowDown':
      return { to: within(index + 1), direction: 1 };
    case 'ArrowUp':
      return { to: within(index - 1), direction: -1 };
    case 'PageDown':
      return { to: within(index + page), direction: 1 };
    case 'PageUp':
      return { to: within(index - page), direction: -1 };
    case 'Home':
      return { to: 0, direction: 1 };
    case 'End':
      return { to: count - 1, direction: -1 };
    default:
      return undefined;
  }
}

/** The first row from `from` on that the keyboard can stand on, else the first the other way. */
export function nearestStop(
  isStop: (index: number) => boolean,
  count: number,
  from: number,
  direction: 1 | -1 = 1,
): number {
  for (const step of [direction, -direction]) {
    for (let at = from; at >= 0 && at < count; at += step) if (isStop(at)) return at;
  }
  return -1;
}
