/** Days of one place on earth. A day is written as "2026-03-29". */
export class TimeZone {
  readonly #format: Intl.DateTimeFormat;

  /** A name that the cloud doesn't know counts as UTC. */
  constructor(name = 'UTC') {
    const options: Intl.DateTimeFormatOptions = {
      hourCycle: 'h23',
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
      hour: '2-digit',
      minute: '2-digit',
      second: '2-digit',
    };
    try {
      this.#format = new Intl.DateTimeFormat('en-US', { ...options, timeZone: name });
    } catch {
      this.#format = new Intl.DateTimeFormat('en-US', { ...options, timeZone: 'UTC' });
    }
  }

  dayOf(time: number): string {
    return new Date(this.#wallClock(time)).toISOString().slice(0, 10);
  }

  /**
   * The moment at which clocks there show that time of the day, in minutes since midnight. A time that they skip
   * when summer begins comes that much later.
   */
  at(day: string, minutes: number): number {
    const wanted = Date.parse(`${day}T00:00:00Z`) + minutes * 60_000;
    const guess = wanted - (this.#wallClock(wanted) - wanted);
    // Once more: between the two the clocks may have been changed.
    const time = guess + (wanted - this.#wallClock(guess));
    return this.#wallClock(time) === wanted ? time : Math.max(guess, time);
  }

  /** The time that clocks there show, as if it were UTC. */
  #wallClock(time: number): number {
    const parts = Object.fromEntries(
      this.#format.formatToParts(time).map(({ type, value }) => [type, Number(value)]),
    );
    const { year = 0, month = 1, day = 1, hour = 0, minute = 0, second = 0 } = parts;
    return Date.UTC(year, month - 1, day, hour, minute, second);
  }
}

export function nextDay(day: string): string {
  return new Date(Date.parse(day) + 24 * 60 * 60_000).toISOString().slice(0, 10);
}
