const numbers = new Map(
  ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine', 'ten']
    .map((name, index) => [name, index + 1] as const)
    .concat([
      ['twelve', 12],
      ['fifteen', 15],
      ['twenty', 20],
      ['thirty', 30],
    ]),
);
const amount = `(\\d+|${[...numbers.keys()].join('|')}) (?:short |more )?(sentence|line|word)s?`;
const limits = [
  `\\b(?:at most|no more than|not more than|up to|max(?:imum)?(?: of)?|fewer than|less than|under|within) ${amount}\\b`,
  `\\b${amount} (?:at (?:the )?most|max(?:imum)?|or (?:less|fewer))\\b`,
  // "Begin with the result, in one sentence" is about a part of the answer.
  `^(?:- )?(?:please )?(?:always )?(?:answer|reply|respond|keep it|keep (?:the|your) answers?)(?: to| in| within)? ${amount}\\b`,
].map((pattern) => new RegExp(pattern, 'i'));

/** Words that fill a line. */
const wordsPerLine = 15;

/** How many lines an answer may have by this rule. Undefined for a rule about something else. */
export function readLength(rule: string): number | undefined {
  if (/\bhow long may its answer be\? short$/i.test(rule)) return 3;
  if (/\bhow long may its answer be\? long$/i.test(rule)) return 30;
  for (const limit of limits) {
    const [, count = '', unit = ''] = limit.exec(rule) ?? [];
    if (!count) continue;
    const number = numbers.get(count.toLowerCase()) ?? Number(count);
    return Math.max(1, /word/i.test(unit) ? Math.round(number / wordsPerLine) : number);
  }
  return undefined;
}
