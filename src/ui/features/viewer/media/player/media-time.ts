interface MediaTimeParts {
  /** Empty below an hour. */
  hours: string;
  /** Empty below a minute. */
  minutes: string;
  seconds: string;
  millis: string;
}

export function splitMediaTime(time: number, isRounded = false): MediaTimeParts {
  const finite = Number.isFinite(time) ? time : 0;
  const value = isRounded ? Math.round(finite) : finite;
  const hours = Math.floor(value / 3600);
  const minutes = Math.floor(value / 60) % 60;
  return {
    hours: hours ? String(hours) : '',
    minutes: hours || minutes ? String(minutes) : '',
    seconds: String(Math.floor(value % 60)),
    millis: String(Math.floor((value * 1000) % 1000)),
  };
}

/** "01:05", with as many digits for hours as the whole has. Times are seconds. */
export function formatMediaTime(
  time: number,
  duration: number | undefined,
  hasTenths = showsTenths(duration),
): string {
  const { hours, minutes, seconds, millis } = splitMediaTime(time);
  const allHours = Math.floor((duration ?? 0) / 3600);
  const digits = String(allHours).length;
  const shownHours = allHours > 0 ? `${hours.padStart(digits, '0')}:` : '';
  const tenths = hasTenths ? `.${millis.padStart(3, '0').charAt(0)}` : '';
  return `${shownHours}${minutes.padStart(2, '0')}:${seconds.padStart(2, '0')}${tenths}`;
}

/** In what lasts less than a minute, seconds are too coarse. */
export function showsTenths(duration: number | undefined): boolean {
  return duration !== undefined && duration < 60;
}

/** A length in CSS: how much of the whole a time is. */
export function toPercent(value: number, duration: number | undefined): string {
  if (duration === undefined || Math.abs(duration) < 0.001) return '0';
  return `${(value / duration) * 100}%`;
}
