/*
 * Binds the general schedule dialog to the runs of one agent. The hook supplies the query, the
 * agent's items and the operations, and the callbacks here translate between the dialog's plain
 * input and the run payload that the cloud keeps. A new schedule takes its app id from the props,
 * whereas an edited one keeps the id in its own payload.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { ScheduleManagerModal } from '../manager/schedule-manager-modal.tsx';
import type { ScheduleManagerModalProps } from '../manager/schedule-manager-props.ts';
import type { AgenticAppRunPayload } from './agent-run-payload.ts';
import { agentScheduleCopy } from './agent-schedule-copy.ts';
import { useAgentSchedules } from './use-agent-schedules.ts';

export interface ScheduleModalProps
  extends Pick<
    ScheduleManagerModalProps<AgenticAppRunPayload>,
    'open' | 'onRequestClose' | 'initialView' | 'onBack' | 'overlayStyles'
  > {
  appId: string | undefined;
  /** Others than published agents don't run by themselves: their new schedules begin paused. */
  hasPublishedVersion: boolean;
}

/** When an agent runs by itself. */
export function ScheduleModal({ appId, hasPublishedVersion, ...dialog }: ScheduleModalProps) {
  const { t } = useTranslation();
  // The query runs only while the dialog is open and an app id is there, so a closed dialog
  // doesn't go on polling.
  const schedules = useAgentSchedules({ appId, enabled: dialog.open, hasPublishedVersion });
  // `data` tells below whether an answer has come: until then `items` is undefined, while an agent
  // without schedules has an empty list. `scheduleItems` alone is empty in both cases.
  const { data, isLoading, isError, error } = schedules.scheduleListQuery;
  return (
    <ScheduleManagerModal<AgenticAppRunPayload>
      {...dialog}
      copy={agentScheduleCopy}
      ownerId={appId ?? ''}
      items={data && schedules.scheduleItems}
      isLoading={isLoading}
      isError={isError}
      listError={error}
      isInputRequired={false}
      getInput={({ payload }) => payload.input}
      createPayload={(input) => ({ app_id: appId ?? '', input, run_type: 'RECURRING' })}
      updatePayload={({ payload }, input) => ({
        app_id: payload.app_id,
        input,
        run_type: 'RECURRING',
      })}
      onCreate={(payload, schedule) =>
        schedules.createSchedule({ payload, schedule, paused: !hasPublishedVersion })
      }
      onUpdate={schedules.updateSchedule}
      onDelete={schedules.deleteSchedule}
      onTogglePaused={schedules.toggleSchedulePaused}
      isTogglePausedDisabled={schedules.isTogglePausedDisabled}
      getTogglePausedDisabledTooltip={() => t('apps_v3_schedule_requires_publish_tooltip')}
    />
  );
}
ScheduleModal.displayName = 'ScheduleModal';
