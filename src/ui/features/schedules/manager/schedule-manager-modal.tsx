/*
 * Puts the list, the form for a new schedule or the form for an existing one into a single modal,
 * with the question before deletion and the one before loss beside it. The hook useScheduleViews
 * holds the open view and the operations under way; this component turns its view into children
 * and its functions into their callbacks. Each form gets the state of its own operation, so a
 * failed save shows up in the form that began it. Unsaved text is reported upwards through a
 * shared ref, which is read when the modal is asked to close.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TitleWithBack } from '#ui/design/modal/title-with-back.tsx';
import { LossQuestion } from '#ui/page/ask-before-loss.tsx';
import { isSameFrequency } from '../model/cron-frequency.ts';
import { defaultFrequency } from '../model/schedule.ts';
import { DeleteScheduleConfirmDialog } from './delete-schedule-confirm-dialog.tsx';
import { failureType } from './describe-failure.ts';
import { defaultScheduleCopy } from './schedule-copy.ts';
import { ScheduleForm } from './schedule-form.tsx';
import { ScheduleListView } from './schedule-list-view.tsx';
import * as styles from './schedule-manager.css.ts';
import type { ScheduleManagerModalProps } from './schedule-manager-props.ts';
import { reportFailure } from './use-schedule-operations.ts';
import { useScheduleViews } from './use-schedule-views.ts';

/** All schedules of an agent or a session: to look at, make, change, pause and delete. */
export function ScheduleManagerModal<Payload>(props: ScheduleManagerModalProps<Payload>) {
  const { open, isError = false, listError, overlayStyles, isInputRequired = true } = props;
  const { t } = useTranslation();
  // Texts handed in win key by key; the defaults fill in the others.
  const copy = { ...defaultScheduleCopy, ...props.copy };
  const views = useScheduleViews(props);
  const { view, edited, operations } = views;
  const { states } = operations;
  // Passing undefined while the dialog is closed or the list is fine also resets the report, so
  // the same failure is logged again after reopening.
  useListFailureReport(open && isError ? listError : undefined);

  // What is to be changed may still be loading.
  const kind = view.kind === 'edit' && !edited ? 'list' : view.kind;
  // Looked up with the corrected kind, so an edit view whose item is still loading carries the
  // title of the list.
  const titles = { list: copy.listTitle, create: copy.createTitle, edit: copy.editTitle };
  // In the list there is a way back only if a parent dialog gave onBack. In a form there always is
  // one: cancelForm goes to the parent if the form was the first view and there is a parent, and
  // otherwise to the list.
  const goBack = kind === 'list' ? props.onBack && views.finish : views.cancelForm;
  // A ref is enough, as its value matters only at the moment of closing and typing needn't draw
  // the dialog again.
  const hasTextRef = useRef(false);
  // Set by a request to close the modal; the back arrow and the cancel button call cancelForm
  // directly.
  const [asksBeforeLoss, setAsksBeforeLoss] = useState(false);
  const shared = { copy, isInputRequired, hasTextRef, onCancel: views.cancelForm };

  return (
    <>
      <Modal
        open={open}
        isCentered
        width={600}
        withCloseButton={t('close')}
        onRequestClose={() => (hasTextRef.current ? setAsksBeforeLoss(true) : views.close())}
        {...(overlayStyles && { overlayStyles })}
      >
        <Modal.Header>
          <TitleWithBack onBack={goBack || undefined}>{t(titles[kind])}</TitleWithBack>
        </Modal.Header>
        {kind === 'list' && (
          <ScheduleListView
            {...props}
            copy={copy}
            togglingIds={operations.togglingIds}
            toggleFailure={operations.toggleFailure}
            isDeleting={states.delete.isLoading ?? false}
            onTogglePaused={props.onTogglePaused && views.togglePaused}
            onAdd={() => views.openForm({ kind: 'create' })}
            onEdit={({ id }) => views.openForm({ kind: 'edit', itemId: id })}
            onDelete={({ id }) => views.askToDelete(id)}
            onDone={views.finish}
          />
        )}
        {kind === 'create' && (
          <ScheduleForm
            {...shared}
            {...states.create}
            initialSchedule={defaultFrequency}
            initialInput=""
            saveLabel={t(copy.createSaveLabel)}
            fieldId={`schedule-of-${props.ownerId}`}
            isMade={(schedule, input) =>
              props.items?.some(
                (item) =>
                  props.getInput(item) === input.trim() && isSameFrequency(item.schedule, schedule),
              ) ?? false
            }
            onSave={views.create}
          />
        )}
        {kind === 'edit' && edited && (
          <ScheduleForm
            key={edited.id}
            {...shared}
            {...states.update}
            initialSchedule={edited.schedule}
            initialInput={props.getInput(edited)}
            saveLabel={t(copy.editSaveLabel)}
            fieldId={`schedule-${edited.id}`}
            onSave={(...saved) => views.update(edited, ...saved)}
            footerStart={
              <Button
                variant="borderless"
                tone="destructive"
                className={styles.deleteButton}
                disabled={states.delete.isLoading || states.update.isLoading || false}
                onClick={() => views.askToDelete(edited.id)}
              >
                {t(copy.deleteButtonLabel)}
              </Button>
            }
          />
        )}
      </Modal>
      <DeleteScheduleConfirmDialog
        open={open && views.deletedId !== undefined}
        copy={copy}
        deleteOperation={states.delete}
        onDelete={views.confirmDeletion}
        onRequestClose={views.dismissDeletion}
      />
      <LossQuestion
        isOpen={open && asksBeforeLoss}
        onLeave={() => {
          // Cleared before closing because this state outlives a close while the component stays
          // mounted, and the question would show again as soon as the dialog reopened.
          setAsksBeforeLoss(false);
          views.close();
        }}
        onStay={() => setAsksBeforeLoss(false)}
      />
    </>
  );
}
ScheduleManagerModal.displayName = 'ScheduleManagerModal';

/** Once for each kind, however often the list is asked for. */
function useListFailureReport(failure: unknown): void {
  // The effect depends on the type rather than the error, since each try brings a new error
  // object. Failures of types A, A, B in a row are reported twice, and so are A, none, A.
  const type = failure === undefined ? undefined : failureType(failure);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each try fails with an error of its own
  useEffect(() => {
    if (type) reportFailure(failure);
  }, [type]);
}
