import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';

/** Milliseconds between two looks at a job that goes on. */
const pollIntervalMs = 2000;

export interface AutoStackJobStatus {
  /** "unknown" is a state that only newer clients know; it may go on. */
  state: 'in_progress' | 'unknown' | 'completed' | 'failed';
  currentStepNumber: number;
  totalSteps: number;
}

/** How far the cloud is with something that it does for a stack. Asks until it has ended. */
export function useAutoStackJobStatus(jobId: string | undefined) {
  return useQuery({
    queryKey: ['autoStackJobStatus', jobId],
    async queryFn(): Promise<AutoStackJobStatus> {
      try {
        const answer = await getp('hvk-api').callApiV2('stacksGetAutoStackJobStatus', {
          job_gid: jobId ?? '',
        });
        const { status, current_step_number = 0, total_steps = 0 } = answer;
        const state = status?.['.tag'] ?? 'unknown';
        return { state, currentStepNumber: current_step_number, totalSteps: total_steps };
      } catch (error) {
        reportLogOnlyError(ensureErrorObject(error), 'Failed to fetch auto-stack job status');
        throw error;
      }
    },
    enabled: Boolean(jobId),
    retry: false,
    refetchOnWindowFocus: false,
    refetchInterval: ({ state: { data, status } }) =>
      status !== 'error' && isUnderWay(data) ? pollIntervalMs : false,
  });
}

export function isUnderWay(status: AutoStackJobStatus | undefined): boolean {
  return status?.state === 'in_progress' || status?.state === 'unknown';
}
