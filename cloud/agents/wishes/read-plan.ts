import { capitalize } from '#runtime/text/capitalize.ts';
import type { OtherLanguage } from '../../assistant/languages/language.ts';
import { findTimeZone, type NamedPlace } from './find-time-zone.ts';
import {
  monthDaysPattern,
  movingDayPattern,
  readMonthDays,
  tellDaysOfMonth,
  tellMonthDays,
} from './month-days.ts';
import { clocksInDigits, findClock, findFurtherHours } from './read-clock.ts';
import { verbs } from './read-task.ts';
import { irregularPattern, timesInEnglish } from './times-in-english.ts';
import { withUsualWords } from './usual-words.ts';
import {
  dayName,
  dayRangePattern,
  everyOtherWeekPattern,
  findException,
  furtherStartPattern,
  leaveOutDays,
  partOfDay,
  readDayRange,
  readWeekDays,
  tellWeekDays,
  weekDaysPattern,
} from './week-days.ts';

/** When an agent is to run by itself. */
export interface Plan {
  /** As the scheduler reads it. */
  rule: string;
  /** To go into a sentence: "every Monday at 9:00 AM". */
  told: string;
  /** The wish names no hour: one that was chosen before stays. */
  isHourOpen?: boolean;
  /** The wish names only an hour: the days that were chosen before stay. */
  isForHour?: boolean;
  /** "Run it on Thursdays, too": what is planned already stays. */
  isFurther?: boolean;
}

export interface PlannedWish {
  task: string;
  plan?: Plan;
  /** What of the times can't be done as it is wished, for the user to know. */
  remarks?: readonly string[];
}

/**
 * Takes the time words out of a wish: "List the risks every Monday morning" is a task and a plan. What comes only
 * once, such as "on Monday", belongs to the task.
 *
 * @param language in which the wish is said.
 */
export function readPlan(whole: string, timeZone: string, language?: OtherLanguage): PlannedWish {
  const { said, restore } = timesInEnglish(whole, language);
  const { task, ...planned } = readEnglishPlan(said, timeZone);
  return { task: restore(task), ...planned };
}

function readEnglishPlan(english: string, timeZone: string): PlannedWish {
  const whole = withUsualWords(clocksInDigits(english));
  const [another, further] = furtherStartPattern.exec(whole) ?? [];
  const one = another ? whole.replace(another, '') : whole;
  const { wish, repeated } = findDays(one);
  if (!repeated) return readSingleStart(tidy(english));
  const { said, repetition } = repeated;
  const [part = ''] = new RegExp(partOfDay, 'i').exec(said) ?? [];
  const clock = findClock(wish, part);
  const { task, place, second, limits } = takeOutTimes(wish, said, clock?.said);
  const limited = limits.map((limit) => `No schedule can say “${limit}”, so that is left out.`);
  if (!repetition) {
    const told = irregularPattern.exec(said)?.[1] ?? said;
    return { task, remarks: [tellImpossible(told)] };
  }
  if ('rule' in repetition) {
    return { task, plan: repetition, ...(limited.length > 0 && { remarks: limited }) };
  }
  const { days, told, hour = 9, remark } = repetition;
  const { hour: ownHour, minute } = clock ?? { hour: hourOf(part) ?? hour, minute: 0 };
  const isKnown = place?.timeZone !== undefined;
  const remarks = [
    ...(remark ? [remark] : []),
    ...limited,
    ...(second
      ? [`It starts once a day, so “${second.replace(/^[\s,]*(?:(?:and|&) )?/i, '')}” is left out.`]
      : []),
    ...(further ? [`One schedule has one time. You can add “${further}” under “Schedule”.`] : []),
    ...(place && !isKnown
      ? [`I don’t know what time it is in “${place.name}”, so it goes by your time.`]
      : []),
  ];
  const time = `${told} at ${tellClock(ownHour, minute)}`;
  const isHourOpen = !clock && !part && repetition.hour === undefined;
  const plan = {
    ...(isHourOpen && { isHourOpen }),
    rule: `CRON_TZ=${place?.timeZone ?? timeZone} ${minute} ${ownHour} ${days}`,
    told: isKnown ? `${time} (${place.name})` : time,
  };
  return { task, plan, ...(remarks.length > 0 && { remarks }) };
}

