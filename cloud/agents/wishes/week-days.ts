const names = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
export const dayName = `(?:${names.join('|')})`;
export const partOfDay = '(?:morning|noon|lunchtime|afternoon|evening|night)';
/** "Sun" and "sat" are words of their own: they are days only where nothing else is meant. */
const shortDay = `(?:${dayName}s?|(?:Sun|Mon|Tues?|Wed|Thu(?:rs?)?|Fri|Sat)\\b\\.?)`;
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

const exceptPattern = new RegExp(
  `^,? (?:except|excluding|but(?: not)?)(?: for)?(?: on)?(?: the)? (weekends?|${shortDay}${further})(?!\\w)`,
  'i',
);

/**
 * "Except Fridays", said right behind the days.
 *
 * @returns nothing when no day is left out, or none is left.
 */
export function leaveOutDays(
  days: string,
  behind: string,
): (WeekDays & { said: string }) | undefined {
  const [said, without = ''] = exceptPattern.exec(behind) ?? [];
  const [, wanted] = /^\* \* ([\d,]+|\*)$/.exec(days) ?? [];
  if (!said || !wanted) return undefined;
  const out = /^weekend/i.test(without) ? [0, 6] : daysIn(without);
  const left = names.flatMap((_, day) =>
    (wanted === '*' || wanted.includes(`${day}`)) && !out.includes(day) ? day : [],
  );
  return left.length > 0 ? { ...onDays(left), said } : undefined;
}

const clock = 'at (?:\\d{1,2}(?:[:.]\\d{2})?(?: ?[ap]\\.?m\\b\\.?)?|noon|midnight)';
const onDay = `(?:(?:on )?(?:every|each) ${shortDay}|on ${dayName}s)${further}`;

/** "Every Monday at 8 **and every Thursday at 2 pm**": a rule has one hour for all of its days. */
export const furtherStartPattern = new RegExp(
  `(?<=\\b${clock}|${shortDay}),? ?(?:and|et|と) (${onDay} ${clock}|${clock} ${onDay})(?!\\w)`,
  'i',
);
