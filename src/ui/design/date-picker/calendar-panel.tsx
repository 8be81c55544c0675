import { type KeyboardEvent, useRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { addDays } from './calendar-days.ts';
import * as styles from './date-picker.css.ts';
import { Month, type MonthProps } from './month.tsx';

export interface CalendarPanelProps extends Omit<MonthProps, 'titleId'> {
  role: 'group' | 'dialog';
}

/** Arrow key to the days that it moves the focus by. */
const steps = new Map([
  ['ArrowLeft', -1],
  ['ArrowRight', 1],
  ['ArrowUp', -7],
  ['ArrowDown', 7],
]);

/** The surface of a calendar, with its keys. */
export function CalendarPanel({ role, ...month }: CalendarPanelProps) {
  const { id, view, shouldHideDropShadow = false } = month;
  const isSpaceHeld = useRef(false);
  const titleId = id && `${id}-title`;

  function handleKeyDown(event: KeyboardEvent) {
    // The list of years has its own use for the arrow keys.
    if (event.target instanceof HTMLSelectElement) return;
    const step = steps.get(event.key);
    // Otherwise the page would scroll.
    if (step) event.preventDefault();
    if (isSpaceHeld.current) {
      // The button is pressed until the key comes up, and then picks its day.
      if (event.key === 'Tab') event.preventDefault();
    } else if (event.key === ' ') isSpaceHeld.current = view.focusedDay !== null;
    else if (step) view.focusDay(view.focusedDay ? addDays(view.focusedDay, step) : view.month);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: `role` is always given
    // biome-ignore lint/a11y/useAriaPropsSupportedByRole: both roles have names
    <div
      id={id}
      role={role}
      aria-labelledby={titleId}
      data-testid="tvmDatePicker"
      onKeyDown={handleKeyDown}
      onKeyUp={({ key }) => {
        if (key === ' ') isSpaceHeld.current = false;
      }}
      onBlur={() => {
        isSpaceHeld.current = false;
      }}
      className={joinClasses(
        'tvm-DatePicker',
        shouldHideDropShadow && 'tvm-DatePicker--shouldHideDropShadow',
        styles.panel({ shouldHideDropShadow }),
      )}
    >
      <Month {...month} titleId={titleId} />
    </div>
  );
}
