/*
 * Turns the cloud's schedule records into the app's own model and back, for whichever collection
 * the config names. Reading is lenient for lists and strict for single answers: `listSchedules`
 * leaves out a record that it can't read, whereas creating and updating throw, since their callers
 * need the schedule that came of it. Both ways go through `toSchedule`, which lets the config's
 * parser judge the payload. Nothing is cached here.
 */
import type { AgentScheduleRecord, ScheduleTrigger } from '#api/records/agent.ts';
import type { RouteArgument } from '#api/route-table.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { parseScheduleFrequency, toCronSchedule } from '../model/cron-frequency.ts';
import type { AgentSchedule, ScheduleChanges } from '../model/schedule.ts';

const log = tagged('schedules');
const cloud = getp('hvk-api');

/** What tells the schedules of one collection from those of others. */
export interface ScheduleApiConfig<Payload> {
  /** The name that the cloud has for the collection. */
  collection: string;
  /** Reads what the cloud starts. Undefined, or a failure, leaves the schedule out. */
  parsePayload(payload: unknown): Payload | undefined;
}

/** All schedules of the user in one collection. */
export async function listSchedules<Payload>(
  config: ScheduleApiConfig<Payload>,
): Promise<AgentSchedule<Payload>[]> {
  const { collection } = config;
  const schedules: AgentSchedule<Payload>[] = [];
  let cursor: string | undefined;
  // Runs at least once, as the first page has no cursor, and then until a page names no next one.
  do {
    const page = await cloud.callApiV2('agentSchedulerListSchedulesForUser', {
      schedule_collection: collection,
      ...(cursor && { cursor }),
    });
    // `push` adds to the pages before, so the order of the cloud is kept. A page without schedules
    // adds nothing but may still lead to a next one.
    schedules.push(...(page.schedules ?? []).flatMap((record) => readOrSkip(record, config)));
    // A page that names the cursor it was asked with would be fetched for ever: asked with 'a' and
    // answered with 'a', the loop ends here and keeps what it has.
    if (page.next_cursor === cursor) break;
    cursor = page.next_cursor;
  } while (cursor);
  return schedules;
}

export async function createSchedule<Payload>(
  config: ScheduleApiConfig<Payload>,
  { schedule, payload, paused }: Omit<AgentSchedule<Payload>, 'id' | 'collection'>,
): Promise<AgentSchedule<Payload>> {
  const answer = await cloud.callApiV2('agentSchedulerCreateSchedule', {
    schedule_collection: config.collection,
    schedule: toCronSchedule(schedule),
    trigger: toTrigger(payload),
    paused,
  });
  return readAnswer('CreateSchedule', answer.schedule, config);
}

/** Undefined when nothing was to change. */
export async function applyScheduleChanges<Payload>(
  config: ScheduleApiConfig<Payload>,
  id: string,
  { schedule, paused, payload }: ScheduleChanges<Payload>,
): Promise<AgentSchedule<Payload> | undefined> {
  // One request carries all changes, in the order schedule, paused, trigger.
  const changes: RouteArgument<'agentSchedulerUpdateSchedule'>['changes'] = [];
  if (schedule) {
    changes.push({ change: { '.tag': 'set_schedule', schedule: toCronSchedule(schedule) } });
  }
  // Compared with undefined because false is a change too: `{ paused: false }` is what resumes a
  // schedule.
  if (paused !== undefined) changes.push({ change: { '.tag': 'set_paused', paused } });
  if (payload !== undefined) {
    changes.push({ change: { '.tag': 'set_trigger', trigger: toTrigger(payload) } });
  }
  // Spares the call for `{}`. The update mutation knows this undefined and then leaves the cached
  // list alone.
  if (changes.length === 0) return undefined;
  const answer = await cloud.callApiV2('agentSchedulerUpdateSchedule', {
    schedule_id: id,
    changes,
  });
  // An answer without a schedule is read as a record with just the id. The parser then gets
  // undefined as payload, and unless it makes something of that, the update rejects.
  return readAnswer('UpdateSchedule', answer.schedule ?? { id }, config);
}

export async function deleteSchedule(id: string): Promise<void> {
  await cloud.callApiV2('agentSchedulerDeleteSchedule', { schedule_id: id });
}

/**
 * Gives a list of one or none, so that `flatMap` drops what can't be read and one bad record
 * doesn't cost the user the others.
 */
function readOrSkip<Payload>(
  record: AgentScheduleRecord,
  config: ScheduleApiConfig<Payload>,
): AgentSchedule<Payload>[] {
  try {
    const schedule = toSchedule(record, config);
    return schedule ? [schedule] : [];
  } catch (error) {
    // The remote log gets only these two ids; the error itself, which may quote the payload, goes
    // to the local log alone.
    const details = { id: record.id, collection: config.collection };
    log.errorRemoteNoPii('Unable to parse schedule', details);
    log.errorLocal('Unable to parse schedule', details, error);
    return [];
  }
}

/**
 * A missing record, an unreadable one and a failing parser all end in the same error; only the
 * last has a `cause`.
 */
function readAnswer<Payload>(
  operation: string,
  record: AgentScheduleRecord | undefined,
  config: ScheduleApiConfig<Payload>,
): AgentSchedule<Payload> {
  let cause: unknown;
  try {
    const schedule = record && toSchedule(record, config);
    if (schedule) return schedule;
  } catch (error) {
    cause = error;
  }
  throw new Error(`${operation} returned an invalid schedule`, { cause });
}

function toSchedule<Payload>(
  { id, schedule, paused = false, trigger }: AgentScheduleRecord,
  { collection, parsePayload }: ScheduleApiConfig<Payload>,
): AgentSchedule<Payload> | undefined {
  const payload = parsePayload(trigger?.payload);
  // Checked before the frequency is parsed: a record that the parser declines is left out of a
  // list without a log entry, while one that makes a parser throw is logged.
  if (!id || payload === undefined) return undefined;
  return { id, collection, schedule: parseScheduleFrequency(schedule), paused, payload };
}

function toTrigger(payload: unknown): ScheduleTrigger {
  return { payload };
}
