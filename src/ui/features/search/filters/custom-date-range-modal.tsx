/*
 * Lets the user choose a first and a last day, by typing or from a calendar, and hands the range
 * over on "Apply". Two states run side by side: the range, which holds valid dates, and the texts
 * of the two fields, which may be half typed. A typed text reaches the range through commit and a
 * picked day through change directly, and change rewrites both texts from the new range.
 * Cancelling discards all of it, as the state lives in the modal.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { Button } from '#ui/design/button/button.tsx';
import { DateInputWithPicker } from '#ui/design/date-picker/date-input-with-picker.tsx';
import { DatePickerRange } from '#ui/design/date-picker/date-picker-range.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import type { DateRange } from '#ui/features/results/entry.ts';
import { calendarTexts, dayToText, startOfDay, textToDay } from './days.ts';
import * as styles from './filters.css.ts';

export interface CustomDateRangeModalProps {
  initialRange: DateRange;
  onApply: (range: DateRange) => void;
  onCancel: () => void;
}

type End = 'start' | 'end';

/** Asks for the days in which something was changed. Nothing changes before "Apply". */
export function CustomDateRangeModal({
  initialRange: [initialStart, initialEnd],
  onApply,
  onCancel,
}: CustomDateRangeModalProps) {
  const { t } = useTranslation();
  const [range, setRange] = useState({ start: initialStart, end: initialEnd });
  const [texts, setTexts] = useState(textsOf(range));
  const [openPicker, setOpenPicker] = useState<End>();

  const labels: Record<End, string> = {
    start: t('last_updated_filter_modal_from'),
    end: t('last_updated_filter_modal_to'),
  };
  /** For those who don't see that a field has changed by itself. */
  const sayEnd = (end: End, day: Date) => announce(`${labels[end]}: ${dayToText(day)}`);

  // Days are compared without their time, so two moments of one day don't count as passing each
  // other. With 3/10 to 3/12 chosen, setting the end to 3/8 makes the range 3/8 to 3/8, while
  // setting it to 3/11 leaves the start alone.
  function change(changed: End, day: Date) {
    // One end takes the other along rather than pass it.
    const isPast =
      changed === 'start'
        ? startOfDay(day) > startOfDay(range.end)
        : startOfDay(day) < startOfDay(range.start);
    const next = isPast ? { start: day, end: day } : { ...range, [changed]: day };
    // The user acted on one field, so it is the other one that is announced.
    if (isPast) sayEnd(changed === 'start' ? 'end' : 'start', day);
    setRange(next);
    setTexts(textsOf(next));
    setOpenPicker(undefined);
  }

  function commit(end: End) {
    // An untouched text is not parsed again: that would replace the date by midnight of its day
    // and lose the time it carries.
    if (texts[end] === dayToText(range[end])) return;
    const day = textToDay(texts[end]);
    if (day) {
      change(end, day);
      return;
    }
    // A text that is no day is replaced by the last valid one, and this is announced because the
    // field changes by itself.
    setTexts({ ...texts, [end]: dayToText(range[end]) });
    sayEnd(end, range[end]);
  }

  const renderField = (end: End) => (
    <DateInputWithPicker
      rolePrefix={`last-updated-${end}`}
      id={`last-updated-${end}-date`}
      label={labels[end]}
      value={texts[end]}
      setValue={(text) => setTexts({ ...texts, [end]: text })}
      open={openPicker === end}
      setOpen={(isOpen) => setOpenPicker(isOpen ? end : undefined)}
      onCommit={() => commit(end)}
      Picker={end === 'start' ? <DatePickerRange.Start /> : <DatePickerRange.End />}
    />
  );

  return (
    <Modal open width="small" withCloseButton={t('close_modal_aria')} onRequestClose={onCancel}>
      <Modal.Header>
        <Modal.Title>{t('last_updated_filter_modal_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <DatePickerRange
          {...calendarTexts()}
          selectedRange={[range.start, range.end]}
          withPreviousLabel={t('previous')}
          withNextLabel={t('next')}
          onSelection={({ selectedDate }) => {
            // The calendar doesn't say which end is meant; the open picker does. With none open, a
            // selection is ignored.
            if (selectedDate && openPicker) change(openPicker, selectedDate);
          }}
        >
          <div className={styles.dateFields}>
            {renderField('start')}
            {renderField('end')}
          </div>
        </DatePickerRange>
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" onClick={onCancel}>
          {t('last_updated_filter_modal_cancel')}
        </Button>
        <Button variant="primary" onClick={() => onApply([range.start, range.end])}>
          {t('last_updated_filter_modal_apply')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

function textsOf({ start, end }: Record<End, Date>): Record<End, string> {
  return { start: dayToText(start), end: dayToText(end) };
}
