import { verbs } from './read-task.ts';

export interface Clock {
  /** The words of the wish that say it. */
  said: string;
  hour: number;
  minute: number;
}

const numbers = 'one two three four five six seven eight nine ten eleven twelve'.split(' ');

/** "Monday 4pm" needs no "at". "Monday 4 questions" and "look at 4 stations" are no times. */
const start = String.raw`(?:(?<!\blook(?:s|ing)? )\b(?:at|by|around) |(?<=days? )(?=\d{1,2}(?:[:.]\d{2}| ?[ap]\.?m\b)))`;
const half = String.raw`(?: ?([ap])\.?m\b\.?| o[’']clock)?`;
const part = String.raw`(?: (?:in the|at) (morning|afternoon|evening|night)\b)?`;

const inDigits = new RegExp(
  String.raw`${start}(?:(half|quarter) past )?(\d{1,2})(?:[:.](\d{2}))?${half}(?![\d%]| \p{L}*(?:documents|people|percent))${part}`,
  'iu',
);
/** "Look at two stations" is no time either. */
const inWords = new RegExp(
  String.raw`\b(?:at|by|around) (?:(half|quarter) past )?(${numbers.join('|')})\b()${half}${part}(?=$|[,.;!?)]| (?:every|each|on|in|sharp|\p{L}+ time)\b)`,
  'iu',
);
const byName = /\b(?:at|by|around) (noon|midnight)\b/i;

const minutes = [
  'five',
  'ten',
  'fifteen',
  'twenty',
  'twenty-five',
  'thirty',
  'thirty-five',
  'forty',
  'forty-five',
  'fifty',
  'fifty-five',
];
const minuteOf = (said: string) =>
  ({ quarter: 15, half: 30 })[said.toLowerCase()] ?? 5 * (minutes.indexOf(said.toLowerCase()) + 1);
const hourOf = (said: string) => numbers.indexOf(said.toLowerCase()) + 1 || Number(said);
const hours = String.raw`(\d{1,2}|${numbers.join('|')})`;
const lastWord = String.raw`(?=$|[,.;!?)]| (?:every|each|on|in|at|sharp|[ap]\.?m\b|\p{L}+ time)\b)`;

/** "At ten to nine", "at nine thirty", "at half eight", "at 1730" and "at 17h" in the way that is read below. */
const spoken: readonly (readonly [
  pattern: RegExp,
  read: (...found: string[]) => readonly (number | string)[],
])[] = [
  [
    new RegExp(
      String.raw`(?<=\b(?:at|by|around) )(?:a )?(quarter|${minutes.join('|')})(?: minutes)? to ${hours}${lastWord}`,
      'giu',
    ),
    (_, before = '', hour = '') => [(hourOf(hour) + 11) % 12 || 12, 60 - minuteOf(before)],
  ],
  [
    new RegExp(
      String.raw`(?<=\b(?:at|by|around) )(?:a )?(half|(?:quarter|${minutes.join('|')})(?=(?: minutes)? past))(?: minutes)?(?: past)? ${hours}${lastWord}`,
      'giu',
    ),
    (_, after = '', hour = '') => [hourOf(hour), minuteOf(after)],
  ],
  [
    new RegExp(
      String.raw`(?<=\b(?:at|by|around) )${hours} (${minutes.join('|')})${lastWord}`,
      'giu',
    ),
    (_, hour = '', after = '') => [hourOf(hour), minuteOf(after)],
  ],
  [
    new RegExp(String.raw`(?<=\bat )([01]\d|2[0-3])([0-5]\d)${lastWord}`, 'giu'),
    (_, hour = '', after = '') => [hour, after],
  ],
  [
    /(?<=\bat )(\d{1,2})h([0-5]\d)\b/gi,
    (_, hour = '', after = '') => [hour.padStart(2, '0'), after],
  ],
  [
    new RegExp(String.raw`(?<=\bat )(\d{1,2})h${lastWord}`, 'giu'),
    (_, hour = '') => [hour.padStart(2, '0'), 0],
  ],
];

export function clocksInDigits(wish: string): string {
  return spoken.reduce(
    (text, [pattern, read]) =>
      text.replace(pattern, (...found) => {
        const [hour, minute = 0] = read(...found);
        return `${hour}:${minute.toString().padStart(2, '0')}`;
      }),
    wish,
  );
}

/** @param partOfDay in which it is, as far as other words of the wish tell: "every evening at 8". */
export function findClock(wish: string, partOfDay = ''): Clock | undefined {
  const named = byName.exec(wish);
  const found = inDigits.exec(wish) ?? inWords.exec(wish);
  // "At 9 and at noon": the first one counts.
  const isFurther = found && findFurtherHours(wish.slice(found.index + found[0].length));
  if (named && !(isFurther && found.index < named.index)) {
    return { said: named[0], hour: /noon/i.test(named[0]) ? 12 : 0, minute: 0 };
  }
  if (!found) return undefined;
  const [said, past, hours = '', minutes, letter, name = partOfDay] = found;
  const number = numbers.indexOf(hours.toLowerCase()) + 1 || Number(hours);
  const minute = past ? (/half/i.test(past) ? 30 : 15) : Number(minutes || 0);
  if (number > 24 || minute > 59) return undefined;
  if (letter) return { said, hour: (number % 12) + (/p/i.test(letter) ? 12 : 0), minute };
  // "Every Friday at 4" is no hour of the night. Who counts to 24 writes "04:00".
  const isAfternoon = !name && number > 0 && number < 6 && !hours.startsWith('0');
  const hour = isAfternoon ? number + 12 : inPartOfDay(number % 24, name.toLowerCase());
  return { said, hour, minute };
}

function inPartOfDay(hour: number, name: string): number {
  if (name === 'night') return hour === 12 ? 0 : hour > 5 && hour < 12 ? hour + 12 : hour;
  return /^(?:afternoon|evening)$/.test(name) && hour > 0 && hour < 12 ? hour + 12 : hour;
}

/** "And 5 pm" or ", 1 pm and 5 pm" behind an hour that was found: a rule has only one. */
export function findFurtherHours(behind: string): string | undefined {
  return furtherHours.exec(behind)?.[0];
}

const anyHour = String.raw`\d{1,2}(?:[:.]\d{2})?`;
const furtherHours = new RegExp(
  String.raw`^(?:, ${anyHour}(?: ?[ap]\.?m\b\.?)?)*,? (?:and|&) (?:at )?(?:noon\b|midnight\b|${anyHour}(?: ?[ap]\.?m\b\.?|(?=$|[,.;!?]| (?:every|each|on|${[...verbs].join('|')})\b)))`,
  'i',
);
