import { capitalize } from '#runtime/text/capitalize.ts';
import { readLength } from './wishes/answer-length.ts';
import { isRule as isEnglishRule, withoutMarker } from './wishes/read-rules.ts';
import { ruleInEnglish } from './wishes/rule-in-english.ts';

export interface ChangedInstructions {
  text: string;
  /** The lines that are new, for the user to know. */
  told: string;
}

/** Long enough that a change is worth a look at the lines around it. */
export function writeInstructions(wish: string, answers: readonly string[] = []): string {
  return [
    '# Task',
    wish.trim(),
    '',
    '## How to work',
    '1. Find out which documents and messages belong to the task.',
    '2. Read the newest ones first, and go back as far as the task says.',
    '3. Leave out what was settled before.',
    '4. Put together what is about the same thing.',
    '5. Look once more whether anything contradicts the result.',
    '',
    '## Answer',
    '- Begin with the result, in one sentence.',
    '- Use a list when there are more than two things to tell.',
    '- Name the document behind each statement.',
    ...(answers.some((answer) => readLength(answer)) ? [] : ['- Answer in at most ten sentences.']),
    '- Write in a friendly tone.',
    '',
    '## Rules',
    ...answers.map((answer) => `- ${answer}`),
    '- Say so when there is nothing to tell.',
    '- Never guess a number, a name or a date.',
  ].join('\n');
}

/**
 * The instructions after further wishes: each takes the place of what they said about the same thing, or is added.
 *
 * @param toEnglish says a wish in English.
 */
export function changeInstructions(
  instructions: string,
  wishes: readonly string[],
  toEnglish: (wish: string) => string = (wish) => wish,
): ChangedInstructions {
  const told: string[] = [];
  let lines = instructions.split('\n');
  for (const wish of wishes) {
    const rule = ruleFor(wish, toEnglish(wish), lines);
    lines = withRule(lines, rule);
    told.push(rule.text.slice(2));
  }
  return { text: lines.join('\n'), told: told.join('\n') };
}

/**
 * Each sentence and line is one. "Dr. Weber" ends no sentence, and "Two things:" only leads to what is wished for.
 */
export function wishesIn(text: string): string[] {
  const parts = text
    .split(/(?<=(?:[\p{L}\d)”"]{3}|\d(?: h)?)[.!?])\s+|(?<=[。！？])|\n/u)
    .flatMap((part) => part.split(nextRule))
    .map((part) => part.replace(/^\s*(?:[-*•]|\d+[.)])\s+/, '').trim())
    .filter((part) => /\p{L}/u.test(part) && !courtesy.test(part));
  const wishes = parts.filter((part) => !/[:：]$/.test(part));
  return wishes.length > 0 ? wishes : parts;
}

/** "Put the risks first, **and** leave out Atlas" */
const nextRule =
  /,? (?:and|but) (?=(?:please )?(?:leave out|skip|ignore|exclude|omit|drop|don[’']t|do not|never|only|also|add|include)\b)/i;

/**
 * What the first wish for an agent says beside its task: "Write a report. Keep it under 150 words." Whatever else stands
 * there belongs to the task.
 *
 * @param isRule whether a sentence in another language than English is one.
 */
export function splitFirstWish(
  wish: string,
  isRule: (sentence: string) => boolean = isEnglishRule,
): { task: string; rules: readonly string[] } {
  const lines = wish.split('\n').filter(Boolean);
  const isList = lines.length > 1;
  const [first = '', ...others] = isList ? lines : wishesIn(wish);
  const rules = others.map(withoutMarker).filter(isRule);
  // A sentence between others may go on about the task.
  if (rules.length === 0 || (!isList && rules.length < others.length)) {
    return { task: wish, rules: [] };
  }
  const task = [first, ...others.filter((line) => !isRule(withoutMarker(line)))].join('\n');
  return { task, rules };
}

const courtesy =
  /^(?:(?:ok(?:ay)?|thank(?:s| you)(?: a lot| so much)?|great|good|perfect|nice|hi|hello|hey|merci(?: beaucoup)?|bonjour|super|parfait|ありがとう(?:ございます)?|こんにちは)[\s,!.！。]*)+$/i;

interface Rule {
  text: string;
  isReplaced: (line: string) => boolean;
}

function ruleFor(wish: string, meaning: string, lines: readonly string[]): Rule {
  const habit = habits.find(({ pattern, isLine }) => pattern.test(meaning) && lines.some(isLine));
  const isLength = readLength(meaning) !== undefined;
  const text = isLength || !habit ? toRule(wish) : habit.replacement;
  const subject = subjectOf(text);
  return {
    text,
    isReplaced: isLength
      ? isAboutLength
      : (habit?.isLine ?? ((line) => subjectOf(line) === subject)),
  };
}

function withRule(lines: string[], { text, isReplaced }: Rule): string[] {
  const place = lines.findIndex(isReplaced);
  return place < 0
    ? [...lines, text]
    : lines.with(place, text).filter((line, index) => index <= place || !isReplaced(line));
}

function toRule(wish: string): string {
  const rule = wish.replace(/\s?[.!。！]$/, '');
  const stop = /[?。！？]$/.test(rule) ? '' : /[ぁ-龯]$/.test(rule) ? '。' : '.';
  return `- ${capitalize(rule)}${stop}`;
}

/** "Always name the customer" and "Don’t name the customer" are about the same thing. */
function subjectOf(line: string): string | undefined {
  if (!line.startsWith('- ')) return undefined;
  return line
    .slice(2)
    .toLowerCase()
    .replace(/^(?:(?:please|now|also|always|never|do not|don[’']t|no longer|stop) )+/, '')
    .replace(/[\s.!]+$/, '');
}

const isAboutLength = (line: string) =>
  line.startsWith('- ') && readLength(ruleInEnglish(line.slice(2)) ?? line) !== undefined;

const habits = [
  {
    pattern: /\bshort(?:er)?\b(?! (?:lines|sentences|titles|words)\b)|\bbrief/i,
    isLine: isAboutLength,
    replacement: '- Answer in at most three sentences.',
  },
  {
    pattern: /\blonger\b|\bin detail\b/i,
    isLine: isAboutLength,
    replacement: '- Answer in at most thirty sentences.',
  },
  {
    pattern: /\bformal\b/i,
    isLine: (line: string) => /^- Write in a/.test(line),
    replacement: '- Write in a formal tone.',
  },
];
