/*
 * Summarizes by quoting the first sentences of documents, with numbers for their sources. The
 * documents are those given with the question, or else one whose title the question names.
 * tellInShort collects passages for each document separately, drops sentences already told, and
 * formats what remains as one paragraph or as a list. A request for a very short text leaves
 * earlier and carries no sources.
 */
import type { DocumentInfo } from '#schemas/conversation.ts';
import { Connections } from '../../apps/connections.ts';
import type { RequestContext } from '../../request-context.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Answer, Question, Skill } from '../answer.ts';
import { describePictures } from '../describe-pictures.ts';
import { cite, findPassages, type Passage } from '../find-passages.ts';
import { givenDocuments, toDocumentInfo } from '../given-documents.ts';
import { endSentence } from '../words.ts';

/** Sentences of a single document, and of each of several. */
const most = { ofOne: 4, ofEach: 2 };
/**
 * Applied after documents without passages are dropped, so those do not use up a place.
 */
const mostDocuments = 6;

/** The first sentences of what is given, or of a document that is named. */
export const summarize: Skill = (question, context) => {
  const { text, message } = question;
  // The agent counts as a request by itself, whatever the text says.
  const isAsked = message.agentIds.includes('summarize') || /\bsummar|\bkey points\b/i.test(text);
  if (!isAsked) return undefined;
  const given = givenDocuments(question, context);
  if (!given) {
    const named = findByTitle(text, context);
    // If no document has that title, the question is declined instead of being answered with
    // something similar.
    return named && tellInShort([named], question, context);
  }
  // Naming one of several given documents narrows the summary to it. The title must occur in the
  // question exactly, including its case; if none does, all are summarized.
  const named = given.filter(({ title }) => title && text.includes(title));
  return tellInShort(named.length > 0 ? named : given, question, context);
};

function tellInShort(
  documents: readonly DocumentInfo[],
  question: Question,
  context: RequestContext,
): Answer {
  const count = documents.length === 1 ? most.ofOne : most.ofEach;
  // Shared by all documents, so a sentence found in two is told only for the first. The order of
  // the documents therefore matters.
  const seen = new Set<string>();
  const told = documents
    .map((document): Passage[] => {
      const message = { ...question.message, attachments: [document] };
      // Asks for 10 passages although at most four are kept, to have others left when some are
      // repeats.
      const passages = findPassages({ ...question, text: '', message, history: [] }, context, 10);
      // Colleagues quote each other.
      const own = passages.filter((passage) => !seen.has(passage.text)).slice(0, count);
      for (const passage of own) seen.add(passage.text);
      return own;
    })
    .filter((passages) => passages.length > 0)
    .slice(0, mostDocuments);
  if (told.length === 0) {
    const text = 'There is no text in it that I could summarize.';
    return describePictures(documents) ?? { text };
  }
  // Cards and descriptions show no more than this.
  if (/\b(?:270|50) (?:characters|caractères|words|mots)|1[23]0 文字/.test(question.text)) {
    // A single document gives up to four sentences; of several, the first two give one each.
    const first = told.slice(0, 2).map((passages) => passages.slice(0, told.length === 1 ? 4 : 1));
    const text = first
      .flat()
      .map((passage) => endSentence(passage.text))
      .join(' ');
    // A text of 271 characters or more is cut to 266 and gets an ellipsis, so it stays below the
    // limit of 270.
    return { text: text.length > 270 ? `${text.slice(0, 266).trimEnd()}…` : text };
  }
  // Numbers are given only now, after repeats and surplus documents are gone, so that no source is
  // listed without a sentence.
  const { cited, indexOf } = cite(told.flat());
  const paragraphs = told.map((passages) =>
    passages.map((passage) => `${endSentence(passage.text)} [${indexOf(passage)}]`).join(' '),
  );
  const lines = paragraphs.map((paragraph, place) => {
    return `- **${told[place]?.[0]?.document.title}**: ${paragraph}`;
  });
  return {
    text: told.length === 1 ? paragraphs.join('') : lines.join('\n'),
    cited,
    followUps: ['Who works on this?', 'What are the next steps?', 'Write an e-mail about it'],
  };
}

/** The document that is called like that, whatever others speak of it. */
function findByTitle(text: string, context: RequestContext): DocumentInfo | undefined {
  // Removes everything up to the word for summarizing and an “of” after it: “Give me a summary of
  // Launch plan.” leaves “Launch plan”.
  const title = text.replace(/^.*?\bsummar\w+\s*(?:of\s+)?/i, '').replace(/[.!?]+$/, '');
  if (!title) return undefined;
  const apps = new Connections(context).searchableTypes();
  const found = new Workspace(context.store)
    .search(title, { apps, in: 'title', limit: 5 })
    // A folder has no text; whoever names it means the project.
    .find(({ item }) => item.kind !== 'folder' && item.title.toLowerCase() === title.toLowerCase());
  // The search may return titles that are merely similar; only one that is equal apart from case
  // gets this far.
  return found && toDocumentInfo(found.item, context);
}
