import type { CodingSessionEvent } from '#api/records/cowork.ts';

export type FeedSignal =
  /** Some signals may come twice. */
  | { type: 'event'; event: CodingSessionEvent }
  /** Whether the cloud can be reached. It's tried again all the time. */
  | { type: 'connection'; isLost: boolean };

/** Attempts in a row, after which users are told. Single ones fail now and then. */
export const failuresUntilLost = 3;
