const spoken =
  'first second third fourth fifth sixth seventh eighth ninth tenth eleventh twelfth thirteenth fourteenth fifteenth'.split(
    ' ',
  );
const ordinal = `(?:\\d{1,2}(?:st|nd|rd|th)|${spoken.join('|')})`;
const several = `${ordinal}(?:(?:, and|,| and) (?:the )?${ordinal})*`;
const ofMonth = '(?:of |in )?(?:every|each|the|a) month\\b';
const weekday = '(?:Sun|Mon|Tues|Wednes|Thurs|Fri|Satur)day';

/** "On the 1st and 15th of every month", "every month on the 3rd". "Since the first of the month" is no plan. */
export const monthDaysPattern = new RegExp(
  `(?<!\\b(?:since|until|till|before|after|from) )\\b(?:(?:on |at )?the |on |every |each )(${several})(?: day)? ${ofMonth}|\\b(?:(?:every|each|once a) month|monthly),? on (?:the )?(${several})\\b(?! (?:\\w+ )?(?:day|week|${weekday}))`,
  'i',
);

/** Days of a month that have another date each time. No rule can name them. */
export const movingDayPattern = new RegExp(
  `\\b(?:(?:on|at|by) )?(?:the |every |each )(?:(?:${ordinal}|last) (?:(?:work(?:ing)?|business) ?day|week(?:day|end)?|${weekday})|(?:second[- ]to[- ])?last day|end) ${ofMonth}|\\b(?:(?:every|each) month|monthly),? (?:on|at) the (?:(?:${ordinal}|last) (?:(?:work(?:ing)?|business) ?day|week(?:day|end)?|${weekday})|last day|end)\\b(?: of the month\\b)?`,
  'i',
);

/** In their order. Empty when no month has one of them. */
export function readMonthDays([, early, late]: RegExpExecArray): number[] {
  const named = (early ?? late ?? '').match(new RegExp(ordinal, 'gi')) ?? [];
  const days = named.map(
    (name) => spoken.indexOf(name.toLowerCase()) + 1 || Number.parseInt(name, 10),
  );
  if (days.some((day) => day < 1 || day > 31)) return [];
  return [...new Set(days)].sort((one, other) => one - other);
}

export function tellMonthDays(days: readonly number[]): string {
  if (days.length === 1 && days[0] === 1) return 'on the first of every month';
  const names = days.map((day) => {
    const ending = Math.trunc(day / 10) === 1 ? undefined : ['st', 'nd', 'rd'][(day % 10) - 1];
    return `${day}${ending ?? 'th'}`;
  });
  return `on the ${new Intl.ListFormat('en').format(names)} of every month`;
}

/** @param days of a rule, such as "1,15 * *". Undefined for those of a week. */
export function tellDaysOfMonth(days: string): string | undefined {
  const [, named] = /^(\d+(?:,\d+)*) \* \*$/.exec(days) ?? [];
  return named && tellMonthDays(named.split(',').map(Number));
}
