/** Microseconds for each call or echo. */
export interface PageTimes {
  calls: readonly number[];
  echoes: readonly number[];
}

export interface PageCallServices {
  counter: { next(value: number): number };
  results: { report(times: PageTimes): void };
}
