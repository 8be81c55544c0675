/*
 * Shows one week, with arrows that move by a week and a button for each day. A choice is written
 * to `selectedDayAtom` and nothing else; the week and the month come in as props, so the parent
 * has to derive them anew for the display to follow. Arrows and days share one limit, `earliest`,
 * and compare with it as strings. That works because date keys are padded and run from year to
 * day.
 */
import { useAtomValue, useSetAtom } from 'jotai';
import { useState } from 'react';
import { getUiLocale } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronLeft, ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { addDays, type CalendarWeekDay, type DateKey, dateOfKey, toDateKey } from './dates.ts';
import { selectedDayAtom } from './selected-day.ts';
import * as styles from './week-preview.css.ts';

/** Days. What lies further back is looked up in the calendar itself. */
const reachBack = 30;

export interface WeekPreviewProps {
  /** The month with its year, in the order of the user's language. */
  month: string;
  /**
   * In calendar order: the arrows count from the first entry.
   */
  selectedWeek: readonly CalendarWeekDay[];
}

/** A week to choose a day of. */
export function WeekPreviewWrapper({ month, selectedWeek }: WeekPreviewProps) {
  const select = useSetAtom(selectedDayAtom);
  // Worked out once on mount, so the arrows and the days keep the same limit through later
  // renders. Mounted on 2027-01-31, it is 2027-01-01.
  const [earliest] = useState(() => toDateKey(addDays(new Date(), -reachBack)));
  return (
    <div>
      <MonthAndYearHeader
        month={month}
        selectedWeek={selectedWeek}
        earliest={earliest}
        onDaySelectorClick={select}
      />
      <WeekPreviewer selectedWeek={selectedWeek} earliest={earliest} />
    </div>
  );
}

interface EarliestDay {
  /** Days before this one can't be chosen. */
  earliest: DateKey;
}

interface MonthAndYearHeaderProps extends WeekPreviewProps, EarliestDay {
  onDaySelectorClick: (day: DateKey) => void;
}

export function MonthAndYearHeader({
  month,
  selectedWeek,
  earliest,
  onDaySelectorClick,
}: MonthAndYearHeaderProps) {
  const { t } = useTranslation();
  // Undefined for an empty week. The back arrow is then disabled, and the other one does nothing.
  const first = selectedWeek[0]?.dateKey;
  const go = (days: number) => {
    if (!first) return;
    // Counts from the first day of the week shown, not from the selected one: with a week from
    // 2027-01-11, the next arrow selects 2027-01-18.
    const day = toDateKey(addDays(dateOfKey(first), days));
    // Stepping back may pass the limit in the middle of a week. With 2027-01-06 as the earliest
    // day, going back from 2027-01-11 gives 2027-01-04, and the 6th is selected instead.
    onDaySelectorClick(day < earliest ? earliest : day);
  };
  return (
    <div className={styles.month}>
      <span className={styles.monthName}>{month}</span>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={t('calendar_previous_week')}
        aria-description={describeWeek(first, -7)}
        disabled={!first || first <= earliest}
        onClick={() => go(-7)}
      >
        <UIIcon src={ChevronLeft} />
      </IconButton>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={t('calendar_next_week')}
        aria-description={describeWeek(first, 7)}
        onClick={() => go(7)}
      >
        <UIIcon src={ChevronRight} />
      </IconButton>
    </div>
  );
}

/** Tells screen readers which days the button leads to. */
function describeWeek(first: DateKey | undefined, daysOn: number): string | undefined {
  if (!first) return undefined;
  const start = addDays(dateOfKey(first), daysOn);
  const format = new Intl.DateTimeFormat(getUiLocale(), { month: 'long', day: 'numeric' });
  // Both ends count, so six days on makes a week of seven. The formatter names a shared month once
  // where the language does so.
  return format.formatRange(start, addDays(start, 6));
}

function describeDay(day: DateKey): string {
  const style = { weekday: 'long', month: 'long', day: 'numeric' } as const;
  return dateOfKey(day).toLocaleDateString(getUiLocale(), style);
}

export function WeekPreviewer({
  selectedWeek,
  earliest,
}: Pick<WeekPreviewProps, 'selectedWeek'> & EarliestDay) {
  const selected = useAtomValue(selectedDayAtom);
  // Writing to this atom renews its `lastUpdated` even for the same day, so a click on the day
  // that is already selected is skipped below.
  const select = useSetAtom(selectedDayAtom);
  return (
    <div className={styles.week}>
      {selectedWeek.map(({ dateKey, ...day }) => (
        <DaySelector
          key={dateKey}
          {...day}
          date={describeDay(dateKey)}
          isWeekend={[0, 6].includes(dateOfKey(dateKey).getDay())}
          disabled={dateKey < earliest}
          onClick={() => dateKey !== selected && select(dateKey)}
        />
      ))}
    </div>
  );
}

/**
 * `dateKey` is left out because the parent has already bound it into `onClick`, `date` and
 * `disabled`.
 */
export interface DaySelectorProps extends Omit<CalendarWeekDay, 'dateKey'> {
  /** The day in the user's language, for screen readers. */
  date: string;
  onClick: () => void;
  isWeekend?: boolean;
  disabled?: boolean;
}

/**
 * On screen a day is only a letter and a number, so the label carries the full date. For the
 * selected day the label says that it is selected, and the date moves to the description.
 * `isWeekend` becomes undefined rather than false, since React would write out
 * `data-weekend="false"` and the style's `[data-weekend]` would match that too.
 */
export function DaySelector({
  date,
  weekDayChar,
  dayNumber,
  isSelected,
  onClick,
  isWeekend = false,
  disabled = false,
}: DaySelectorProps) {
  const { t } = useTranslation();
  return (
    <StylelessButton
      className={styles.day}
      aria-label={isSelected ? t('calendar_selected_date', { day: dayNumber }) : date}
      aria-description={isSelected ? date : undefined}
      aria-pressed={isSelected}
      data-weekend={isWeekend || undefined}
      disabled={disabled}
      onClick={onClick}
    >
      {weekDayChar}
      <span className={styles.dayNumber}>{dayNumber}</span>
    </StylelessButton>
  );
}
