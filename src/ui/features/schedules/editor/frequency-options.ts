import type { ScheduleFrequency, TimeOfDay } from '../model/schedule.ts';

export const frequencyOptions = [
  'every_30_min',
  'hourly',
  'daily',
  'weekly',
  'specific_days',
] as const;

/** What the user may choose. */
export type FrequencyOption = (typeof frequencyOptions)[number];

const workingDays = [1, 2, 3, 4, 5];
const usualTime: TimeOfDay = { hourOfDay: 9 };

/** Undefined for what never runs. Other intervals than the usual one can be kept, but not chosen. */
export function optionOf(
  frequency: ScheduleFrequency,
): FrequencyOption | 'custom_interval' | undefined {
  switch (frequency.kind) {
    case 'none':
      return undefined;
    case 'every_n_minutes':
      return frequency.minutes === 30 ? 'every_30_min' : 'custom_interval';
    case 'weekly':
      return frequency.daysOfWeek.length === 1 ? 'weekly' : 'specific_days';
    default:
      return frequency.kind;
  }
}

/** @param firstDay of the user's week, for who has chosen no day yet. */
export function takeOption(
  option: FrequencyOption,
  before: ScheduleFrequency,
  firstDay: number,
): ScheduleFrequency {
  const time = timeOf(before);
  switch (option) {
    case 'every_30_min':
      return { kind: 'every_n_minutes', minutes: 30 };
    case 'hourly':
      return { kind: 'hourly' };
    case 'daily':
      return { kind: 'daily', ...time };
    case 'weekly': {
      const isOnce = before.kind === 'weekly' && before.daysOfWeek.length === 1;
      return { kind: 'weekly', daysOfWeek: isOnce ? before.daysOfWeek : [firstDay], ...time };
    }
    case 'specific_days':
      return { kind: 'weekly', daysOfWeek: workingDays, ...time };
  }
}

/** An hour that the user chooses is one of their own clocks. */
export function chooseHour(before: ScheduleFrequency, hourOfDay: number): ScheduleFrequency {
  return before.kind === 'weekly'
    ? { kind: 'weekly', daysOfWeek: before.daysOfWeek, hourOfDay }
    : { kind: 'daily', hourOfDay };
}

export function timeOf(frequency: ScheduleFrequency): TimeOfDay {
  if (frequency.kind !== 'daily' && frequency.kind !== 'weekly') return usualTime;
  const { hourOfDay, timeZone } = frequency;
  return { hourOfDay, ...(timeZone && { timeZone }) };
}

/** Once a week, a day takes the place of the one before; otherwise the last one can't go. */
export function toggleDay(
  days: readonly number[],
  day: number,
  option: 'weekly' | 'specific_days',
): readonly number[] {
  if (option === 'weekly') return [day];
  if (!days.includes(day)) return [...days, day];
  const left = days.filter((other) => other !== day);
  return left.length > 0 ? left : days;
}
