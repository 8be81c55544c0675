/*
 * Edits a frequency that its owner holds: each choice goes out through `onChange` and comes back
 * as `value`. The rules for moving from one frequency to another stand in `frequency-options.ts`;
 * here they are tied to a switch, two selects and a row of days. The only state kept is the chosen
 * option, which follows the value whenever the value comes to mean another one. A frequency that
 * can't be chosen is still shown, as a disabled entry.
 */
import { useId, useState } from 'react';
import { getFirstDayOfWeek } from '#i18n/first-day-of-week.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Select } from '#ui/design/select/select.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { dayLabel, hourLabel, timeLabel } from '../model/describe-frequency.ts';
import { defaultFrequency, type ScheduleFrequency } from '../model/schedule.ts';
import { isElsewhere } from '../model/time-zones.ts';
import {
  chooseHour,
  type FrequencyOption,
  frequencyOptions,
  optionOf,
  takeOption,
  timeOf,
  toggleDay,
} from './frequency-options.ts';
import * as styles from './schedule-frequency-editor.css.ts';

export interface ScheduleFrequencyEditorProps {
  value: ScheduleFrequency;
  onChange: (value: ScheduleFrequency) => void;
  disabled?: boolean;
  /** Leaves out the switch, for places where a schedule always runs. */
  hideToggle?: boolean;
}

/**
 * 0 to 23, as `hourOfDay` counts them.
 */
const hours = Array.from({ length: 24 }, (_, hour) => hour);

/** How often, at what time and on which days something runs. */
export function ScheduleFrequencyEditor({
  value,
  onChange,
  disabled = false,
  hideToggle = false,
}: ScheduleFrequencyEditorProps) {
  const { t } = useTranslation();
  const id = useId();
  // The number of days decides between the two weekly options: [1, 2] means specific days, but
  // once 2 is taken out, [1] means weekly, and the next day clicked replaces 1 and isn't added to
  // it.
  const derived = optionOf(value);
  const [option, setOption] = useState(derived);
  const [lastDerived, setLastDerived] = useState(derived);
  // Setting state while rendering makes React render again at once, before the old option can be
  // seen. Remembering `lastDerived` ends this after one round, and comparing with it, not with
  // `option`, lets the user's choice stand until the value itself moves on.
  if (derived !== lastDerived) {
    setLastDerived(derived);
    setOption(derived);
  }
  // Switching off sends `none`, which keeps nothing of the frequency before, so switching on again
  // begins with the default one.
  const isOn = value.kind !== 'none';
  /** A rule that only the cloud understands. */
  const isCustom = hideToggle && !isOn;
  const hasHour = option === 'daily' || option === 'weekly' || option === 'specific_days';
  // For a frequency without an hour this is the usual 9, which isn't shown then.
  const time = timeOf(value);
  // When true, the hour select gets an extra entry with the full time label and stands on it,
  // because a bare hour from the list would be read as one of the user's own clocks.
  const hasOtherClocks = isElsewhere(time.timeZone);
  // Also begins the row of days: with 1, `(firstDay + place) % 7` gives 1, 2, 3, 4, 5, 6, 0.
  const firstDay = getFirstDayOfWeek();

  // The select hands over any string; looking it up narrows the type and ignores the entries that
  // are only there to be shown, `custom` and `custom_interval`.
  const choose = (name: string) => {
    const chosen = frequencyOptions.find((candidate) => candidate === name);
    if (!chosen) return;
    setOption(chosen);
    // Takes the old value along so that the time survives: daily at 14 becomes weekly on the first
    // day at 14. By way of hourly it is lost, and daily begins at 9 again.
    onChange(takeOption(chosen, value, firstDay));
  };

  return (
    <div className={styles.editor}>
      {!hideToggle && (
        // biome-ignore lint/a11y/noLabelWithoutControl: the switch stands inside
        <label className={styles.toggleRow}>
          {t('apps_v3_schedule_enable')}
          <Toggle
            checked={isOn}
            disabled={disabled}
            onChange={({ target }) =>
              onChange(target.checked ? defaultFrequency : { kind: 'none' })
            }
          />
        </label>
      )}
      {(isOn || isCustom) && (
        <div className={styles.choices} data-has-hour={hasHour || undefined}>
          <Select
            id={`${id}-frequency`}
            aria-label={t('apps_v3_schedule_frequency_label')}
            value={isCustom ? 'custom' : option}
            disabled={disabled}
            onChange={choose}
          >
            {isCustom && (
              <Select.Option value="custom" disabled>
                {t('cowork_schedule_list_custom')}
              </Select.Option>
            )}
            {option === 'custom_interval' && value.kind === 'every_n_minutes' && (
              <Select.Option value="custom_interval" disabled>
                {t('apps_v3_schedule_custom_interval', { minutes: value.minutes })}
              </Select.Option>
            )}
            {frequencyOptions.map((name) => (
              <Select.Option key={name} value={name}>
                {t(optionLabels[name])}
              </Select.Option>
            ))}
          </Select>
          {hasHour && (
            <Select
              id={`${id}-hour`}
              aria-label={t('apps_v3_schedule_hour_label')}
              value={hasOtherClocks ? 'elsewhere' : String(time.hourOfDay)}
              disabled={disabled}
              onChange={(hour) => {
                // The extra entry is no number and mustn't reach `Number`. A real hour drops the
                // time zone that was kept: weekly on [1] at 9 in another zone becomes [1] at 14
                // without one.
                if (hour !== 'elsewhere') onChange(chooseHour(value, Number(hour)));
              }}
            >
              {hasOtherClocks && <Select.Option value="elsewhere">{timeLabel(time)}</Select.Option>}
              {hours.map((hour) => (
                <Select.Option key={hour} value={String(hour)}>
                  {hourLabel(hour)}
                </Select.Option>
              ))}
            </Select>
          )}
        </div>
      )}
      {value.kind === 'weekly' && (option === 'weekly' || option === 'specific_days') && (
        <div className={styles.days}>
          {Array.from({ length: 7 }, (_, place) => (firstDay + place) % 7).map((day) => (
            <StylelessButton
              key={day}
              className={styles.day}
              aria-pressed={value.daysOfWeek.includes(day)}
              aria-label={dayLabel(day, 'long')}
              disabled={disabled}
              onClick={() =>
                onChange({ ...value, daysOfWeek: toggleDay(value.daysOfWeek, day, option) })
              }
            >
              {dayLabel(day, 'short')}
            </StylelessButton>
          ))}
        </div>
      )}
    </div>
  );
}

/**
 * `satisfies` makes the compiler ask for a text when an option is added to `frequencyOptions`, and
 * `as const` keeps the exact keys for `t`.
 */
const optionLabels = {
  every_30_min: 'apps_v3_schedule_every_30_min',
  hourly: 'apps_v3_schedule_hourly',
  daily: 'apps_v3_schedule_daily',
  weekly: 'apps_v3_schedule_weekly_once',
  specific_days: 'apps_v3_schedule_weekly',
} as const satisfies Record<FrequencyOption, string>;