const tellImpossible = (when: string) =>
  `It can’t start by itself “${when.trim()}”. It can on days of the week or of the month, or every few hours.`;

/** Whoever says first when to start relies on it. "Prepare the meeting tomorrow at 9" is another matter. */
function readSingleStart(wish: string): PlannedWish {
  const [once] = singleStart.exec(wish) ?? [];
  if (once) return { task: tidy(wish.slice(once.length)), remarks: [tellImpossible(tidy(once))] };
  const event = eventPattern.exec(wish)?.slice(1).find(Boolean);
  return event ? { task: wish, remarks: [tellImpossible(event)] } : { task: wish };
}

const singleStart = new RegExp(
  `^(?:(?:on |next |this )*(?:tomorrow|today|tonight|${dayName})(?: ${partOfDay})?,? at (?:\\d{1,2}(?:[:.]\\d{2})?(?: ?[ap]\\.?m\\b\\.?| o[’']clock)?|noon|midnight)|in (?:\\d+|an?|two|three|four|five|ten|half an) (?:hours?|minutes?))(?:,|(?= (?:${[...verbs].join('|')})\\b))`,
  'i',
);
const eventPattern =
  /^((?:whenever|as soon as|(?:every|each) time) [^,]{3,120}),|^(when [^,]{3,120}), (?:tell|notify|alert|warn|remind|inform|send|let|ping)\b|^(?:notify|alert|warn|ping) (?:me|us) ((?:when|whenever|if|as soon as|(?:every|each) time) .{3,120}?)[.!]?$|^(?:tell|remind|inform|let) (?:me|us)(?: know)? ((?:whenever|as soon as|(?:every|each) time) .{3,120}?)[.!]?$/i;

/** The wish is left without the days on which nothing is to start. */
function findDays(wish: string) {
  const find = (text: string) => {
    const named = text.replace(describingTimes, otherMark);
    const isMonthly = /\b(?:every|each) month\b/i.test(named);
    const otherwise = isMonthly ? named : named.replace(describingEnd, otherMark);
    const surest = everyOther.test(named) && otherwise.replace(describingDays, otherMark);
    return (surest && findRepetition(surest)) || (findRepetition(named) ?? findRepetition(text));
  };
  const exception = findException(wish);
  if (!exception) return { wish, repeated: find(wish) };
  const others = wish.replace(exception.said, '');
  const repeated = find(others);
  const { repetition } = repeated ?? {};
  const less = repetition && 'days' in repetition && leaveOutDays(repetition.days, exception);
  return repeated && less
    ? { wish: others, repeated: { ...repeated, repetition: { ...repetition, ...less } } }
    : { wish, repeated };
}

function findRepetition(wish: string) {
  for (const { pattern, read } of repetitions) {
    const found = pattern.exec(wish);
    if (!found) continue;
    const [said] = found;
    const repetition = read(found);
    const [later = '', end] = laterPattern.exec(wish.slice(found.index + said.length)) ?? [];
    if (!later || !repetition || 'rule' in repetition) return { said, repetition };
    return { said: said + later, repetition: { ...repetition, ...(end && { hour: 17 }) } };
  }
  return undefined;
}

/** Right behind the days: "every Monday **in the afternoon**". */
const laterPattern = new RegExp(
  `^,? (?:in the ${partOfDay}|at (?:noon|night)|(?:at|by) the (end) of the (?:work(?:ing)? ?)?day)\\b`,
  'i',
);

/** "Every morning … for our weekly newsletter": these say when it runs only where nothing else does. */
const describingTimes =
  /\b(?:hourly|daily|weekly|monthly|(?:fortnightly|bi-?weekly)(?!,? on\b))\b/gi;
/** So do the days in "Every Friday … what happened on Mondays", unless the wish begins with them. */
const describingDays = new RegExp(
  `(?<!^\\W*(?:on )?)\\b(?:on )?${dayName}s(?:(?:,? and |, | to )(?:on )?${dayName}s?)*\\b`,
  'gi',
);
/** "Every Friday, list what is due by the end of the month" */
const describingEnd = /\b\w+ the (?:beginning|start|end) of (?:the|this|next) (?:month|week)\b/gi;
const everyOther = /\b(?:every|each) (?!(?:\w+ )?weeks?\b)/i;
const otherMark = '\u{e002}';

