/*
 * Brings loose wordings of days and hours to a fixed form, by a table of regular expressions with
 * their replacements. The pieces of pattern at the top are spliced into the table, together with
 * `shortDay`, and `withUsualWords` runs the entries over the wish from top to bottom. Later
 * entries work on what earlier ones wrote, so their order matters.
 */
import { shortDay } from './week-days.ts';

/**
 * A bare "9" doesn't match without "at", "by" or "around" before it; "9:30", "9.30" and "9 am" do.
 */
const clock = '(?:at|by|around) |\\d{1,2}(?:[:.]\\d{2}| ?[ap]\\.?m\\b)';
/** Right before an hour. Only there, short words for days say when to start. */
const beforeClock = `(?=,? (?:${clock}))`;
/**
 * A lookbehind, so the day stays in the text and only what follows is replaced: "Monday before 9"
 * becomes "Monday at 8".
 */
const behindDays = '(?<=\\b(?:\\w*day|week|month|morning|afternoon|evening)s?,? )';
const among = '(?: ?(?:,|&|/|,? and) ?)';
/**
 * Unlike the `to` in week-days.ts, it doesn't take "until" or "till".
 */
const to = ' ?(?:-|–|—|to|through|thru) ?';

/** Other ways to say when something is to start, and the usual one, which is read. */
const words: readonly (readonly [
  pattern: RegExp,
  usual: string | ((...found: string[]) => string),
])[] = [
  [new RegExp(`(?<=\\b${shortDay}) ?/ ?(?=${shortDay})`, 'gi'), ' and '],
  [
    new RegExp(`^(?:on )?(weekday|weekend)s(?:(?= ?[,:])|${beforeClock})`, 'i'),
    (_, days = '') => `every ${days}`,
  ],
  [new RegExp(`(?<!\\bon )\\bweekdays${beforeClock}`, 'i'), 'every weekday'],
  [
    new RegExp(
      `^(?:(?:from )?(${shortDay})${to}|between (${shortDay}) and )(${shortDay})(?:(?= ?[,:])|${beforeClock})`,
      'i',
    ),
    (_, first, start, last) => `every ${first ?? start} to ${last}`,
  ],
  [
    new RegExp(`^(?:on )?(${shortDay}(?:${among}${shortDay})+)(?:(?= ?:)|${beforeClock})`, 'i'),
    (_, days) => `every ${days}`,
  ],
  [
    new RegExp(`^(every [^,]*?${shortDay}),? (?=\\d{1,2}(?:[:.]\\d{2}| ?[ap]\\.?m\\b))`, 'i'),
    (_, days) => `${days} at `,
  ],
  [/\b(?:every|each|once (?:a|every)) fortnight\b/gi, 'every two weeks'],
  [/^(?=(?:first|last) (?:\w+ )?\w*day of (?:the|every|each) month\b)/i, 'on the '],
  [/(?<!\bthe )\bend of (?=(?:every|each) (?:month|week|day)\b)/gi, 'the end of '],
  [/^(?:at |by )?(?:the )?(?:every )?month[- ]end(?= ?[,:]| at )/i, 'at the end of every month'],
  [
    /\b(?:every|each) (\d{1,2}(?:st|th)(?: and \d{1,2}(?:st|th))?)(?=$|[,.:;]| at \d)/gi,
    (_, day) => `on the ${day} of every month`,
  ],
  [new RegExp(`${behindDays}(?=\\d{1,2} o[’']clock)`, 'gi'), 'at '],
  // "Make it 8 pm", but not "make it 8 lines"
  [
    /(?<=\b(?:make|move|change|set|shift) (?:it|this)(?: to)? )(?=\d{1,2}(?:[:.]\d{2}| ?[ap]\.?m\b| o[’']clock|$|[,.!?]| instead\b))/gi,
    'at ',
  ],
  [/(?<=\b(?:schedule|plan|set) (?:it |this |that )?)for (?=\d)/gi, 'at '],
  [
    /(?<=\bat \d{1,2}(?:[:.]\d{2})?(?: ?[ap]\.?m\.?| o[’']clock)?) (?:sharp|exactly|on the dot)\b/gi,
    '',
  ],
  [new RegExp(`${behindDays}first thing(?: in the morning)?\\b`, 'gi'), 'at 8:00 AM'],
  [new RegExp(`${behindDays}before (?:lunch|noon)\\b`, 'gi'), 'at 11:00 AM'],
  [new RegExp(`${behindDays}after (?:lunch|noon)\\b`, 'gi'), 'at 1:00 PM'],
  [
    new RegExp(
      `${behindDays}before (?!12\\b)(\\d{1,2})(?=(?::\\d{2})?(?: ?[ap]\\.?m\\b| o[’']clock)?(?=$|[,.;:]))`,
      'gi',
    ),
    (_, hour) => `at ${Number(hour) - 1 || 12}`,
  ],
  [
    new RegExp(
      `${behindDays}between (\\d{1,2}(?::\\d{2})?) and (\\d{1,2}(?::\\d{2})?)( ?[ap]\\.?m\\b\\.?)?`,
      'gi',
    ),
    (_, start, _end, half = '') => `at ${start}${half}`,
  ],
];

/** Puts what a wish says of its times into the words by which they are read. */
export function withUsualWords(wish: string): string {
  // An entry gets the text left by the one before: "Mon/Wed 9am" becomes "Mon and Wed 9am", then
  // "every Mon and Wed 9am", then "every Mon and Wed at 9am". Without a match the text passes
  // unchanged. Both branches make the same call, because the overloads of `replace` don't accept
  // the union.
  return words.reduce(
    (text, [pattern, usual]) =>
      typeof usual === 'string' ? text.replace(pattern, usual) : text.replace(pattern, usual),
    wish,
  );
}
