/*
 * Narrows the user's whole collection of agent runs to one agent and offers the operations on it.
 * The query and the mutations share the key in `agentSchedules`, so the cached list holds the runs
 * of all agents, and the filter by app id comes only after reading it.
 */
import { useMemo } from 'react';
import {
  type ScheduleList,
  useCreateScheduleMutation,
  useDeleteScheduleMutation,
  useScheduleList,
  useUpdateScheduleMutation,
} from '../client/use-schedules.ts';
import type { AgentSchedule, ScheduleChanges } from '../model/schedule.ts';
import { type AgenticAppRunPayload, parseAgentRunPayload } from './agent-run-payload.ts';

export type AgentRunSchedule = AgentSchedule<AgenticAppRunPayload>;

/**
 * `startAgentSchedules` refreshes the list by this same key; with another one, an open list would
 * go on showing the started schedules as paused until its next fetch.
 */
export const agentSchedules: ScheduleList<AgenticAppRunPayload> = {
  apiConfig: { collection: 'agentic_apps', parsePayload: parseAgentRunPayload },
  queryKey: ['schedules', 'agentic_apps'],
};

interface AgentSchedulesOptions {
  appId: string | undefined;
  enabled?: boolean;
  /** Only published agents run by themselves. */
  hasPublishedVersion: boolean;
}

/** The schedules of one agent, and what can be done with them. Operations that fail reject. */
export function useAgentSchedules({
  appId,
  enabled = true,
  hasPublishedVersion,
}: AgentSchedulesOptions) {
  const scheduleListQuery = useScheduleList(agentSchedules, { enabled: enabled && Boolean(appId) });
  const { data } = scheduleListQuery;
  // Filtering makes a new array each time; the memo keeps the same one while neither the list nor
  // the agent changes.
  const scheduleItems = useMemo(
    () => (data ?? []).filter(({ payload }) => payload.app_id === appId),
    [data, appId],
  );
  const { mutateAsync: createSchedule } = useCreateScheduleMutation(agentSchedules);
  const { mutateAsync: deleteSchedule } = useDeleteScheduleMutation(agentSchedules);
  const { mutateAsync: update } = useUpdateScheduleMutation(agentSchedules);
  const updateSchedule = (scheduleId: string, changes: ScheduleChanges<AgenticAppRunPayload>) =>
    update({ scheduleId, changes });
  // Bars only resuming: without a published version a paused schedule stays paused, but a running
  // one can still be paused.
  const isTogglePausedDisabled = ({ paused }: AgentRunSchedule) => paused && !hasPublishedVersion;
  return {
    scheduleListQuery,
    scheduleItems,
    createSchedule,
    deleteSchedule,
    deleteScheduleItem: ({ id }: AgentRunSchedule) => deleteSchedule(id),
    updateSchedule,
    // A barred item resolves quietly without asking the cloud, so callers can't take success as
    // proof of a change.
    async toggleSchedulePaused(item: AgentRunSchedule): Promise<void> {
      if (!isTogglePausedDisabled(item)) await updateSchedule(item.id, { paused: !item.paused });
    },
    isTogglePausedDisabled,
  };
}
