import { randomUUID } from 'node:crypto';
import type { AgentScheduleRecord } from '#api/records/agent.ts';
import type { Accounts } from '../../accounts.ts';
import { createBackgroundContext } from '../../background-context.ts';
import { CloudError, checkArgument } from '../../cloud-error.ts';
import type { Channels } from '../../notifications/channels.ts';
import type { RequestContext } from '../../request-context.ts';
import type { Records } from '../../store/records.ts';
import type { Store } from '../../store/store.ts';
import { nextTime } from './next-time.ts';

/** What a due schedule does, in the name of its user. */
export type ScheduleStarter = (
  payload: unknown,
  context: RequestContext,
  scheduleId: string,
) => unknown;

export interface StoredSchedule {
  id: string;
  collection: string;
  /** See `nextTime`. */
  rule: string;
  isPaused: boolean;
  payload: unknown;
  /** Milliseconds since the epoch; absent when it never comes. */
  nextMs?: number;
  /** The address of the cloud when the schedule was made, for links in what comes of it. */
  origin: string;
}

/** Milliseconds between two looks at the clock. */
const interval = 2000;
const mostSchedules = 50;

/** Starts by itself what users have planned. What came due while the cloud was away starts when it is back. */
export class Scheduler {
  readonly #state: { store: Store; accounts: Accounts; channels: Channels };
  readonly #starters = new Map<string, ScheduleStarter>();
  readonly #closing = new AbortController();
  #timer: ReturnType<typeof setInterval> | undefined;

  constructor(state: { store: Store; accounts: Accounts; channels: Channels }) {
    this.#state = state;
  }

  /** Says what the schedules of a collection do. */
  onDue(collection: string, starter: ScheduleStarter): void {
    this.#starters.set(collection, starter);
  }

  prepare(): void {
    this.#timer = setInterval(() => this.startDue(), interval).unref();
  }

  close(): void {
    clearInterval(this.#timer);
    this.#closing.abort();
  }

  list(accountId: string, collection: string): StoredSchedule[] {
    return this.#of(accountId)
      .list()
      .map(({ value }) => value)
      .filter((schedule) => schedule.collection === collection);
  }

  create(
    { user, origin }: Pick<RequestContext, 'user' | 'origin'>,
    schedule: Pick<StoredSchedule, 'collection' | 'rule' | 'isPaused' | 'payload'>,
  ): StoredSchedule {
    checkArgument(this.#starters.has(schedule.collection), 'schedule_collection is not known');
    const schedules = this.#of(user.accountId);
    if (schedules.count() >= mostSchedules) throw new CloudError('max_schedules_reached');
    return this.#save(user.accountId, { id: randomUUID(), origin, ...schedule });
  }

  change(
    { user: { accountId }, origin }: Pick<RequestContext, 'user' | 'origin'>,
    id: string,
    changes: Partial<Pick<StoredSchedule, 'rule' | 'isPaused' | 'payload'>>,
  ): StoredSchedule {
    const schedule = this.#of(accountId).get(id)?.value;
    if (!schedule) throw new CloudError('schedule_not_found', 404);
    const changed = { ...schedule, ...changes, origin };
    // Whoever only says something else to it may do so when its time has just come.
    const isRetimed = changes.rule !== undefined || changes.isPaused !== undefined;
    return isRetimed ? this.#save(accountId, changed) : this.#of(accountId).put(id, changed).value;
  }

  delete(accountId: string, id: string): void {
    this.#of(accountId).delete(id);
  }

  /** Looks at the schedules of all users. */
  deleteWhere(isGone: (schedule: StoredSchedule, accountId: string) => boolean): void {
    for (const { accountId } of this.#state.accounts.users) {
      for (const { id, value } of this.#of(accountId).list()) {
        if (isGone(value, accountId)) this.delete(accountId, id);
      }
    }
  }

  /** As if the time of all the user's schedules had come, but for those that are paused. */
  makeDue(accountId: string): number {
    const schedules = this.#of(accountId);
    for (const { id, value } of schedules.list()) schedules.put(id, { ...value, nextMs: 0 });
    return this.startDue();
  }

  /** Answers how many there were. */
  startDue(): number {
    const now = Date.now();
    let count = 0;
    const { accounts } = this.#state;
    for (const { accountId } of accounts.users) {
      // Nothing is done in the name of somebody who has left.
      if (accounts.isSuspended(accountId)) continue;
      for (const { value: schedule } of this.#of(accountId).list()) {
        if (schedule.isPaused || (schedule.nextMs ?? Number.POSITIVE_INFINITY) > now) continue;
        // However often it was missed, it starts once.
        this.#save(accountId, schedule);
        this.#start(accountId, schedule);
        count += 1;
      }
    }
    return count;
  }

  #start(accountId: string, { id, collection, payload, origin }: StoredSchedule): void {
    const request = { origin, signal: this.#closing.signal };
    try {
      const context = createBackgroundContext(this.#state, accountId, request);
      this.#starters.get(collection)?.(payload, context, id);
    } catch (error) {
      // The agent of a schedule may be gone, or not be the user's any more. The others start all the same.
      console.warn(`A schedule of "${collection}" could not start:`, error);
    }
  }

  #save(accountId: string, schedule: StoredSchedule): StoredSchedule {
    const { nextMs: _, ...others } = schedule;
    const nextMs = schedule.rule ? nextTime(schedule.rule, Date.now()) : undefined;
    const saved = { ...others, ...(nextMs !== undefined && { nextMs }) };
    return this.#of(accountId).put(schedule.id, saved).value;
  }

  #of(accountId: string): Records<StoredSchedule> {
    return this.#state.store.records<StoredSchedule>('schedule', accountId);
  }
}

export function toScheduleRecord(schedule: StoredSchedule): AgentScheduleRecord {
  return {
    id: schedule.id,
    schedule_collection: schedule.collection,
    schedule: { cron_expression: schedule.rule },
    paused: schedule.isPaused,
    trigger: { payload: schedule.payload },
  };
}
