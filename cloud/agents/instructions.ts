import { firstSentence } from './name-agent.ts';
import { readLength } from './wishes/answer-length.ts';

export interface ChangedInstructions {
  text: string;
  /** What the builder says to the user about the change. */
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
 * The instructions after a further wish: it takes the place of what they said about the same thing, or is added.
 *
 * @param meaning the same wish in English.
 */
export function changeInstructions(
  instructions: string,
  wish: string,
  meaning = wish,
): ChangedInstructions {
  const lines = instructions.split('\n');
  const habit = habits.find(({ pattern, isLine }) => pattern.test(meaning) && lines.some(isLine));
  const isLength = readLength(meaning) !== undefined;
  const rule = isLength || !habit ? toRule(wish) : habit.replacement;
  const subject = subjectOf(rule);
  const isReplaced = (line: string) =>
    isLength ? isAboutLength(line) : (habit?.isLine(line) ?? subjectOf(line) === subject);
  const place = lines.findIndex(isReplaced);
  const text =
    place < 0
      ? [...lines, rule]
      : lines.with(place, rule).filter((line, index) => index <= place || !isReplaced(line));
  return { text: text.join('\n'), told: rule.slice(2) };
}

function toRule(wish: string): string {
  const rule = firstSentence(wish);
  const stop = /[。！？]$/.test(rule) ? '' : '.';
  return `- ${rule.charAt(0).toUpperCase()}${rule.slice(1)}${stop}`;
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

const isAboutLength = (line: string) => line.startsWith('- ') && readLength(line) !== undefined;

const habits = [
  {
    pattern: /\bshort(?:er)?\b|\bbrief/i,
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
