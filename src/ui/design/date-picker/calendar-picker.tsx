/*
 * Joins a selection, the month in view and the picking of days into one calendar, drawn in place
 * or, when `children` is a function, in a popover. Both forms share one id, one view and one
 * `pick`; they differ in their role and in closing after a pick. The selection stays with the
 * owner, who hears of a new one through `onSelection` and has to hand it back before it counts
 * here.
 */
import type { ReactNode, RefObject } from 'react';
import { useGeneratedId } from '../element/use-generated-id.ts';
import { CalendarPanel } from './calendar-panel.tsx';
import { isDayBlocked, type PickerSelection, pickDay } from './date-selection.ts';
import { PickerPopover, type PopoverHandles } from './picker-popover.tsx';
import type { PickerSettings } from './picker-settings.ts';
import { useCalendarView } from './use-calendar-view.ts';

export interface CalendarPickerProps extends PickerSettings {
  selection: PickerSelection;
  /** What the popover stands next to, if not the trigger. */
  anchorRef?: RefObject<Element | null> | undefined;
  /** A function draws the trigger of a popover; otherwise the calendar is always shown. */
  children?: ReactNode | ((popover: PopoverHandles) => ReactNode);
}

/** A calendar for one date or for one end of a range, in place or in a popover. */
export function CalendarPicker({
  selection,
  anchorRef,
  children,
  onSelection,
  id: givenId,
  placement,
  auto,
  positioningStrategy,
  isPortaled,
  isBlock,
  closeOnBlur,
  closeOnSelection = true,
  shouldPropagateClickOutsideMouseEvents,
  onToggle,
  ...calendar
}: CalendarPickerProps) {
  const id = useGeneratedId('tvm-DatePicker-', givenId);
  const view = useCalendarView(selection);

  function pick(date: Date) {
    // A blocked day can still hold the focus, so it is checked again when it is pressed, and
    // nothing is reported for it.
    if (isDayBlocked(date, selection, calendar)) return;
    onSelection?.(pickDay(date, selection));
  }

  if (typeof children !== 'function') {
    return (
      <CalendarPanel
        {...calendar}
        id={id}
        view={view}
        selection={selection}
        role="group"
        onPick={pick}
      />
    );
  }
  return (
    <PickerPopover
      placement={placement}
      auto={auto}
      positioningStrategy={positioningStrategy}
      isPortaled={isPortaled}
      isBlock={isBlock}
      closeOnBlur={closeOnBlur}
      onToggle={onToggle}
      shouldPropagateClickOutsideMouseEvents={shouldPropagateClickOutsideMouseEvents}
      anchorRef={anchorRef}
      view={view}
      selection={selection}
      onPick={pick}
      renderPanel={(close) => (
        <CalendarPanel
          {...calendar}
          id={id}
          view={view}
          selection={selection}
          role="dialog"
          onPick={(date) => {
            // The date is reported before the popover is told to close, so the owner hears of the
            // two in this order.
            pick(date);
            if (closeOnSelection) close();
          }}
        />
      )}
    >
      {children}
    </PickerPopover>
  );
}
