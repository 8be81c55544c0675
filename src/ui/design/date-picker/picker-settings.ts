import type { ReactNode } from 'react';
import type { Placement } from '../overlay/use-floating-box.ts';
import type { BlockedDays, DateSelection } from './date-selection.ts';

/** What every calendar can be told about its days. */
export interface CalendarSettings extends BlockedDays {
  id?: string | undefined;
  /** A day takes the focus. */
  onDateFocus?: ((date: Date) => void) | undefined;
  /** Labels of the buttons that show another month. */
  withPreviousLabel?: ReactNode;
  withNextLabel?: ReactNode;
  /** By default in US English, whatever the language of the interface. */
  monthLabelFormat?: ((date: Date) => string) | undefined;
  weekdayLabelFormat?: ((date: Date) => string) | undefined;
  dayLabelFormat?: ((date: Date) => string) | undefined;
  /** 0 is Sunday. */
  firstDayOfWeek?: number | undefined;
  /** Needs `yearDropdownAriaLabel`. */
  hasYearDropdown?: boolean | undefined;
  /** By default ten years around the one in view. */
  yearOptions?: readonly number[] | undefined;
  yearDropdownAriaLabel?: string | undefined;
  /** For a surface that has a shadow of its own. */
  shouldHideDropShadow?: boolean | undefined;
}

/** What counts for a calendar that opens from a trigger. */
export interface PopoverSettings {
  placement?: Placement | undefined;
  /** Flips and shifts to stay in view. */
  auto?: boolean | undefined;
  positioningStrategy?: 'absolute' | 'fixed' | undefined;
  isPortaled?: boolean | undefined;
  isBlock?: boolean | undefined;
  /** A click outside closes the calendar. */
  closeOnBlur?: boolean | undefined;
  closeOnSelection?: boolean | undefined;
  /** Lets a click outside reach the page as well. */
  shouldPropagateClickOutsideMouseEvents?: boolean | undefined;
  onToggle?: ((event: { isOpen: boolean }) => void) | undefined;
}

export interface PickerSettings extends CalendarSettings, PopoverSettings {
  onSelection?: ((selection: DateSelection) => void) | undefined;
}