/** Stand where the days and the hour were: a place behind them says whose clocks are meant. */
const dayMark = '\u{e000}';
const clockMark = '\u{e001}';

/** The user's own time needs no name. */
const ownTime = /^[\s,(]*(?:my|our|local) time\b\)?/i;

interface TakenOut {
  task: string;
  place?: NamedPlace | undefined;
  /** Other hours that were named. */
  second?: string | undefined;
  /** "Until June": a schedule goes on until it is turned off. */
  limits: readonly string[];
}

const month =
  '(?:January|February|March|April|May|June|July|August|September|October|November|December)';
const moment = `(?:(?:(?:next|this|the (?:beginning|start|middle|end) of) )?(?:(?:next|this|the) )?(?:week|month|year|summer|winter|spring|autumn|fall|${month})|(?:the )?\\d{1,2}(?:st|nd|rd|th)?(?: of)? ${month}|${month} \\d{1,2}(?:st|nd|rd|th)?|today|tomorrow|now|Christmas|Easter)(?: onwards?| on)?`;
const hourOfDay = '\\d{1,2}(?:[:.]\\d{2})?(?: ?[ap]\\.?m\\b\\.?)?';
const limit = `(?:(?:(?:starting|beginning)(?: from| on| in)?|from|until|till|as of|in|during) ${moment}(?: (?:until|till|to) ${moment})?|this (?:week|month|year)|for (?:the next )?(?:\\w+ )?(?:weeks?|months?|days)|(?:between|from) ${hourOfDay} (?:and|to) ${hourOfDay}(?: on (?:weekdays|work(?:ing )?days))?|(?:during|in|within) (?:office|business|work(?:ing)?) hours|on (?:weekdays|work(?:ing )?days))`;
const edge = `(?=$|[,.;:!?]| *[${dayMark}${clockMark}]| (?:${[...verbs].join('|')})\\b)`;
const limitPattern = new RegExp(
  `(?<=[${dayMark}${clockMark}] *,? *)${limit}${edge}|^(?:starting|beginning|from|until|as of)(?: from| on| in)? ${moment},`,
  'gi',
);

function takeOutTimes(wish: string, days: string, clock: string | undefined): TakenOut {
  const second = clock && findFurtherHours(wish.slice(wish.indexOf(clock) + clock.length));
  const limits: string[] = [];
  const marked = wish
    .replace(days, ` ${dayMark} `)
    .replace(`${clock ?? clockMark}${second ?? ''}`, ` ${clockMark} `)
    // "Every day at noon" has its hour within the days.
    .replace(second ?? clockMark, (found) => (second ? '' : found))
    .replace(limitPattern, (found) => {
      limits.push(found.replace(/,$/, ''));
      return '';
    });
  const toTask = (text: string) => tidy(text.replaceAll(dayMark, ' ').replaceAll(clockMark, ' '));
  for (const mark of [clockMark, dayMark]) {
    const end = marked.indexOf(mark) + 1;
    if (end === 0) continue;
    const [before, behind] = [marked.slice(0, end), marked.slice(end)];
    const place = findTimeZone(behind, before.includes(clockMark));
    const said = ownTime.exec(behind)?.[0] ?? place?.said;
    if (said === undefined) continue;
    const task = toTask(before + behind.slice(said.length));
    return { task, place: ownTime.test(behind) ? undefined : place, second, limits };
  }
  return { task: toTask(marked), second, limits };
}

/** Either a whole rule, or the days of one with the hour that people mean when they name none. */
type Repetition = Plan | { days: string; told: string; hour?: number; remark?: string };

const amounts = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight'];

/** Undefined for what no rule can say. */
type ReadRepetition = (found: RegExpExecArray) => Repetition | undefined;

