import { hashKey } from '@tanstack/react-query';
import { isApiResponseError, isCloudFault } from '#api/api-response-error.ts';
import { toCronSchedule } from '../model/cron-frequency.ts';
import type { AgentSchedule } from '../model/schedule.ts';
import { createSchedule, listSchedules, type ScheduleApiConfig } from './schedule-api.ts';

type NewSchedule<Payload> = Omit<AgentSchedule<Payload>, 'id' | 'collection'>;

/** By collection: the schedules that there were before a try whose end nobody knows. */
const knownBefore = new Map<string, ReadonlySet<string>>();

/**
 * Makes a schedule. When the cloud has made it and only its answer was lost, that one counts, now and at the next
 * try: two would do the same work twice each time.
 *
 * @param known the schedules that there are.
 */
export async function createScheduleOnce<Payload>(
  config: ScheduleApiConfig<Payload>,
  wanted: NewSchedule<Payload>,
  known: readonly AgentSchedule<Payload>[],
): Promise<AgentSchedule<Payload>> {
  const { collection } = config;
  const doubt = knownBefore.get(collection);
  const ids = doubt ?? new Set(known.map(({ id }) => id));
  const findMade = async () =>
    (await listSchedules(config)).find((one) => !ids.has(one.id) && isSame(one, wanted));
  const create = async () => {
    try {
      return await createSchedule(config, wanted);
    } catch (error) {
      if (isApiResponseError(error) && !isCloudFault(error)) throw error;
      knownBefore.set(collection, ids);
      const made = await findMade().catch(() => undefined);
      if (!made) throw error;
      return made;
    }
  };
  const schedule = (doubt && (await findMade())) ?? (await create());
  knownBefore.delete(collection);
  return schedule;
}

function isSame<Payload>(one: NewSchedule<Payload>, other: NewSchedule<Payload>): boolean {
  const [first, second] = [one, other].map(({ schedule, payload }) =>
    hashKey([toCronSchedule(schedule), payload]),
  );
  return first === second;
}
