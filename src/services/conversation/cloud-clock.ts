import type { RouteAnswer } from '#services/hvk-api/contract.ts';

/** What the cloud's clock shows, for comparing with its times: this machine's may be minutes off. */
export class CloudClock {
  /** Milliseconds that the cloud's clock is ahead. */
  #lead = 0;

  /** Milliseconds since the epoch. */
  now(): number {
    return Date.now() + this.#lead;
  }

  /** Asks the cloud something, and reads its clock from the answer. */
  async read<Result>(ask: () => Promise<RouteAnswer<Result>>): Promise<Result> {
    const askedAt = Date.now();
    const { result, headers } = await ask();
    const date = Date.parse(headers.date ?? '');
    // The answer has whole seconds and was on its way: within that, both clocks show the same.
    const least = date - Date.now();
    const most = date + 1000 - askedAt;
    if (!Number.isNaN(date)) this.#lead = Math.min(Math.max(0, least), most);
    return result;
  }
}
