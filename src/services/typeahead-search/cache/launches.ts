import { tagged } from '#runtime/logging/logger.ts';
import type { Hits } from '#typeahead/model.ts';

/** When each row was launched, by its uuid: milliseconds since the epoch, the oldest first. */
export type LaunchesById = Record<string, { hits: number[] }>;

const log = tagged('HitTrackingCache');
const mostLaunches = 25;
const mostIds = 200;
const hourMs = 3_600_000;
const dayMs = 24 * hourMs;

/** Forgets the row whose latest launch is the oldest when there are too many. */
export function addLaunch(launches: LaunchesById, uuid: string, time: number): LaunchesById {
  log.debug('Registering hit for uuid', uuid, time);
  const hits = [...(launches[uuid]?.hits ?? []).slice(1 - mostLaunches), time];
  const added = { ...launches, [uuid]: { hits } };
  const entries = Object.entries(added);
  if (entries.length <= mostIds) return added;

  const latestOf = ([, { hits }]: (typeof entries)[number]) => hits.at(-1) ?? 0;
  const [forgotten] = entries.reduce((oldest, entry) =>
    latestOf(entry) < latestOf(oldest) ? entry : oldest,
  );
  log.debug('Removing uuid', forgotten);
  delete added[forgotten];
  return added;
}

/** Undefined for a row that was never launched. */
export function countLaunches(
  launches: LaunchesById,
  uuid: string,
  now = Date.now(),
): Hits | undefined {
  const hits = Object.hasOwn(launches, uuid) ? launches[uuid]?.hits : undefined;
  if (!hits) return undefined;
  const within = (ms: number) => hits.filter((time) => now - time <= ms).length;
  return {
    history: {
      last1h: within(hourMs),
      last4h: within(4 * hourMs),
      last8h: within(8 * hourMs),
      last1d: within(dayMs),
      last3d: within(3 * dayMs),
      last7d: within(7 * dayMs),
    },
    mostRecentMs: hits.at(-1),
  };
}