const repetitions: readonly { pattern: RegExp; read: ReadRepetition }[] = [
  { pattern: irregularPattern, read: () => undefined },
  { pattern: movingDayPattern, read: () => undefined },
  { pattern: everyOtherWeekPattern, read: () => undefined },
  {
    pattern: monthDaysPattern,
    read(found) {
      const days = readMonthDays(found);
      if (days.length === 0) return undefined;
      const isRare = days.some((day) => day > 28);
      return {
        days: `${days.join(',')} * *`,
        told: tellMonthDays(days),
        ...(isRare && { remark: 'Months without that day are left out.' }),
      };
    },
  },
  {
    pattern: /\b(?:every|each) (\d+|two|three|four|five|six|seven|eight) (minute|hour)s\b/i,
    read([, amount = '', unit = '']) {
      const spoken = amounts.indexOf(amount.toLowerCase()) + 1;
      const minutes = (spoken || Number(amount)) * (/hour/i.test(unit) ? 60 : 1);
      // More often than that nothing starts by itself.
      const length = Math.max(30, minutes);
      const told = length % 60 ? `${length} minutes` : `${length / 60} hours`;
      return { rule: `@every ${length}m`, told: length === 60 ? 'every hour' : `every ${told}` };
    },
  },
  {
    pattern: /\b(?:every|each) half(?: an)?[- ]hour\b/i,
    read: () => ({ rule: '@every 30m', told: 'every 30 minutes' }),
  },
  {
    pattern: /\b(?:(?:every|each) hour|hourly)\b/i,
    read: () => ({ rule: '@hourly', told: 'every hour' }),
  },
  {
    pattern: new RegExp(
      `\\b(?:(?:every|each) (?:weekday|workday|(?:work|business|working) ?day)|on (?:weekdays|workdays|(?:business|working) days))(?: ${partOfDay}s?)?\\b`,
      'i',
    ),
    read: () => ({ days: '* * 1,2,3,4,5', told: 'on weekdays' }),
  },
  { pattern: dayRangePattern, read: readDayRange },
  { pattern: weekDaysPattern, read: readWeekDays },
  {
    pattern: /\b(?:every|each) weekend\b/i,
    read: () => ({ days: '* * 6', told: 'every Saturday' }),
  },
  {
    pattern:
      /\b(?:on |at )?the (?:beginning|start) of (?:every|each|the) month\b|\b(?:every|each|once a) month\b|\bmonthly\b/i,
    read: () => ({ days: '1 * *', told: 'on the first of every month' }),
  },
  {
    // No rule knows of weeks.
    pattern:
      /\b(?:(?:every|each) (?:two|2) weeks|every (?:other|second) week|fortnightly|bi-?weekly)\b/i,
    read: () => ({ days: '1,15 * *', told: 'on the 1st and 15th of every month' }),
  },
  {
    pattern: /\b(?:at |by )?the end of (?:every|each|the) (?:work(?:ing)? ?)?week\b/i,
    read: () => ({ days: '* * 5', told: 'every Friday', hour: 16 }),
  },
  {
    pattern: /\b(?:every|each|once a) week\b|\bweekly\b/i,
    read: () => ({ days: '* * 1', told: 'every Monday' }),
  },
  {
    pattern: /\b(?:at |by )?the end of (?:every|each|the) (?:work(?:ing)? ?)?day\b/i,
    read: () => ({ days: '* * *', told: 'every day', hour: 17 }),
  },
  {
    pattern: new RegExp(
      `\\b(?:(?:every|each) (?:single )?(?:day|${partOfDay})|in the ${partOfDay}s|once a day|daily)\\b`,
      'i',
    ),
    read: () => ({ days: '* * *', told: 'every day' }),
  },
  {
    // "The targets of every quarter" are no time.
    pattern: new RegExp(
      `(?<!\\b(?:of|for|in|from) )\\b(?:(?:(?:every|each) |once (?:a|every) )(?:minute|quarter|year|(?:other|second|third|fourth|2nd|3rd|4th) (?:day|month|year|${dayName})|(?:first|last|1st) (?:(?:work(?:ing)?|business) ?day|${dayName})|(?:1st|2nd|3rd|first|second|third) and (?:2nd|3rd|4th|second|third|fourth|last) ${dayName}|(?:\\d+|${amounts.join('|')}) (?:day|week|month|year)s)|(?:twice|(?:\\d+|${amounts.join('|')}) times) (?:a|every|each) (?:day|week|month|year)|(?:quarterly|yearly|annually)(?=$|[,.;!?]| (?:on|at|in)\\b))\\b`,
      'i',
    ),
    read: () => undefined,
  },
];

