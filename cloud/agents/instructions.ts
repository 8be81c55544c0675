import { firstSentence } from './name-agent.ts';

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
    '- Answer in at most ten sentences.',
    '- Write in a friendly tone.',
    '',
    '## Rules',
    ...answers.map((answer) => `- ${answer}`),
    '- Say so when there is nothing to tell.',
    '- Never guess a number, a name or a date.',
  ].join('\n');
}

/**
 * The instructions after a further wish: one of their lines changes, or one is added.
 *
 * @param meaning the same wish in English.
 */
export function changeInstructions(
  instructions: string,
  wish: string,
  meaning = wish,
): ChangedInstructions {
  const lines = instructions.split('\n');
  for (const { pattern, line, replacement } of habits) {
    const place = lines.findIndex((candidate) => line.test(candidate));
    if (place >= 0 && pattern.test(meaning)) {
      return { text: lines.with(place, replacement).join('\n'), told: replacement.slice(2) };
    }
  }
  const rule = firstSentence(wish);
  const stop = /[。！？]$/.test(rule) ? '' : '.';
  const added = `- ${rule.charAt(0).toUpperCase()}${rule.slice(1)}${stop}`;
  return { text: [...lines, added].join('\n'), told: added.slice(2) };
}

const habits = [
  {
    pattern: /\bshort(?:er)?\b|\bbrief/i,
    line: /^- Answer in at most/,
    replacement: '- Answer in at most three sentences.',
  },
  {
    pattern: /\blonger\b|\bin detail\b/i,
    line: /^- Answer in at most/,
    replacement: '- Answer in at most thirty sentences.',
  },
  {
    pattern: /\bformal\b/i,
    line: /^- Write in a/,
    replacement: '- Write in a formal tone.',
  },
];
