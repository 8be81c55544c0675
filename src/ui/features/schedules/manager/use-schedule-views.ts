import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { isApiResponseError } from '#api/api-response-error.ts';
import type { AgentSchedule, ScheduleFrequency } from '../model/schedule.ts';
import type { ScheduleFormProps } from './schedule-form.tsx';
import type { ScheduleManagerModalProps, ScheduleView } from './schedule-manager-props.ts';
import { useScheduleOperations } from './use-schedule-operations.ts';

const list: ScheduleView = { kind: 'list' };

type Saved = Parameters<ScheduleFormProps['onSave']>;

/** What the dialog shows, and where each step leads. */
export function useScheduleViews<Payload>({
  open,
  items,
  initialView,
  onBack,
  onRequestClose,
  createPayload,
  updatePayload,
  onCreate,
  onUpdate,
  onDelete,
  onTogglePaused,
}: ScheduleManagerModalProps<Payload>) {
  const operations = useScheduleOperations();
  const { moveOn, reset } = operations;
  const [view, setView] = useState(list);
  /** Whether leaving a form leads out of this dialog, to the one that has opened it. */
  const [leadsBack, setLeadsBack] = useState(false);
  const [deletedId, setDeletedId] = useState<string>();
  const appliedKey = useRef<string>(undefined);

  const showList = () => {
    reset();
    setDeletedId(undefined);
    setView(list);
    setLeadsBack(false);
  };

  // Before anything is drawn, so that no list flashes up before a form.
  const key = open ? JSON.stringify(initialView) : undefined;
  const hasParent = onBack !== undefined;
  useLayoutEffect(() => {
    if (key === appliedKey.current) return;
    appliedKey.current = key;
    moveOn();
    reset();
    setDeletedId(undefined);
    const wanted: ScheduleView = key === undefined ? list : JSON.parse(key);
    setView(wanted);
    setLeadsBack(hasParent && wanted.kind !== 'list');
  }, [key, hasParent, moveOn, reset]);
  useEffect(() => moveOn, [moveOn]);

  const leaveForm = () => {
    if (leadsBack && onBack) onBack();
    else showList();
  };

  /** Stays in its form when it is deleted elsewhere. */
  const [known, setKnown] = useState<AgentSchedule<Payload>>();
  const editedId = view.kind === 'edit' ? view.itemId : undefined;
  const found = items?.find(({ id }) => id === editedId);
  if (found && found !== known) setKnown(found);

  return {
    view,
    /** Undefined while it is still loading, and when another view is open. */
    edited: found ?? (known?.id === editedId ? known : undefined),
    operations,
    deletedId,

    openForm(form: ScheduleView) {
      operations.set(form.kind === 'create' ? 'create' : 'update', {});
      operations.clearToggleFailure();
      setLeadsBack(false);
      setView(form);
    },
    cancelForm() {
      moveOn();
      leaveForm();
    },
    create(schedule: ScheduleFrequency, input: string) {
      const payload = createPayload(input);
      void operations.run('create', () => onCreate(payload, schedule), leaveForm);
    },
    update(item: AgentSchedule<Payload>, ...[schedule, input, isInputNew]: Saved) {
      const save = async () => {
        try {
          await onUpdate(item.id, {
            // A rule that is sent again begins anew, and may be one that can't be written here.
            ...(schedule !== item.schedule && { schedule }),
            // Another machine may have changed it.
            ...(isInputNew && { payload: updatePayload(item, input) }),
          });
        } catch (error) {
          // Deleted elsewhere since its form was opened: whoever saves it wants it all the same.
          const isGone = isApiResponseError(error) && error.status === 404;
          if (!isGone || schedule.kind === 'none') throw error;
          await onCreate(createPayload(input), schedule);
        }
      };
      void operations.run('update', save, leaveForm);
    },

    askToDelete(id: string) {
      operations.set('delete', {});
      setDeletedId(id);
    },
    dismissDeletion: () => setDeletedId(undefined),
    confirmDeletion() {
      if (deletedId === undefined) return;
      void operations.run(
        'delete',
        () => onDelete(deletedId),
        () => {
          setDeletedId(undefined);
          if (view.kind === 'edit') leaveForm();
        },
      );
    },
    togglePaused: (item: AgentSchedule<Payload>) =>
      operations.toggle(item.id, async () => onTogglePaused?.(item)),

    /** Leaves the list, and with it the dialog. */
    finish() {
      moveOn();
      if (onBack) return onBack();
      showList();
      onRequestClose();
    },
    close() {
      moveOn();
      showList();
      onRequestClose();
    },
  };
}
