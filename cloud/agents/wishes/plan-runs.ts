import { CloudError } from '../../cloud-error.ts';
import type { RequestContext } from '../../request-context.ts';
import type { StoredAgent } from '../agent-record.ts';
import type { Scheduler } from '../schedules/scheduler.ts';
import { keepDays, keepHour, type Plan } from './read-plan.ts';

const collection = 'agentic_apps';

/**
 * Has an agent run as its user has said, and answers what the builder tells of it. Undefined when only an hour was
 * named, and it isn't clear of which days.
 */
export function planRuns(
  plan: Plan,
  { id, publishedVersion }: StoredAgent,
  scheduler: Scheduler,
  context: Pick<RequestContext, 'user' | 'origin'>,
): string | undefined {
  const payload = { app_id: id, input: '', run_type: 'RECURRING' };
  // Schedules that ask for something of their own are the user's.
  const planned = scheduler
    .list(context.user.accountId, collection)
    .filter((schedule) => JSON.stringify(schedule.payload) === JSON.stringify(payload));
  const [first, ...others] = planned;
  const whole = plan.isForHour
    ? first && others.length === 0 && keepDays(plan, first.rule)
    : first
      ? keepHour(plan, first.rule)
      : plan;
  if (!whole) return undefined;
  const { rule, told } = whole;
  const earlier = planned.find((schedule) => !plan.isFurther || schedule.rule === rule);
  try {
    const { isPaused } = earlier
      ? scheduler.change(context, earlier.id, { rule })
      : scheduler.create(context, { collection, rule, isPaused: !publishedVersion, payload });
    if (!isPaused) return `It runs ${told}.`;
    return publishedVersion
      ? `Its schedule says ${told} now, and is still off.`
      : `It runs ${told} as soon as it is published.`;
  } catch (error) {
    if (!(error instanceof CloudError) || error.tag !== 'max_schedules_reached') throw error;
    return `It can’t run ${told}: you have as many schedules as one person may have.`;
  }
}
