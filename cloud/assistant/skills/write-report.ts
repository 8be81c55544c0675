/*
 * Answers a request for a report of a given word count by stringing together sentences found in
 * the user's searchable apps. The search hits become documents, their bodies are cut into
 * sentences, and a loop cites these one after another until the count is reached. It returns
 * undefined when the request doesn't match or no sentence is found.
 */
import { Connections } from '../../apps/connections.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Skill } from '../answer.ts';
import { splitSentences } from '../drafts/split-draft.ts';
import { cite, type Passage } from '../find-passages.ts';
import { toDocumentInfo } from '../given-documents.ts';

const mostDocuments = 50;
const sectionLength = 8;

/**
 * A text as long as the user wants it: "Write a report of 2000 words about the harbor". The small model
 * soon has enough of it.
 */
export const writeReport: Skill = ({ text, model }, context) => {
  const [, amount = '', subject = ''] =
    /\breport of (\d{2,6}) words(?: (?:on|about) (.+))?/i.exec(text) ?? [];
  if (!amount) return undefined;
  const apps = new Connections(context).searchableTypes();
  const passages = new Workspace(context.store)
    .search(subject, { apps, limit: mostDocuments })
    .map(({ item }) => toDocumentInfo(item, context))
    .flatMap((document): Passage[] =>
      document.body
        .split('\n')
        .flatMap(splitSentences)
        .filter((sentence) => /[.!?]$/.test(sentence))
        .map((sentence) => ({ document, text: sentence.replace(/^[\s*-]+/, '') })),
    );
  if (passages.length === 0) return undefined;
  const { cited, indexOf } = cite(passages);
  // Of 2000 words asked for, the small model aims at 500.
  const wantedLength = Number(amount) / (model === 'tide-small' ? 4 : 1);
  const parts: string[] = [];
  let length = 0;
  // Sentences repeat from the first once all are used, so few sources still fill a long report.
  // This needs at least one passage, which the return above ensures.
  for (let place = 0; length < wantedLength; place += 1) {
    const passage = passages[place % passages.length] as Passage;
    const part = place % sectionLength;
    // Places 0, 8, 16 and so on open a section, titled after the document of the sentence there;
    // headings don't count towards the length.
    if (part === 0) parts.push(`## ${passage.document.title}`);
    const line = `${passage.text} [${indexOf(passage)}]`;
    parts.push(part === 4 ? `- ${line}` : line);
    length += line.split(' ').length;
  }
  return { text: parts.join('\n\n'), cited, followUps: ['Make it shorter'] };
};
