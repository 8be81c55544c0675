import { useCallback, useRef, useState } from 'react';
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { failureMessage, failureType } from './describe-failure.ts';

const log = tagged('schedules');

/** How something that the user wants stands. */
export interface ScheduleOperationState {
  isLoading?: boolean;
  isError?: boolean;
  /** Absent when the dialog's own text says more. */
  errorMessage?: string;
}

export type OperationName = 'create' | 'update' | 'delete';

const idle: Readonly<Record<OperationName, ScheduleOperationState>> = {
  create: {},
  update: {},
  delete: {},
};

/**
 * What the dialog has under way. What ends after the user has moved on changes nothing in it any more; that it has
 * failed they hear all the same, as they rely on what starts by itself, or doesn't.
 */
export function useScheduleOperations() {
  const generation = useRef(0);
  const isShown = useIsShown();
  const [states, setStates] = useState(idle);
  const [togglingIds, setTogglingIds] = useState<ReadonlySet<string>>(new Set());
  const [toggleFailure, setToggleFailure] = useState<{ message?: string }>();

  const set = useCallback((name: OperationName, state: ScheduleOperationState) => {
    setStates((before) => ({ ...before, [name]: state }));
  }, []);

  /** Whatever was begun before changes nothing any more when it ends. */
  const moveOn = useCallback(() => {
    generation.current += 1;
  }, []);

  const reset = useCallback(() => {
    setStates(idle);
    setToggleFailure(undefined);
    setTogglingIds(new Set());
  }, []);

  const run = async (name: OperationName, work: () => Promise<unknown>, onDone: () => void) => {
    const begun = generation.current;
    set(name, { isLoading: true });
    try {
      await work();
    } catch (failure) {
      reportFailure(failure);
      const errorMessage = failureMessage(failure);
      if (generation.current !== begun || !isShown.current) {
        const isDeletion = name === 'delete';
        const title = t(isDeletion ? 'cowork_schedule_action_error' : 'cowork_schedule_save_error');
        return void showSnackbar({ title: errorMessage ?? title });
      }
      set(name, { isError: true, ...(errorMessage && { errorMessage }) });
      return;
    }
    if (generation.current !== begun) return;
    set(name, {});
    onDone();
  };

  const toggle = async (id: string, work: () => Promise<unknown>) => {
    if (togglingIds.has(id)) return;
    const begun = generation.current;
    setToggleFailure(undefined);
    setTogglingIds((ids) => new Set(ids).add(id));
    try {
      await work();
    } catch (failure) {
      reportFailure(failure);
      const message = failureMessage(failure);
      if (generation.current === begun && isShown.current) {
        setToggleFailure({ ...(message && { message }) });
      } else {
        showSnackbar({ title: message ?? t('cowork_schedule_action_error') });
      }
    }
    setTogglingIds((ids) => new Set([...ids].filter((other) => other !== id)));
  };

  return {
    states,
    set,
    run,
    moveOn,
    reset,
    toggle,
    togglingIds,
    toggleFailure,
    clearToggleFailure: () => setToggleFailure(undefined),
  };
}

export function reportFailure(failure: unknown): void {
  log.errorRemoteNoPii('Schedule operation failed', { error_type: failureType(failure) });
  log.errorLocal('Schedule operation failed', failure);
}
