/*
 * Draws the feedback form and holds its answers until they are sent. The text fields and grade
 * rows keep no state of their own: they report changes to `OpenForm`, which merges them into one
 * object and adds the direction on submit. The caller's `onSubmit` decides the outcome: if it
 * resolves, the form asks to be closed, and if it rejects, the answers stay for another try.
 * Dismissing the modal after writing text leads to a question first.
 */
import { type ReactNode, useId, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { OptionChip } from '#ui/design/chip/option-chip.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { FeedbackDisclaimer } from '#ui/features/answers/entry.ts';
import { LossQuestion } from '#ui/page/ask-before-loss.tsx';
import type { FeedbackDirection, FeedbackFormValues, FeedbackGrade } from './brief-feedback.ts';
import * as styles from './feedback.css.ts';

export interface FeedbackFormModalProps {
  isOpen: boolean;
  onClose: () => void;
  direction: FeedbackDirection;
  /** Sends the answers. When it fails, the form stays as it is. */
  onSubmit: (values: FeedbackFormValues) => Promise<void>;
  /** Begins the ids of the form's fields. */
  idPrefix?: string;
}

/** Why something was helpful or not, in the user's words and by grades. */
export function FeedbackFormModal({ isOpen, ...others }: FeedbackFormModalProps) {
  // The state lives in `OpenForm`, which is mounted just while open. Each opening therefore starts
  // with empty answers, and closing discards the old ones.
  return isOpen ? <OpenForm {...others} /> : null;
}

/**
 * The chips of a row appear in this order.
 */
const grades: readonly FeedbackGrade[] = ['poor', 'fair', 'good', 'excellent'];

/**
 * `as const` keeps the field names literal, so that `values[field]` is typed as a grade or null
 * and not as any text.
 */
const gradedThings = [
  { field: 'accuracyGrade', labelKey: 'feedback_form_grade_accuracy' },
  { field: 'relevanceGrade', labelKey: 'feedback_form_grade_relevance' },
  { field: 'helpfulnessGrade', labelKey: 'feedback_form_grade_helpfulness' },
] as const;

/**
 * The direction is left out because it comes from the props and is added on submit. This also
 * serves as the initial state, so it must not be mutated; `change` makes a new object.
 */
const noValues: Omit<FeedbackFormValues, 'direction'> = {
  reasonText: '',
  accuracyGrade: null,
  relevanceGrade: null,
  helpfulnessGrade: null,
  suggestionsText: '',
};

function OpenForm({
  onClose,
  direction,
  onSubmit,
  idPrefix = 'feedback',
}: Omit<FeedbackFormModalProps, 'isOpen'>) {
  const { t } = useTranslation();
  const [values, setValues] = useState(noValues);
  const [isSending, setIsSending] = useState(false);
  /** The user is asked whether what they have written may go. */
  const [isLeaving, setIsLeaving] = useState(false);
  // Builds on the values of the current render. Two calls within one event handler would both
  // start from the same values, and the second would undo the first; pass several fields in one
  // call instead.
  const change = (fields: Partial<typeof noValues>) => setValues({ ...values, ...fields });
  const { reasonText, suggestionsText } = values;
  // Spaces and line breaks alone don't count as written. This decides whether dismissing asks
  // first and whether a click on the overlay may close the modal.
  const isWritten = Boolean(reasonText.trim() || suggestionsText.trim());
  // One grade is enough to send the form, even with both texts empty.
  const isFilled = isWritten || gradedThings.some(({ field }) => values[field]);

  const submit = async () => {
    // Disables both footer buttons and makes the modal ignore close requests until the attempt
    // ends, so the form can't be sent twice or vanish midway.
    setIsSending(true);
    try {
      await onSubmit({ ...values, direction });
      // Reached only when `onSubmit` has resolved. `isSending` is not reset on this path, as the
      // owner is expected to remove the form.
      onClose();
    } catch {
      // The user has been told, and may try again.
      setIsSending(false);
    }
  };
  const isPositive = direction === 'positive';
  // The question takes the place of the modal, but this component stays mounted and keeps
  // `values`, so that staying brings back the form with its text. The return must come after the
  // hooks, whose order may not change between renders.
  if (isLeaving) return <LossQuestion onLeave={onClose} onStay={() => setIsLeaving(false)} />;
  // Grades alone are given up without a question; only written text is worth asking about.
  const close = () => (isWritten ? setIsLeaving(true) : onClose());
  return (
    <Modal
      open
      isCentered
      withCloseButton={t('close_modal_aria')}
      onRequestClose={() => !isSending && close()}
      shouldCloseOnOverlayClick={!isWritten}
    >
      <Modal.Header>
        <Modal.Title size="medium">{t('feedback_form_modal_title')}</Modal.Title>
        <Text size="small" color="subtle">
          {t(
            isPositive
              ? 'feedback_form_modal_subtitle_positive'
              : 'feedback_form_modal_subtitle_negative',
          )}
        </Text>
      </Modal.Header>
      <Modal.Body className={styles.form}>
        <TextField
          id={`${idPrefix}-reason-input`}
          label={t(
            isPositive ? 'feedback_form_reason_thumbs_up' : 'feedback_form_reason_thumbs_down',
          )}
          placeholder={t('feedback_form_reason_placeholder')}
          value={reasonText}
          onChange={(text) => change({ reasonText: text })}
        />
        {gradedThings.map(({ field, labelKey }) => (
          <FeedbackGradeRow
            key={field}
            labelKey={labelKey}
            value={values[field]}
            onChange={(grade) => change({ [field]: grade })}
          />
        ))}
        <TextField
          id={`${idPrefix}-suggestions-input`}
          label={t('feedback_form_suggestions_label')}
          placeholder={t('feedback_form_suggestions_placeholder')}
          value={suggestionsText}
          onChange={(text) => change({ suggestionsText: text })}
        />
        <FeedbackDisclaimer className={styles.smallPrint} />
      </Modal.Body>
      <Modal.Footer>
        <Button variant="borderless" disabled={isSending} onClick={onClose}>
          {t('cancel')}
        </Button>
        <Button variant="primary" disabled={!isFilled || isSending} onClick={() => void submit()}>
          {t('feedback_form_submit_button')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

interface TextFieldProps {
  id: string;
  label: ReactNode;
  placeholder: string;
  value: string;
  onChange: (text: string) => void;
}

/**
 * The `id` ties the label to the text area and doubles as the test id, so it has to be unique on
 * the page. The callers build it from `idPrefix`.
 */
function TextField({ id, label, placeholder, value, onChange }: TextFieldProps) {
  return (
    <div className={styles.field}>
      <label htmlFor={id} className={styles.label}>
        {label}
      </label>
      <TextArea
        id={id}
        data-testid={id}
        rows={2}
        maxRows={8}
        className={redactRecordingClassName}
        placeholder={placeholder}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
    </div>
  );
}

interface FeedbackGradeRowProps {
  labelKey: PlainMessageKey;
  value: FeedbackGrade | null;
  onChange: (grade: FeedbackGrade) => void;
}

/**
 * Shows one question with a chip for each grade. A click on the selected chip reports the same
 * grade again, so a grade can be changed here but not taken back to null.
 */
function FeedbackGradeRow({ labelKey, value, onChange }: FeedbackGradeRowProps) {
  const { t } = useTranslation();
  // Each row needs an id of its own, since several rows stand in one form and each fieldset is
  // named by its label.
  const labelId = useId();
  return (
    <fieldset className={styles.grades} aria-labelledby={labelId}>
      <span id={labelId} className={styles.label}>
        {t(labelKey)}
      </span>
      <div className={styles.chips}>
        {grades.map((grade) => {
          // The grade is part of the message key, so a new grade needs a matching message. The
          // chip's spoken name puts the question before it, because the same four names recur in
          // each row.
          const name = t(`feedback_form_grade_option_${grade}`);
          return (
            <OptionChip
              key={grade}
              isSelected={grade === value}
              aria-label={`${t(labelKey)}: ${name}`}
              onClick={() => onChange(grade)}
            >
              <Chip.Content>{name}</Chip.Content>
            </OptionChip>
          );
        })}
      </div>
    </fieldset>
  );
}
