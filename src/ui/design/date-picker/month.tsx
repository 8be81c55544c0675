/*
 * Draws one month of a calendar: a header with title, optional year list and previous/next
 * buttons, a row of weekdays, and a grid of day buttons. Which month is shown and which day has
 * the focus live in `view`, and the selection belongs to the owner, so a pick only goes out
 * through `onPick` and shows once a new `selection` comes in. The one state kept here is the day
 * under the pointer, from which the preview of a half-filled range is worked out on each render.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { IconButton } from '../button/icon-button.tsx';
import { IconButtonGroup } from '../button-group/icon-button-group.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { ChevronLeft, ChevronRight } from '../icons/component-glyphs.ts';
import type { Glyph } from '../icons/glyph.tsx';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Text } from '../text/text.tsx';
import { textOfNode } from '../text/text-of-node.ts';
import { Tooltip } from '../tooltip/tooltip.tsx';
import { addMonths, monthCells, weekdays, withYear } from './calendar-days.ts';
import * as styles from './date-picker.css.ts';
import {
  type DateRange,
  isDayBlocked,
  type PickerSelection,
  pickDay,
  rangeOf,
} from './date-selection.ts';
import { DayButton } from './day-button.tsx';
import type { CalendarSettings } from './picker-settings.ts';
import type { CalendarView } from './use-calendar-view.ts';
import { YearDropdown } from './year-dropdown.tsx';

export interface MonthProps extends CalendarSettings {
  /**
   * Becomes the element id of the month title, so that other elements can refer to it.
   */
  titleId: string | undefined;
  view: CalendarView;
  selection: PickerSelection;
  /**
   * Not called for a blocked day: the day button drops that click.
   */
  onPick: (date: Date) => void;
}

/**
 * `format` is a getter that returns a function bound to its formatter, so it can be taken off the
 * object and passed around.
 */
const { format: formatMonth } = new Intl.DateTimeFormat('en-US', {
  month: 'long',
  year: 'numeric',
});
/**
 * Narrow names repeat, such as T for Tuesday and Thursday, so the weekday row is keyed by day
 * number and not by label.
 */
const { format: formatWeekday } = new Intl.DateTimeFormat('en-US', { weekday: 'narrow' });
const { format: formatDay } = new Intl.DateTimeFormat('en-US', { day: 'numeric' });

