import { useLayoutEffect, useRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { isSameDay } from './calendar-days.ts';
import * as styles from './date-picker.css.ts';
import { type DateRange, isInRange } from './date-selection.ts';

export interface DayButtonProps {
  date: Date;
  label: string;
  range: DateRange;
  /** What the range would be with a pick of the day under the pointer. */
  previewedRange: DateRange | undefined;
  isBlocked: boolean;
  focusedDay: Date | null;
  onPick: () => void;
  onFocus: () => void;
  onBlur: () => void;
  onPointerEnter: () => void;
}

/** One day of the calendar. */
export function DayButton({
  date,
  label,
  range,
  previewedRange,
  isBlocked,
  focusedDay,
  onPick,
  ...handlers
}: DayButtonProps) {
  const elementRef = useRef<HTMLButtonElement>(null);
  const isFocused = isSameDay(date, focusedDay);
  const isStart = isSameDay(date, range.startDate);
  const isEnd = isSameDay(date, range.endDate);
  const isEdge = isStart || isEnd;
  const isSelected = isInRange(date, range);
  const isToday = isSameDay(date, new Date());

  useLayoutEffect(() => {
    // A popover has no place of its own yet, and the page must not jump there.
    if (isFocused) elementRef.current?.focus({ preventScroll: true });
  }, [isFocused]);

  return (
    <button
      {...handlers}
      ref={elementRef}
      type="button"
      // Still reached by the arrow keys: nothing behind a blocked day could be, otherwise.
      aria-disabled={isBlocked || undefined}
      aria-pressed={isSelected}
      aria-current={isToday ? 'date' : undefined}
      tabIndex={isFocused || !focusedDay ? 0 : -1}
      onClick={() => {
        if (!isBlocked) onPick();
      }}
      className={joinClasses(
        'tvm-DatePicker-day',
        isSelected && 'tvm-DatePicker-day--selected',
        isEdge && 'tvm-DatePicker-day--selectedEdge',
        isBlocked && 'tvm-DatePicker-day--blocked',
        isToday && 'tvm-DatePicker-day--today',
        isStart && 'tvm-DatePicker-day--start',
        isEnd && 'tvm-DatePicker-day--end',
        styles.day({
          isSelected:
            isSelected || (previewedRange !== undefined && isInRange(date, previewedRange)),
          isSelectedEdge: isEdge,
          isBlocked,
          isToday,
          isStart: isSameDay(date, (previewedRange ?? range).startDate),
          isEnd: isSameDay(date, (previewedRange ?? range).endDate),
        }),
      )}
    >
      {label}
    </button>
  );
}
DayButton.displayName = 'Day';
