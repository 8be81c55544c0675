import type { QueryClient } from '@tanstack/react-query';
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { applyScheduleChanges, listSchedules } from '../client/schedule-api.ts';
import { agentSchedules } from './use-agent-schedules.ts';

const log = tagged('schedules');

/**
 * For an agent that was published for the first time: what was planned for it until then couldn't run, and had to
 * wait. Never fails: the user is told.
 */
export async function startAgentSchedules(client: QueryClient, appId: string): Promise<void> {
  const { apiConfig, queryKey } = agentSchedules;
  try {
    const waiting = (await listSchedules(apiConfig)).filter(
      ({ payload, paused }) => paused && payload.app_id === appId,
    );
    await Promise.all(
      waiting.map(({ id }) => applyScheduleChanges(apiConfig, id, { paused: false })),
    );
  } catch (error) {
    log.errorRemoteNoPii('Schedules of a published agent were not started', error);
    // The agent is published all the same, and would wait for ever.
    showSnackbar({ title: t('cowork_schedule_action_error') });
  }
  await client.invalidateQueries({ queryKey });
}