/** "At 10 instead": an hour, and nothing of the days. */
export function readHour(
  wish: string,
  timeZone: string,
  language?: OtherLanguage,
): Plan | undefined {
  if (notOnlyHour.test(wish)) return undefined;
  const everyDay = { en: 'Every day ', fr: 'Chaque jour ', ja: '毎日' }[language ?? 'en'];
  const { plan } = readPlan(everyDay + wish, timeZone, language);
  return plan?.told.startsWith('every day at ') && !plan.isHourOpen
    ? { ...plan, isForHour: true }
    : undefined;
}

const notOnlyHour =
  /\b(?:\w+day|to(?:day|morrow|night)|next|until|till|not?|never|don[’']t|stop|pause|skip|hours?|minutes?|than|when|what|why|demain|aujourd[’']hui|pas|plus t[ôa]r?d?|quand|lundi|mardi|mercredi|jeudi|vendredi|samedi|dimanche)(?!\p{L})|[曜何前後早遅]|明日|今日|時間/iu;

/** Another hour on the days of an earlier rule. Undefined when that has no days, or can't be told. */
export function keepDays(plan: Plan, earlier: string): Plan | undefined {
  const [, days = ''] = /^(?:CRON_TZ=\S+ )?\d+ \d+ (.+)$/.exec(earlier) ?? [];
  const told = tellWeekDays(days) ?? tellDaysOfMonth(days);
  return told
    ? {
        ...plan,
        rule: plan.rule.replace(/\* \* \*$/, days),
        told: plan.told.replace('every day', told),
      }
    : undefined;
}

/** The same days at the hour of another rule, by the clocks of that, unless the wish names others. */
export function keepHour(plan: Plan, earlier: string): Plan {
  const [, zone = '', minute, hour] = /^(CRON_TZ=\S+) (\d+) (\d+) /.exec(earlier) ?? [];
  if (!plan.isHourOpen || !zone) return plan;
  const [own = ''] = plan.rule.split(' ');
  const hasPlace = plan.told.endsWith(')');
  const place = hasPlace || zone === own ? '' : ` (${cityOf(zone)})`;
  const clock = tellClock(Number(hour), Number(minute));
  return {
    rule: plan.rule.replace(/^\S+ \d+ \d+/, `${hasPlace ? own : zone} ${minute} ${hour}`),
    told: plan.told.replace(/\d+:\d\d\s[AP]M/, clock) + place,
  };
}

/** "CRON_TZ=America/New_York" */
const cityOf = (zone: string) => zone.replace(/^.*[=/]/, '').replaceAll('_', ' ');

function hourOf(part: string): number | undefined {
  const hours = { morning: 9, noon: 12, lunchtime: 12, afternoon: 14, evening: 18, night: 21 };
  return Object.entries(hours).find(([name]) => name === part.toLowerCase())?.[1];
}

function tellClock(hour: number, minute: number): string {
  const time = Date.UTC(2001, 0, 1, hour, minute);
  return new Intl.DateTimeFormat('en', { timeStyle: 'short', timeZone: 'UTC' }).format(time);
}

/** Sentences again, after words were taken out of them. Lines stay: rules of an agent stand in their own. */
function tidy(text: string): string {
  const whole = text
    .replace(/[^\S\n]+/g, ' ')
    .replace(/ ?\n ?/g, '\n')
    .replace(/ ([,.;:!?])/g, '$1')
    .replace(/^[\s,;:]+|[\s,;:]+$/g, '')
    .replace(/,+([.!?])/g, '$1')
    .replace(/([.!?])[,;:]+/g, '$1')
    .replace(/\b(?:an?) (?=[.!?]|$)/i, '')
    // Japanese has no blanks that could stay behind.
    .replace(/(?<=[ぁ-龯ー]),? (?=[ぁ-龯])/g, '');
  return capitalize(whole);
}
