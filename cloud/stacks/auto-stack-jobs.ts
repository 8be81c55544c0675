/*
 * Imitates a long job by the clock: only its start is stored, and each reading works out the
 * progress from the time gone by.
 */
import { CloudError } from '../cloud-error.ts';
import type { RequestContext } from '../request-context.ts';

const steps = 4;
/** Milliseconds. */
const stepLength = 1500;

/** Jobs that fill a stack. They do nothing but take their time. */
export function startAutoStackJob({ store }: RequestContext, id: string): void {
  const jobs = store.records<number>('auto-stack-job');
  // A repeated start must not set the progress back.
  if (!jobs.get(id)) jobs.put(id, Date.now());
}

export function readAutoStackJob({ store }: RequestContext, id: string) {
  const startedMs = store.records<number>('auto-stack-job').get(id)?.value;
  if (startedMs === undefined) throw new CloudError('job_not_found');
  // After 3200 ms this is step 2; from 6000 ms on it stays at 4, which means completed.
  const step = Math.min(steps, Math.floor((Date.now() - startedMs) / stepLength));
  return {
    status: { '.tag': step === steps ? ('completed' as const) : ('in_progress' as const) },
    current_step_number: step,
    total_steps: steps,
  };
}
