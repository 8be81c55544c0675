/*
 * Lists the schedules of an agent in place while there are fewer than four, and otherwise shows a
 * button that opens them in a dialog. Creating, editing and the full list are left to the parent
 * through `onOpenScheduleView`; pausing and deleting run here through `useScheduleOperations`.
 * Deletion takes two steps: a row only stores its id, which opens the confirmation, and the
 * operation starts when that is confirmed.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { DeleteScheduleConfirmDialog } from '../manager/delete-schedule-confirm-dialog.tsx';
import type { ScheduleView } from '../manager/schedule-manager-props.ts';
import { ScheduleRow } from '../manager/schedule-row.tsx';
import { useScheduleOperations } from '../manager/use-schedule-operations.ts';
import { agentScheduleCopy as copy } from './agent-schedule-copy.ts';
import * as styles from './agent-schedules-section.css.ts';
import { useAgentSchedules } from './use-agent-schedules.ts';

/** From this number on schedules have a dialog of their own. */
const inlineLimit = 4;

export interface AgentSchedulesSectionProps {
  appId: string;
  hasPublishedVersion: boolean;
  /** Opens the dialog in which schedules are made and changed. */
  onOpenScheduleView: (view: ScheduleView) => void;
}

/** When an agent runs by itself, among other things about it. */
export function AgentSchedulesSection({
  appId,
  hasPublishedVersion,
  onOpenScheduleView,
}: AgentSchedulesSectionProps) {
  const { t } = useTranslation();
  const schedules = useAgentSchedules({ appId, hasPublishedVersion });
  // Loading and failing don't hide schedules that are already there: rows and an error can show
  // together. The button for adding is absent while loading, and also after an error that left no
  // items. The text for an empty list needs both flags to be false, so that a failed request isn't
  // presented as having no schedules.
  const { isLoading, isError } = schedules.scheduleListQuery;
  const items = schedules.scheduleItems;
  // `toggle` is given the id of its item, and `togglingIds` goes to the rows. Deletion has one
  // state for the whole section, so while one schedule is being deleted every row gets
  // `isDeleting`.
  const { states, run, toggle, togglingIds, toggleFailure, set } = useScheduleOperations();
  // The schedule whose deletion awaits confirmation, not one that is already gone. Undefined means
  // that the dialog is closed.
  const [deletedId, setDeletedId] = useState<string>();
  // Serves both when the dialog asks to close and as the last argument of `run` for a deletion.
  // Besides the id it clears the state of the operation, which the dialog reads; otherwise the
  // outcome of one attempt would still be there when the dialog opens for another schedule.
  const closeDeletion = () => {
    setDeletedId(undefined);
    set('delete', {});
  };
  // Three items give three rows, while four give only the button. An empty list takes the first
  // branch as well and adds no rows, leaving just the status texts.
  return (
    <section aria-label={t('apps_v3_schedule_modal_title')}>
      <div className={styles.head}>
        <FormLabel>{t('apps_v3_schedule_modal_title')}</FormLabel>
        {!isLoading && (!isError || items.length > 0) && (
          <IconButton
            variant="borderless"
            size="small"
            aria-label={t('apps_v3_schedule_add')}
            onClick={() => onOpenScheduleView({ kind: 'create' })}
          >
            <UIIcon src={Plus} />
          </IconButton>
        )}
      </div>
      {isLoading && (
        <div role="status" className={styles.status}>
          <Spinner size="small" aria-hidden />
          {t('cowork_schedule_list_loading')}
        </div>
      )}
      {!isLoading && !isError && items.length === 0 && (
        <p className={styles.status}>{t('apps_v3_schedule_empty')}</p>
      )}
      {items.length < inlineLimit ? (
        items.map((item) => (
          <ScheduleRow
            key={item.id}
            item={item}
            copy={copy}
            getInput={({ payload }) => payload.input}
            togglingIds={togglingIds}
            isDeleting={states.delete.isLoading ?? false}
            onEdit={({ id }) => onOpenScheduleView({ kind: 'edit', itemId: id })}
            onDelete={({ id }) => setDeletedId(id)}
            onTogglePaused={() => toggle(item.id, () => schedules.toggleSchedulePaused(item))}
            isTogglePausedDisabled={schedules.isTogglePausedDisabled}
            getTogglePausedDisabledTooltip={() => t('apps_v3_schedule_requires_publish_tooltip')}
          />
        ))
      ) : (
        <Button
          variant="opacity"
          className={styles.manage}
          onClick={() => onOpenScheduleView({ kind: 'list' })}
        >
          {t('apps_v3_schedule_manage')}
        </Button>
      )}
      {isError && (
        <p role="alert" className={styles.failure}>
          {t('cowork_schedule_list_error')}
        </p>
      )}
      {toggleFailure && (
        <p role="alert" className={styles.failure}>
          {toggleFailure.message ?? t('cowork_schedule_action_error')}
        </p>
      )}
      <DeleteScheduleConfirmDialog
        open={deletedId !== undefined}
        copy={copy}
        deleteOperation={states.delete}
        onDelete={() =>
          deletedId && void run('delete', () => schedules.deleteSchedule(deletedId), closeDeletion)
        }
        onRequestClose={closeDeletion}
      />
    </section>
  );
}
AgentSchedulesSection.displayName = 'AgentSchedulesSection';
