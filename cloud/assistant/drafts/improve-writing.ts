import { expand } from './rewrite-in-tone.ts';
import { isCode } from './split-draft.ts';

/** What more there is to say only the user knows: they fill it in. */
const additions = [
  'For example: [example].',
  'The reason: [reason].',
  'What follows from it: [result].',
] as const;

/**
 * Says the same in more words, and asks for more at the end. Undefined when it has asked for everything.
 *
 * @param say gives the user's language.
 */
export function lengthen(
  paragraphs: readonly string[],
  isFixed: (paragraph: string) => boolean,
  say: (text: string) => string,
): string[] | undefined {
  const last = paragraphs.findLastIndex((paragraph) => !isFixed(paragraph));
  const text = paragraphs[last] ?? '';
  const isSentence = /[.!?…。！？]["”’)*_]*$/.test(text);
  const addition = isSentence
    ? additions.map(say).find((one) => !text.includes(one))
    : `(${say('[details]')})`;
  if (last < 0 || !addition || text.endsWith(addition)) return undefined;
  const longer = paragraphs.map((one) => (isCode(one) ? one : writeOut(one)));
  const space = /[。！？]$/.test(text) ? '' : ' ';
  return longer.with(last, `${longer[last]}${space}${addition}`);
}

/** Without slips, padding and phrases that say little in many words. */
export function improveWriting(paragraph: string): string {
  if (isCode(paragraph)) return paragraph;
  return padding
    .reduce((text, [long, short]) => text.replace(long, short), expand(paragraph))
    .replace(/\b(\p{L}{2,}) \1\b/giu, '$1')
    .replace(/(?<=\S)[ \t]{2,}(?=\S)/g, ' ')
    .replace(/(?<=\p{L}) (?=[,.])/gu, '')
    .replace(/(?<=\p{L}{2}[.!?] )\p{Ll}/gu, (letter) => letter.toUpperCase());
}

function writeOut(text: string): string {
  return expand(text)
    .replace(/\be\.g\.,?/g, 'for example')
    .replace(/\bi\.e\.,?/g, 'that is')
    .replace(/\bASAP\b/gi, 'as soon as possible');
}

const padding: readonly (readonly [long: RegExp, short: string])[] = [
  [/\bin order to\b/gi, 'to'],
  [/\bdue to the fact that\b/gi, 'because'],
  [/\bat this point in time\b/gi, 'now'],
  [/\bin the event that\b/gi, 'if'],
  [/\ba large number of\b/gi, 'many'],
  [/\b(?:very|really|basically|actually|simply) (?=\p{Ll})/gu, ''],
];
