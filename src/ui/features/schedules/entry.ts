/** What the cloud starts by itself: runs of agents, turns of cowork sessions. */

export {
  AgentSchedulesSection,
  type AgentSchedulesSectionProps,
} from './agents/agent-schedules-section.tsx';
export { ScheduleModal, type ScheduleModalProps } from './agents/schedule-modal.tsx';
export { startAgentSchedules } from './agents/start-agent-schedules.ts';
export {
  type AgentRunSchedule,
  agentSchedules,
  useAgentSchedules,
} from './agents/use-agent-schedules.ts';
export type { ScheduleApiConfig } from './client/schedule-api.ts';
export {
  type ScheduleList,
  useCreateScheduleMutation,
  useDeleteScheduleMutation,
  useScheduleList,
  useUpdateScheduleMutation,
} from './client/use-schedules.ts';
export {
  DeleteScheduleConfirmDialog,
  type DeleteScheduleConfirmDialogProps,
} from './manager/delete-schedule-confirm-dialog.tsx';
export type { ScheduleCopy } from './manager/schedule-copy.ts';
export { ScheduleManagerModal } from './manager/schedule-manager-modal.tsx';
export type { ScheduleManagerModalProps, ScheduleView } from './manager/schedule-manager-props.ts';
export { describeScheduleFrequency } from './model/describe-frequency.ts';
export type { AgentSchedule, ScheduleChanges, ScheduleFrequency } from './model/schedule.ts';
