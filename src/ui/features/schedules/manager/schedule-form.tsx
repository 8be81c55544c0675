/*
 * Draws the body and footer of a form for one schedule, used both to make one and to change one.
 * What the user changes is held apart from the initial values and stays undefined until touched,
 * so an untouched field follows its prop and only touched ones are handed over to be kept on the
 * disk. Saving passes the result to onSave, and its progress comes back through isLoading and
 * isError, which lock the fields or show the failure. The owner learns through a ref whether
 * closing would lose text.
 */
import { type ReactNode, type RefObject, useEffect, useId, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { ScheduleFrequencyEditor } from '../editor/schedule-frequency-editor.tsx';
import type { ScheduleFrequency } from '../model/schedule.ts';
import type { ScheduleCopy } from './schedule-copy.ts';
import * as styles from './schedule-manager.css.ts';
import { useKeptSchedule } from './use-kept-schedule.ts';
import type { ScheduleOperationState } from './use-schedule-operations.ts';

export interface ScheduleFormProps extends ScheduleOperationState {
  copy: ScheduleCopy;
  /** What is saved stays as it is until the user chooses something else, also a rule that only the cloud knows. */
  initialSchedule: ScheduleFrequency;
  initialInput: string;
  isInputRequired: boolean;
  saveLabel: string;
  /**
   * The input arrives trimmed, but isInputNew compares the untrimmed text: "Report " over an
   * initial "Report" gives "Report" and true.
   */
  onSave: (schedule: ScheduleFrequency, input: string, isInputNew: boolean) => void;
  onCancel: () => void;
  /** Names the form on the disk. */
  fieldId: string;
  /** Whether there is such a schedule already. */
  isMade?: (schedule: ScheduleFrequency, input: string) => boolean;
  /** The form sets it: whether something is written that would be lost. */
  hasTextRef: RefObject<boolean>;
  /** Stands at the other end of the line of buttons. */
  footerStart?: ReactNode;
}

/** When something runs, and what is said to it. */
export function ScheduleForm({
  copy,
  initialSchedule,
  initialInput,
  isInputRequired,
  isLoading = false,
  isError = false,
  errorMessage,
  saveLabel,
  onSave,
  onCancel,
  fieldId,
  isMade,
  hasTextRef,
  footerStart,
}: ScheduleFormProps) {
  const { t } = useTranslation();
  const inputId = useId();
  const [chosen, setChosen] = useState<ScheduleFrequency>();
  // While nothing is chosen this is the very object from the props. The update in
  // use-schedule-views.ts compares by reference to decide whether to send a rule, so a copy made
  // here would send an unchanged one.
  const schedule = chosen ?? initialSchedule;
  const [typed, setTyped] = useState<string>();
  const input = typed ?? initialInput;
  useKeptSchedule(fieldId, { input: typed, schedule: chosen }, (left) => {
    // The cloud may have had it before the application ended.
    if (isMade?.(left.schedule ?? initialSchedule, left.input ?? initialInput)) return false;
    setTyped(left.input);
    setChosen(left.schedule);
    return true;
  });
  // A frequency chosen without new text doesn't count, nor does text of spaces alone. While a save
  // is under way this is false, so closing then asks nothing.
  const hasText = input.trim() !== '' && input !== initialInput && !isLoading;
  // The ref belongs to the dialog and outlives the form, so the cleanup clears it. Otherwise the
  // list would still ask about text after the form has gone.
  useEffect(() => {
    hasTextRef.current = hasText;
    return () => {
      hasTextRef.current = false;
    };
  }, [hasTextRef, hasText]);
  // An untouched rule skips the check, so the text beside a rule that the editor can't express can
  // still be saved.
  const isKnown = chosen === undefined || isValid(chosen);
  const canSave = isKnown && (!isInputRequired || input.trim() !== '') && !isLoading;
  return (
    <>
      <Modal.Body>
        <div className={styles.form}>
          <ScheduleFrequencyEditor
            value={schedule}
            onChange={setChosen}
            disabled={isLoading}
            hideToggle
          />
          <div>
            <FormLabel htmlFor={inputId} subtext={isInputRequired && t('required')}>
              {t(copy.inputLabel)}
            </FormLabel>
            <TextArea
              id={inputId}
              rows={3}
              maxRows={12}
              required={isInputRequired}
              placeholder={t(copy.inputPlaceholder)}
              value={input}
              disabled={isLoading}
              onChange={({ target }) => setTyped(target.value)}
            />
          </div>
          {isError && (
            <p role="alert" className={styles.failure}>
              {errorMessage ?? t(copy.saveError)}
            </p>
          )}
        </div>
      </Modal.Body>
      <Modal.Footer>
        {footerStart}
        <Button variant="opacity" onClick={onCancel}>
          {t('cancel')}
        </Button>
        <Button
          variant="primary"
          disabled={!canSave}
          isLoading={isLoading}
          onClick={() => onSave(schedule, input.trim(), input !== initialInput)}
        >
          {saveLabel}
        </Button>
      </Modal.Footer>
    </>
  );
}

/**
 * Intervals start at 30 minutes: 30 passes, 29 doesn't. The kind 'none' is refused and other kinds
 * pass unchecked.
 */
function isValid(schedule: ScheduleFrequency): boolean {
  if (schedule.kind === 'every_n_minutes') return schedule.minutes >= 30;
  return schedule.kind !== 'none';
}
