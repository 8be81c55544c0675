/** When an agent is to run by itself. */
export interface Plan {
  /** As the scheduler reads it. */
  rule: string;
  /** To go into a sentence: "every Monday at 9:00 AM". */
  told: string;
}

/**
 * Takes the time words out of a wish: "List the risks every Monday morning" is a task and a plan. What comes only
 * once, such as "on Monday", belongs to the task.
 */
export function readPlan(wish: string, timeZone: string): { task: string; plan?: Plan } {
  const clock = clockPattern.exec(wish);
  for (const { pattern, read } of repetitions) {
    const found = pattern.exec(wish);
    if (!found) continue;
    const task = tidy(wish.replace(found[0], ' ').replace(clock?.[0] ?? '', ' '));
    const repetition = read(found);
    if ('rule' in repetition) return { task, plan: repetition };
    const { days, told, hour = 9 } = repetition;
    const [ownHour, minute] = readClock(clock) ?? [hourOf(found[0]) ?? hour, 0];
    const rule = `CRON_TZ=${timeZone} ${minute} ${ownHour} ${days}`;
    return { task, plan: { rule, told: `${told} at ${tellClock(ownHour, minute)}` } };
  }
  return { task: tidy(wish) };
}

/** Either a whole rule, or the days of one with the hour that people mean when they name none. */
type Repetition = Plan | { days: string; told: string; hour?: number };

const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
const dayName = `(?:${weekdays.join('|')})`;
const partOfDay = '(?:morning|noon|lunchtime|afternoon|evening|night)';
const amounts = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight'];

const repetitions: readonly { pattern: RegExp; read: (found: RegExpExecArray) => Repetition }[] = [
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
  {
    pattern: new RegExp(
      `\\b(?:(?:(?:on )?every|(?:on )?each) ${dayName}s?|(?:on )?${dayName}s|on ${dayName}(?= ${partOfDay}s\\b))(?:(?:,? and|,) (?:every |each |on )?${dayName}s?)*(?: ${partOfDay}s?)?\\b`,
      'i',
    ),
    read([text]) {
      const named = weekdays.filter((name) => new RegExp(name, 'i').test(text));
      const numbers = named.map((name) => weekdays.indexOf(name));
      const told = new Intl.ListFormat('en').format(named);
      return { days: `* * ${numbers.join(',')}`, told: `every ${told}` };
    },
  },
  {
    pattern:
      /\b(?:on |at )?the (?:first|1st|beginning|start) (?:day )?of (?:every|each|the) month\b|\b(?:every|each|once a) month\b|\bmonthly\b/i,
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
];

const clockPattern =
  /\b(?:at|by|around) (?:(\d{1,2})(?:[:.](\d{2}))?(?: ?([ap])\.?m\b\.?| o[’']clock)?(?![\d%]| \p{L}*(?:documents|people|percent))|(noon|midnight)\b)/iu;

function readClock(found: RegExpExecArray | null): [hour: number, minute: number] | undefined {
  if (!found) return undefined;
  const [, hours, minutes = '0', half = '', name = ''] = found;
  if (!hours) return [/noon/i.test(name) ? 12 : 0, 0];
  const hour = (Number(hours) % (half ? 12 : 24)) + (/p/i.test(half) ? 12 : 0);
  return Number(minutes) < 60 ? [hour, Number(minutes)] : undefined;
}

function hourOf(text: string): number | undefined {
  const [part = ''] = new RegExp(partOfDay, 'i').exec(text) ?? [];
  const hours = { morning: 9, noon: 12, lunchtime: 12, afternoon: 14, evening: 18, night: 21 };
  return Object.entries(hours).find(([name]) => name === part.toLowerCase())?.[1];
}

function tellClock(hour: number, minute: number): string {
  const time = Date.UTC(2001, 0, 1, hour, minute);
  return new Intl.DateTimeFormat('en', { timeStyle: 'short', timeZone: 'UTC' }).format(time);
}

/** A sentence again, after words were taken out of it. */
function tidy(text: string): string {
  const whole = text
    .replace(/\s+/g, ' ')
    .replace(/ ([,.;:!?])/g, '$1')
    .replace(/^[\s,;:]+|[\s,;:]+$/g, '')
    .replace(/,+([.!?])/g, '$1')
    .replace(/\b(?:an?) (?=[.!?]|$)/i, '');
  return whole.charAt(0).toUpperCase() + whole.slice(1);
}
