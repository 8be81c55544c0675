import { escapePattern } from '#runtime/text/escape-pattern.ts';
import { splitSentences } from './split-draft.ts';

/** "[Fee]" waits for what only the user knows; "[Fee](…)" is a link. */
const places = /\[([^[\]\n]+)\](?!\()|［([^［］\n]+)］/g;

/**
 * The draft with what the user or their papers call by the name of a place: "The fee is 480.50", "file number
 * 2027/0114", or "Fee: 480.50" in a list. Where two values are told, it stays open.
 *
 * @param said the user's own words. They count more than any paper.
 */
export function fillPlaces(draft: string, said: string, papers: readonly string[] = []): string {
  const values = [...new Set(openPlaces(draft))].map((label) => ({
    label,
    told: findValues([said], label, findSaid),
    listed: findValues(papers, label, findListed),
  }));
  // Papers of two cases, or of another one than the user speaks of.
  const isMixed = values.some(
    ({ told, listed }) => listed.size > 1 || areStrangers([...told][0], [...listed][0]),
  );
  const known = new Map(
    values.map(({ label, told, listed }) => {
      const found = told.size > 0 || isMixed ? told : listed;
      return [label, found.size === 1 ? [...found][0] : undefined];
    }),
  );
  let filled = '';
  let end = 0;
  for (const { 0: place, 1: name, 2: wideName = '', index } of draft.matchAll(places)) {
    const value = known.get(name ?? wideName);
    const after = draft.slice(index + place.length);
    filled += draft.slice(end, index);
    filled += value ? fitIn(value, filled, after) : place;
    end = index + place.length;
  }
  return filled + draft.slice(end);
}

/** Two names that have no word in common. */
function areStrangers(one = '', other = ''): boolean {
  if (!one || !other || /\d/.test(one + other)) return false;
  const words = other.toLowerCase().match(/\p{L}+/gu);
  const titles = /^(?:mr|mrs|ms|dr|prof)$/;
  return !one
    .toLowerCase()
    .match(/\p{L}+/gu)
    ?.some((word) => !titles.test(word) && words?.includes(word));
}

function openPlaces(draft: string): string[] {
  return [...draft.matchAll(places)].map(([, name, wideName = '']) => name ?? wideName);
}

/** What is still to be filled in, for the user to be told. Empty when nothing is. */
export function tellOpenPlaces(draft: string): string {
  const names = [...new Set(openPlaces(draft))];
  return names.length > 0 ? `Still to be filled in: ${names.join(', ')}.` : '';
}

/** A line that only gives something a name, as in the papers of a case. */
export const factLine = /^[-*•\s]*\p{L}[\p{L} ]{1,30}:\s+\S.{0,100}$/u;

type Find = (line: string, sign: string) => string | undefined;

/** Characters. Names, sums and addresses are shorter. */
const longestValue = 300;

function findValues(texts: readonly string[], label: string, find: Find): Set<string> {
  const words = escapePattern(label).replace(/\s+/g, '\\s+');
  const named = new RegExp(`${words}(?:\\*\\*)?(\\s?[:：]|\\s+(?:is|are)(?=\\s)|(?=\\s))`, 'giu');
  const found = texts.flatMap((text) =>
    [...text.matchAll(named)].flatMap(({ 0: whole, 1: sign = '', index }) => {
      // Papers may be long, and name it often.
      if (!begins.test(text.slice(Math.max(0, index - 50), index))) return [];
      const start = index + whole.length;
      const [line = ''] = text.slice(start, start + longestValue).split('\n');
      const rest = line.replace(/^[ \t*]+/, '');
      const value = find(rest, sign)?.trim();
      // Half an address is none.
      const isCut = line.length === longestValue && rest.endsWith(value ?? '');
      return value && !isCut && /^[^[［]*[\p{L}\p{N}][^[［]*$/u.test(value) ? value : [];
    }),
  );
  return new Set(found);
}

/** "Company name: Nordlicht" names no person, and "the fee of the client is 300" no client. */
const begins = /(?:^|[\n.,;:!?(|*•-]|\b(?:and|with|(?<!\bof )(?:the|our|my|an?)))\s*$/i;

/** Here begins the next one: "Fee: 480.50, date: 5 January". */
const nextLabel =
  /(?:[,;]|\sand)\s+(?=(?:and\s+)?(?:the\s+)?\p{L}[\p{L} ]{0,30}(?:[:：]|\s(?:is|are))\s)/u;

const findListed: Find = (line, sign) => {
  if (!sign.trim()) return undefined;
  return line.split(nextLabel)[0]?.replace(/\*\*$/, '');
};

const findSaid: Find = (line, sign) => {
  if (/[:：]/.test(sign)) {
    const [sentence = ''] = splitSentences(line);
    const [own = ''] = sentence.split(nextLabel);
    return own.split(/[,;]\s+(?=\p{Ll})/u)[0]?.replace(/[.,;!?]+$/, '');
  }
  // "The date isn't known yet" gives no value.
  const [value] = (sign ? name : figure).exec(line) ?? [];
  return value?.replace(/[.,:!?]+$/, '');
};

const currencies = [
  'EUR|euros?|€',
  'USD|dollars?|\\$',
  'GBP|pounds?|£',
  'CHF|francs?',
  'JPY|yen|[¥￥]',
];
const currency = `(?:${currencies.join('|')})`;
const units = `(?:${currency}|%|percent|(?:hour|day|week|month|year|share)s?|[ap]\\.?m\\.?)`;
const month =
  '(?:January|February|March|April|May|June|July|August|September|October|November|December|janvier|février|mars|avril|mai|juin|juillet|août|septembre|octobre|novembre|décembre)';
const number = `(?:${currency}\\s?)?\\p{N}[\\p{N}.,/:-]*(?:\\s?${units})?(?![\\p{L}\\p{N}])`;
const date = `\\p{N}{1,2}\\.? ${month}(?:,? \\p{N}{4})?|${month} \\p{N}{1,2}(?:, \\p{N}{4})?`;
/** "The company is Brightwater analytics" would lose a word. */
const ends =
  '(?=\\s*$|[.,;:!?)]|\\s(?:and|at|but|by|et|for|from|in|of|on|pour|thanks|to|until|who|with)\\s)';
const figure = new RegExp(`^(?:${date}|${number})${ends}`, 'u');
const word = "(?:(?:Mr|Mrs|Ms|Dr|Prof|St|Co(?=\\. KG))\\.|[\\p{Lu}\\p{N}][\\p{L}\\p{N}'’&/-]*)";
const name = new RegExp(
  `^(?:${date}|${number}(?! \\p{Lu})|${word}(?: (?:(?:von|van|de|der|den|du|la|di|of|&) )*${word})*)${ends}`,
  'u',
);

/** "EUR [Fee]" doesn't become "EUR EUR 480.50", and a cell stays one. */
function fitIn(value: string, before: string, after: string): string {
  const [former = ''] = /\S+(?=\s$)/.exec(before) ?? [];
  const [next = ''] = /(?<=^\s)[^\s.,;:]+/.exec(after) ?? [];
  const money = currencies.find((names) =>
    [former, next].some((word) => new RegExp(`^(?:${names})$`).test(word)),
  );
  let own = value;
  if (money)
    own = own.replace(new RegExp(`^(?:${money})\\s?(?=\\d)|(?<=\\d)\\s?(?:${money})$`), '');
  if (former && own.startsWith(`${former} `)) own = own.slice(former.length + 1);
  if (next && own.endsWith(` ${next}`)) own = own.slice(0, -next.length - 1);
  const isInTable = /(?:^|\n)\s*\|[^\n]*$/.test(before);
  return isInTable ? own.replaceAll('|', '\\|') : own;
}
