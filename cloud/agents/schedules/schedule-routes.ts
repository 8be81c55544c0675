/*
 * Lets users list, create, change and delete their schedules by handing each call to the scheduler
 * and turning what it stores into API records. Listing and deleting need just the account of the
 * user. Creating and changing pass the context on, because the scheduler also keeps its origin
 * with the schedule.
 */
import { checkArgument } from '../../cloud-error.ts';
import type { RouteHandlers } from '../../cloud-part.ts';
import { pageOf } from '../../server/page-of.ts';
import { type Scheduler, toScheduleRecord } from './scheduler.ts';

const schedulesPerPage = 20;

/** What users have planned, by collections: agents have one, cowork sessions another. */
export function scheduleRoutes(scheduler: Scheduler): RouteHandlers {
  return {
    agentSchedulerListSchedulesForUser({ schedule_collection, cursor }, { user }) {
      const all = scheduler.list(user.accountId, schedule_collection).map(toScheduleRecord);
      const { page, next } = pageOf(all, cursor, schedulesPerPage);
      return { schedules: page, next_cursor: next };
    },

    agentSchedulerCreateSchedule(argument, context) {
      const { schedule_collection, schedule, trigger, paused = false } = argument;
      // Without a cron expression the rule is empty. The scheduler then saves no next time, so
      // such a schedule doesn't come due by the clock.
      const created = scheduler.create(context, {
        collection: schedule_collection,
        rule: schedule.cron_expression ?? '',
        isPaused: paused,
        payload: trigger.payload,
      });
      return { schedule: toScheduleRecord(created) };
    },

    agentSchedulerUpdateSchedule({ schedule_id, changes }, context) {
      checkArgument(Array.isArray(changes), 'changes must be a list');
      const wanted = changes.map(({ change }) => {
        switch (change?.['.tag']) {
          case 'set_schedule':
            return { rule: change.schedule.cron_expression ?? '' };
          case 'set_paused':
            return { isPaused: change.paused };
          case 'set_trigger':
            return { payload: change.trigger.payload };
          default:
            // A change of an unknown kind adds nothing, and the others in the list still count.
            return {};
        }
      });
      // All changes are merged into one, so the schedule is saved once. Where two set the same
      // thing, the later one wins: pausing and then resuming leaves it running.
      const changed = scheduler.change(context, schedule_id, Object.assign({}, ...wanted));
      return { schedule: toScheduleRecord(changed) };
    },

    /** Deleting twice is no error: the first answer may have been lost. */
    agentSchedulerDeleteSchedule({ schedule_id }, { user }) {
      scheduler.delete(user.accountId, schedule_id);
      return {};
    },
  };
}