/** The month in view with the controls that change it. */
export function Month({
  id,
  titleId,
  view,
  selection,
  onPick,
  onDateFocus,
  disabledDays,
  isDateBlocked,
  withPreviousLabel,
  withNextLabel,
  monthLabelFormat = formatMonth,
  weekdayLabelFormat = formatWeekday,
  dayLabelFormat = formatDay,
  firstDayOfWeek = 0,
  hasYearDropdown = false,
  yearOptions,
  yearDropdownAriaLabel,
}: MonthProps) {
  // Moving the focus from the 5th to the 6th sets `focusedDay` to the 6th first. The blur of the
  // 5th then calls `leaveDay` with a day that is no longer current, which changes nothing.
  const { month, focusedDay, focusDay, leaveDay, showMonth } = view;
  const [hoveredDay, setHoveredDay] = useState<Date | null>(null);
  // A single date becomes a range that starts and ends on that day, so the day buttons need no
  // case for it.
  const range = rangeOf(selection);
  const previewedRange = previewRange(selection, hoveredDay);

  // An empty label counts as missing too, and the dropdown is then not drawn at all.
  const lacksYearLabel = hasYearDropdown && !yearDropdownAriaLabel;
  // Depends on the boolean alone, so the message isn't repeated on each render.
  useEffect(() => {
    if (!lacksYearLabel) return;
    console.error(
      'tvm-components: When hasYearDropdown is true, yearDropdownAriaLabel must be provided for accessibility.',
    );
  }, [lacksYearLabel]);

  return (
    <>
      <div className={joinClasses('tvm-DatePicker-header', styles.header)}>
        <Text
          id={titleId}
          variant="label"
          size="large"
          isBold
          aria-live="polite"
          className="tvm-DatePicker-title"
        >
          {monthLabelFormat(month)}
        </Text>
        {hasYearDropdown && yearDropdownAriaLabel && (
          <YearDropdown
            id={id && `${id}-year-select`}
            label={yearDropdownAriaLabel}
            year={month.getFullYear()}
            options={yearOptions}
            onChange={(year) => showMonth(withYear(month, year))}
          />
        )}
        <IconButtonGroup size="small" className={styles.monthButtons}>
          {({ getButtonProps }) => (
            <>
              <MonthButton
                {...getButtonProps()}
                tooltipId={id && `${id}-previous`}
                label={withPreviousLabel}
                icon={ChevronLeft}
                data-testid="tvmDatePickerPreviousMonth"
                onClick={() => showMonth(addMonths(month, -1))}
              />
              <MonthButton
                {...getButtonProps()}
                tooltipId={id && `${id}-next`}
                label={withNextLabel}
                icon={ChevronRight}
                data-testid="tvmDatePickerNextMonth"
                onClick={() => showMonth(addMonths(month, 1))}
              />
            </>
          )}
        </IconButtonGroup>
      </div>
      <div className={joinClasses('tvm-DatePicker-weekdays', styles.weekdays)}>
        {weekdays(firstDayOfWeek).map((weekday) => (
          <Text
            key={weekday.getDay()}
            variant="label"
            size="xsmall"
            color="subtle"
            isBold
            className={joinClasses('tvm-DatePicker-weekday', styles.weekday)}
          >
            {weekdayLabelFormat(weekday)}
          </Text>
        ))}
      </div>
      <div
        className={joinClasses('tvm-DatePicker-calendar-grid', styles.grid)}
        onPointerLeave={() => setHoveredDay(null)}
      >
        {monthCells(month, firstDayOfWeek).map((date, index) =>
          date ? (
            <DayButton
              // Never another day in the same element: a press on one could end on the other.
              key={date.getTime()}
              date={date}
              label={dayLabelFormat(date)}
              range={range}
              previewedRange={previewedRange}
              isBlocked={isDayBlocked(date, selection, { disabledDays, isDateBlocked })}
              focusedDay={focusedDay}
              onPick={() => onPick(date)}
              onFocus={() => {
                // Runs for focus by pointer or Tab as well, which keeps `focusedDay` in step with
                // the page and leaves that day as the only one in the tab order.
                focusDay(date);
                onDateFocus?.(date);
              }}
              onBlur={() => leaveDay(date)}
              onPointerEnter={() => setHoveredDay(date)}
            />
          ) : (
            // biome-ignore lint/suspicious/noArrayIndexKey: blanks are all alike
            <div key={index} />
          ),
        )}
      </div>
    </>
  );
}
Month.displayName = 'Month';

interface MonthButtonProps {
  /**
   * Undefined when the calendar has no id; otherwise built from it, as `cal-previous` for `cal`.
   */
  tooltipId: string | undefined;
  label: ReactNode;
  icon: Glyph;
  onClick: () => void;
}

/**
 * The label may be any node, so its plain text names the icon button. Without text there is no
 * tooltip either.
 */
function MonthButton({ tooltipId, label, icon, ...others }: MonthButtonProps) {
  const text = textOfNode(label);
  return (
    <Tooltip id={tooltipId} title={label} isDisabled={!text}>
      <IconButton {...others} variant="transparent" aria-label={text}>
        <UIIcon src={icon} />
      </IconButton>
    </Tooltip>
  );
}

/** While one end of a range is missing: the range that the day under the pointer would make. */
function previewRange(selection: PickerSelection, day: Date | null): DateRange | undefined {
  if (!day || selection.kind === 'single') return undefined;
  const { startDate, endDate, focusedInput } = selection;
  // Holds a date, null or a boolean; only its truthiness counts.
  const hasOnlyOtherEnd =
    focusedInput === 'endDate' ? startDate && !endDate : endDate && !startDate;
  // Empty blocked days leave just the order of the ends to check, so a disabled day is still
  // previewed. With a start on the 10th and the end to pick, the 7th gives no preview.
  if (!hasOnlyOtherEnd || isDayBlocked(day, selection, {})) return undefined;
  // With the same start, the 14th gives the 10th to the 14th, just what a click would report.
  return pickDay(day, selection);
}
