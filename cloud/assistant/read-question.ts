import { findQueryParts, type QueryParts } from '../search/query-parts.ts';
import { type Project, projects } from '../workspace/projects.ts';
import type { Question } from './answer.ts';
import { wordsOf } from './words.ts';

/** What a question in everyday words asks for. */
export interface Wanted extends Omit<QueryParts, 'rest'> {
  /** Stems of the words that say what it is about. */
  words: ReadonlySet<string>;
  /** The one project that the question is about, by its name or because the talk is about it. */
  project?: Project;
  /** "it" and "they": what the last answer was about. */
  topic?: Project;
}

export function readQuestion(question: Question): Wanted {
  const { rest, ...parts } = findQueryParts(question.text, question.timeZone);
  const words = wordsOf(rest);
  // "Who is on the team?" asks for names.
  if (/\bwho\b/i.test(rest) && words.delete('team')) words.add('lead');
  const named = findProject(words);
  const topic = named ? undefined : findTopic(rest, words, question);
  const asksForWhole = words.size === 0 && !/\b(?:how|when|where|who|why)\b/i.test(rest);
  const project = named ?? (asksForWhole ? topic : undefined);
  return {
    ...parts,
    words,
    ...(project && { project }),
    ...(topic && { topic }),
  };
}

/** A project that is named, and nothing besides. */
function findProject(words: ReadonlySet<string>): Project | undefined {
  const left = [...words].filter((word) => !isGeneral(word) && !/^\d+$/.test(word));
  if (left.length === 0) return undefined;
  return projects.find(({ name, channel }) => {
    const own = wordsOf(`${name} ${channel.replace('-', ' ')}`);
    return left.every((word) => own.has(word));
  });
}

/** "The status of Atlas" is all of Atlas. */
export function isGeneral(word: string): boolean {
  return generalWords.has(word);
}

const generalWords = wordsOf(
  'status news update progress summary summarize summarise recap overview project',
);

const pronouns =
  /\b(?:it|its|they|them|their|he|she|him|his|her)\b|\b(?:this|that|those|these)[?.!\s]*$|^\s*(?:and|what about|how about|why|who else)\b/i;

/** "What are the risks?" goes on about the same thing. */
const aspects = wordsOf('risk lead decide task step team people date deadline cost reason');

/** The project of what the last answer cited, when the question counts on it. */
function findTopic(
  text: string,
  words: ReadonlySet<string>,
  { history }: Question,
): Project | undefined {
  const isAboutTalk = pronouns.test(text) || [...words].every((word) => aspects.has(word));
  // "And who leads Atlas pricing?" goes on, but about something else.
  const isNamed = projects.some(({ name }) => [...wordsOf(name)].every((word) => words.has(word)));
  if (!isAboutTalk || isNamed) return undefined;
  const cited = history.flatMap(({ messageType }) =>
    messageType.case === 'assistantMessage' && messageType.value.cited.length > 0
      ? [messageType.value.cited]
      : [],
  );
  return (cited.at(-1) ?? [])
    .flatMap(({ parent }) => projects.find(({ name }) => name === parent?.displayName) ?? [])
    .at(0);
}
