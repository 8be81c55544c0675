import { nextDay, TimeZone } from '../../calendar/time-zone.ts';
import { CloudError } from '../../cloud-error.ts';

const minute = 60_000;
/** Days to look ahead. Whatever comes at all comes within them, even 29 February. */
const longestSearchDays = 366 * 8;

const keywords = new Map([
  ['@hourly', '0 * * * *'],
  ['@daily', '0 0 * * *'],
  ['@weekly', '0 0 * * 0'],
]);

/**
 * When a rule comes next, in milliseconds since the epoch: "CRON_TZ=Europe/Stockholm 0 9 * * 1", or a
 * keyword such as "@every 30m". Undefined for a rule that never does.
 */
export function nextTime(expression: string, after: number): number | undefined {
  const [, zone, rule = ''] = /^(?:(?:CRON_)?TZ=(\S+)\s+)?(.*)$/s.exec(expression.trim()) ?? [];
  const [, count, unit] = /^@every (\d+)(m|h)$/.exec(rule) ?? [];
  if (count) return after + Math.max(1, Number(count)) * (unit === 'h' ? 60 : 1) * minute;
  const fields = (keywords.get(rule) ?? rule).split(/\s+/);
  // An empty rule and an unknown keyword end here too, as they make a single field.
  if (fields.length !== 5) throw badRule(expression);
  const [minutes = '', hours = '', monthDays = '', months = '', weekDays = ''] = fields;
  // Sunday may be written as 0 or 7. The remainder makes both 0, which is how `getUTCDay` counts
  // it.
  const times = {
    minutes: read(minutes, 0, 59, expression),
    hours: read(hours, 0, 23, expression),
    monthDays: read(monthDays, 1, 31, expression),
    months: read(months, 1, 12, expression),
    weekDays: read(weekDays, 0, 7, expression).map((day) => day % 7),
  };
  const timeZone = new TimeZone(zone);
  let day = timeZone.dayOf(after);
  for (let searched = 0; searched < longestSearchDays; searched += 1) {
    const date = new Date(day);
    const isWanted =
      times.monthDays.includes(date.getUTCDate()) &&
      times.months.includes(date.getUTCMonth() + 1) &&
      times.weekDays.includes(date.getUTCDay());
    if (isWanted) {
      for (const hour of times.hours) {
        for (const part of times.minutes) {
          const time = timeZone.at(day, hour * 60 + part);
          // Strictly later: a schedule that is saved again at the very moment it is due must not
          // get the same time once more.
          if (time > after) return time;
        }
      }
    }
    day = nextDay(day);
  }
  return undefined;
}

/** "*", numbers, ranges and steps, with commas between them, in any order. */
function read(field: string, from: number, to: number, expression: string): number[] {
  const all = Array.from({ length: to - from + 1 }, (_, index) => from + index);
  const found = field.split(',').flatMap((part) => {
    const [, first, last, step = '1'] = /^(?:\*|(\d+)(?:-(\d+))?)(?:\/(\d+))?$/.exec(part) ?? [];
    if (!/^[\d*]/.test(part) || Number(step) < 1) throw badRule(expression);
    const start = first === undefined ? from : Number(first);
    // A lone number with a step runs on to the end of the range: "5/15" in the minutes gives 5,
    // 20, 35 and 50, while "5" gives just 5.
    const end =
      last === undefined ? (first === undefined || part.includes('/') ? to : start) : Number(last);
    const values = all.filter(
      (value) => value >= start && value <= end && (value - start) % Number(step) === 0,
    );
    if (values.length === 0) throw badRule(expression);
    return values;
  });
  // The search takes the first time that fits, so "17,9" must try 9 before 17.
  return found.sort((one, other) => one - other);
}

function badRule(expression: string): CloudError {
  return new CloudError('bad_schedule', 400, { cron_expression: expression });
}
