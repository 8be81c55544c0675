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
  const text = question.text.replace(lengthOfAnswer, '').replace(readersOfSummary, '$1');
  const { rest, ...parts } = findQueryParts(text, question.timeZone);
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

/** "In three bullet points" says nothing of the subject. */
const lengthOfAnswer =
  /\s+in (?:an?|one|two|three|four|five|\d+|a few|some)(?: short)? (?:bullet points?|bullets|lines?|paragraphs?|points|sentences?|words)\b/i;

/** Neither does who is to read it. */
const readersOfSummary =
  /^(\W*(?:please )?(?:summari[sz]e|explain)\b.+?)\s+(?:for|to) (?:the|my|our|a) (?:board|boss|colleagues?|customers?|management|manager|team)\b/i;

/** A project that is named, and nothing besides. */
export function findProject(words: ReadonlySet<string>): Project | undefined {
  const left = [...words].filter((word) => !isGeneral(word) && !/^\d+$/.test(word));
  if (left.length === 0) return undefined;
  return projects.find(({ name, channel }) => {
    const named = wordsOf(name);
    const own = wordsOf(`${name} ${channel.replace('-', ' ')}`);
    // "customer" is part of a channel's name, but asks for all customers.
    return left.every((word) => own.has(word)) && left.some((word) => named.has(word));
  });
}

/** The project whose whole name is among the words. */
export function findNamed(words: ReadonlySet<string>): Project | undefined {
  return projects.find(({ name }) => [...wordsOf(name)].every((word) => words.has(word)));
}

/** "The status of Atlas" is all of Atlas. */
export function isGeneral(word: string): boolean {
  return generalWords.has(word);
}

const generalWords = wordsOf(
  'status news latest changed changes happened update progress summary summarize summarise recap overview explain project',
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
  if (!isAboutTalk || findNamed(words)) return undefined;
  const spokenOf = history.flatMap(({ messageType }) => {
    const cited = messageType.case === 'assistantMessage' ? messageType.value.cited : [];
    const names = cited.map(({ parent }) => parent?.displayName);
    return projects.find(({ name }) => name === names.find(Boolean)) ?? [];
  });
  return spokenOf.at(-1);
}
