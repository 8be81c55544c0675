const names = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
export const dayName = `(?:${names.join('|')})`;
export const partOfDay = '(?:morning|noon|lunchtime|afternoon|evening|night)';
/** "Sun" and "sat" are words of their own: they are days only where nothing else is meant. */
export const shortDay = `(?:${dayName}s?|(?:Sun|Mon|Tues?|Wed|Thu(?:rs?)?|Fri|Sat)\\b\\.?)`;
const further = `(?:(?:,? (?:and|&)|,) (?:every |each |on )?${shortDay})*`;
const to = ' ?(?:to|through|thru|until|till|[-–—]) ?';
const week = '(?:(?:every|each|once a) week|weekly)';
const twoWeeks =
  '(?:(?:every|each) (?:(?:two|2) weeks|(?:other|second) week)|fortnightly|bi-?weekly)';

/** Days of a week, and the same with a name for them to go into a sentence. */
export interface WeekDays {
  days: string;
  told: string;
}

function onDays(days: readonly number[]): WeekDays {
  const isWorkweek = days.join() === '1,2,3,4,5';
  const named = new Intl.ListFormat('en').format(days.map((day) => names[day] ?? ''));
  return {
    days: days.length === 7 ? '* * *' : `* * ${days.join(',')}`,
    told: days.length === 7 ? 'every day' : isWorkweek ? 'on weekdays' : `every ${named}`,
  };
}

/** @param days of a rule, such as "* * 1,5". Undefined for those of a month. */
export function tellWeekDays(days: string): string | undefined {
  const [, named] = /^\* \* ([0-6](?:,[0-6])*|\*)$/.exec(days) ?? [];
  if (!named) return undefined;
  return named === '*' ? 'every day' : onDays(named.split(',').map(Number)).told;
}

function daysIn(text: string): number[] {
  return names.flatMap((name, day) =>
    new RegExp(`\\b${name.slice(0, 3)}`, 'i').test(text) ? day : [],
  );
}

/** "Every Monday and Thursday", "weekly on Thursday", "on Mondays". "On Monday" comes once. */
export const weekDaysPattern = new RegExp(
  `\\b(?:(?:${week},? (?:on )?|(?:on )?(?:every|each) )${shortDay}${further}|on ${shortDay}${further},? ${week}|(?:(?:on )?${dayName}s|(?:on )?${dayName}(?= ${partOfDay}s\\b))${further})(?: ${partOfDay}s?)?(?!\\w)`,
  'i',
);

export const readWeekDays = ([text]: RegExpExecArray): WeekDays => onDays(daysIn(text));

/** "Every Monday to Thursday". What happened "from Monday to Thursday" is no time to start at. */
export const dayRangePattern = new RegExp(
  `\\b(?:(?:every|each) (${shortDay})${to}(${shortDay})|(?:on )?(${dayName})s${to}(${dayName})s?|(?:from )?(${dayName})${to}(${dayName})(?=,? at \\d))(?: ${partOfDay}s?)?(?!\\w)`,
  'i',
);

export function readDayRange([, ...found]: RegExpExecArray): WeekDays {
  const [first = 0, last = 0] = found.filter(Boolean).flatMap(daysIn);
  const isIn = (day: number) =>
    first <= last ? day >= first && day <= last : day >= first || day <= last;
  return onDays(names.flatMap((_, day) => (isIn(day) ? day : [])));
}

/** "Every two weeks on Monday". No rule knows of weeks. */
export const everyOtherWeekPattern = new RegExp(
  `\\b(?:${twoWeeks},? (?:on )?${shortDay}${further}|(?:(?:on|every|each) )?${shortDay}${further},? (?:of )?${twoWeeks})(?!\\w)`,
  'i',
);

/** "Except Fridays", wherever it is said. "But Friday" belongs to the days right before it. */
const exceptPattern = new RegExp(
  `(?:,? (?:except|excluding|but not)|(?<=\\b(?:every|each) (?:single )?(?:\\w*day|${partOfDay}))s? but)(?: for)?(?: on)?(?: the| every)? (weekends?|${shortDay}${further})(?!\\w|[’']s)`,
  'i',
);

export interface Exception {
  /** The words of the wish that say it. */
  said: string;
  days: readonly number[];
}

/** Must be found before the days: "every day at 8 except Sundays" names Sundays, too. */
export function findException(wish: string): Exception | undefined {
  const [said, named = ''] = exceptPattern.exec(wish) ?? [];
  if (!said) return undefined;
  return { said, days: /^weekend/i.test(named) ? [0, 6] : daysIn(named) };
}

/** @returns nothing when it changes nothing, or no day would be left. */
export function leaveOutDays(days: string, exception: Exception): WeekDays | undefined {
  const [, wanted] = /^\* \* ([\d,]+|\*)$/.exec(days) ?? [];
  if (!wanted) return undefined;
  const all = names.flatMap((_, day) => (wanted === '*' || wanted.includes(`${day}`) ? day : []));
  const left = all.filter((day) => !exception.days.includes(day));
  return left.length > 0 && left.length < all.length ? onDays(left) : undefined;
}

const clock = 'at (?:\\d{1,2}(?:[:.]\\d{2})?(?: ?[ap]\\.?m\\b\\.?)?|noon|midnight)';
const onDay = `(?:(?:on )?(?:every|each) (?:${shortDay}|${partOfDay})|on ${dayName}s)${further}`;

/** "Every Monday at 8 **and every Thursday at 2 pm**": a rule has one hour for all of its days. */
export const furtherStartPattern = new RegExp(
  `(?<=\\b${clock}|${shortDay}),? ?(?:and|et|と) (${onDay} ${clock}|${clock} ${onDay})(?!\\w)`,
  'i',
);
