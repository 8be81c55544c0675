import type {
  AgentRequestResults,
  UserInputQuestion,
} from '#api/cowork-protocol/agent-requests.ts';

/** What the user has answered so far, by the ids of the questions: an option, or own words. */
export interface Answers {
  options: Readonly<Record<string, string>>;
  texts: Readonly<Record<string, string>>;
  /** The place of the question that is shown. */
  place: number;
}

export const noAnswers: Answers = { options: {}, texts: {}, place: 0 };

/** Chooses an option, or takes it back. It stands in place of own words. */
export function toggleOption(answers: Answers, id: string, label: string): Answers {
  const { [id]: _, ...texts } = answers.texts;
  const chosen = answers.options[id] === label ? '' : label;
  return { ...answers, options: { ...answers.options, [id]: chosen }, texts };
}

/** Own words stand in place of an option. */
export function writeText(answers: Answers, id: string, text: string): Answers {
  const written = { ...answers, texts: { ...answers.texts, [id]: text } };
  return text ? clearOption(written, id) : written;
}

export function clearOption(answers: Answers, id: string): Answers {
  return answers.options[id] ? { ...answers, options: { ...answers.options, [id]: '' } } : answers;
}

export function isAnswered({ options, texts }: Answers, id: string): boolean {
  return Boolean(options[id] || texts[id]?.trim());
}

/** What the agent gets. Questions without an answer are among them. */
export function toResult(
  answers: Answers,
  questions: readonly UserInputQuestion[],
): AgentRequestResults['item/tool/requestUserInput'] {
  const entries = questions.map(({ id }) => {
    const answer = answers.texts[id]?.trim() || answers.options[id];
    return [id, { answers: answer ? [answer] : [] }];
  });
  return { answers: Object.fromEntries(entries) };
}
