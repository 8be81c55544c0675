/*
 * Translates between the cron texts of the cloud and the few kinds of frequency that pages can
 * show. Reading splits off a leading zone, hands the rest to the keyword or the five-field parser,
 * and then either attaches the zone or moves a UTC time to local clocks. Writing gives timed rules
 * a zone, so a rule without one changes its text when it is read and written again. What neither
 * parser accepts becomes "none", which is written as an empty text.
 */
import type { CronSchedule } from '#api/records/agent.ts';
import type { ScheduleFrequency, TimeOfDay } from './schedule.ts';
import { ownTimeZone } from './time-zones.ts';

const none: ScheduleFrequency = { kind: 'none' };
const shortestMinutes = 30;

/** Reads what the cloud keeps. A rule that pages can't show is "none". */
export function parseScheduleFrequency(schedule: CronSchedule | undefined): ScheduleFrequency {
  // The zone is optional and the rest may be empty, so a missing schedule ends as an empty text,
  // which parseFields turns into "none".
  const [, zone, text = ''] =
    /^(?:(?:CRON_)?TZ=(\S+)\s+)?(.*)$/s.exec(schedule?.cron_expression?.trim() ?? '') ?? [];
  const written = text.startsWith('@') ? parseKeyword(text) : parseFields(text);
  return zone ? inZone(written, zone) : toLocalTime(written);
}

/** It runs by the clocks of the place where it was made. */
function inZone(frequency: ScheduleFrequency, timeZone: string): ScheduleFrequency {
  const isTimed = frequency.kind === 'daily' || frequency.kind === 'weekly';
  return isTimed ? { ...frequency, timeZone } : frequency;
}

/** The way back. Hours and days count by the clocks of a place, also after summer has begun there. */
export function toCronSchedule(frequency: ScheduleFrequency): CronSchedule {
  // The machine's zone is asked for at the time of writing, and only when the frequency brings
  // none.
  const at = ({ hourOfDay, timeZone = ownTimeZone() }: TimeOfDay, days: string) => ({
    cron_expression: `CRON_TZ=${timeZone} 0 ${hourOfDay} * * ${days}`,
  });
  switch (frequency.kind) {
    case 'none':
      return { cron_expression: '' };
    case 'hourly':
      return { cron_expression: '@hourly' };
    case 'every_n_minutes':
      return { cron_expression: `@every ${frequency.minutes}m` };
    case 'daily':
      return at(frequency, '*');
    case 'weekly':
      return at(frequency, frequency.daysOfWeek.join(','));
  }
}

/**
 * Compares what would be written. A daily rule without a zone therefore equals one that names the
 * machine's own, while the days 1,3 and 3,1 count as different.
 */
export function isSameFrequency(one: ScheduleFrequency, other: ScheduleFrequency): boolean {
  return toCronSchedule(one).cron_expression === toCronSchedule(other).cron_expression;
}

function parseKeyword(text: string): ScheduleFrequency {
  switch (text) {
    case '@hourly':
    case '@every 1h':
      return { kind: 'hourly' };
    case '@daily':
      return { kind: 'daily', hourOfDay: 0 };
    case '@weekly':
      return { kind: 'weekly', daysOfWeek: [0], hourOfDay: 0 };
  }
  const [, count, unit] = /^@every (\d+)(m|h)$/.exec(text) ?? [];
  const minutes = Number(count) * (unit === 'h' ? 60 : 1);
  return minutes >= shortestMinutes ? { kind: 'every_n_minutes', minutes } : none;
}

function parseFields(text: string): ScheduleFrequency {
  const fields = text.split(/\s+/);
  const [minute, hour = '', dayOfMonth, month, dayOfWeek = ''] = fields;
  if (fields.length !== 5 || minute !== '0' || dayOfMonth !== '*' || month !== '*') return none;
  if (hour === '*' && dayOfWeek === '*') return { kind: 'hourly' };
  const hourOfDay = Number(hour);
  if (!/^\d+$/.test(hour) || hourOfDay > 23) return none;
  if (dayOfWeek === '*') return { kind: 'daily', hourOfDay };
  const days = dayOfWeek.split(',');
  // "1," splits into "1" and an empty text, which fails here; so do ranges such as "1-5", and 7
  // for Sunday.
  if (!days.every((day) => /^[0-6]$/.test(day))) return none;
  return { kind: 'weekly', daysOfWeek: days.map(Number), hourOfDay };
}

/** Of a rule that counts in UTC. Where clocks are off by half an hour, none of its hours is a whole one. */
function toLocalTime(frequency: ScheduleFrequency): ScheduleFrequency {
  if (frequency.kind !== 'daily' && frequency.kind !== 'weekly') return frequency;
  // getTimezoneOffset is positive west of UTC, hence the minus. It is today's offset, so the same
  // rule shows another hour once the clocks change.
  const hour = frequency.hourOfDay - new Date().getTimezoneOffset() / 60;
  if (!Number.isInteger(hour)) return none;
  const hourOfDay = (hour + 24) % 24;
  if (frequency.kind === 'daily') return { kind: 'daily', hourOfDay };
  // -1, 0 or 1. For 23:00 UTC at an offset of -120, hour is 25: one day later, at 1:00. Adding 7
  // before the remainder keeps Sunday (0) from becoming -1 when the day moves back.
  const daysLater = Math.floor(hour / 24);
  const daysOfWeek = frequency.daysOfWeek.map((day) => (day + daysLater + 7) % 7);
  return { kind: 'weekly', daysOfWeek, hourOfDay };
}
