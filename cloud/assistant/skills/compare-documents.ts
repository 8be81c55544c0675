/*
 * Answers questions about two or more given documents by quoting sentences from them, with numbers
 * that lead to the sources. `compareDocuments` picks the first kind whose pattern fits and hands
 * it the documents. Most kinds get their sentences from `sentencesOf`, which removes repetitions,
 * and agenda and summary let `sortOut` divide them by subject. The passages told are then given to
 * `cite`, whose `indexOf` supplies the numbers in the text. A result of undefined means that there
 * is no answer from here.
 */
import type { DocumentInfo } from '#schemas/conversation.ts';
import type { RequestContext } from '../../request-context.ts';
import type { Answer, Question, Skill } from '../answer.ts';
import { cite, findPassages, type Passage } from '../find-passages.ts';
import { givenDocuments } from '../given-documents.ts';
import { tellDay } from '../tell-time.ts';

const mostTold = 4;

/** Questions about a collection as a whole: what is new in it, and what to make of it. */
export const compareDocuments: Skill = (question, context) => {
  const documents = givenDocuments(question, context);
  if (!documents || documents.length < 2) return undefined;
  const asked = kinds.find(({ asks }) => asks.test(question.text));
  return asked?.tell(documents, question, context);
};

type Tell = (
  documents: readonly DocumentInfo[],
  question: Question,
  context: RequestContext,
) => Answer | undefined;

/**
 * The order decides when several patterns fit: "Compare the latest plans" is answered by
 * `tellNewest`, because "latest" is tested before "compare".
 */
const kinds: readonly { asks: RegExp; tell: Tell }[] = [
  { asks: /\bup-to-date|outdated\b/i, tell: tellAges },
  { asks: /\b(?:recent updates|what(?:[’']s| is) new|catch me up|latest)\b/i, tell: tellNewest },
  { asks: /\bagenda\b/i, tell: writeAgenda },
  { asks: /\bexecutive summary\b/i, tell: writeSummary },
  { asks: /\b(?:compare|disagree|differ)\b/i, tell: tellBoth },
  { asks: /\bshould i know about\b/i, tell: tellNamed },
];

function tellAges(documents: readonly DocumentInfo[], { timeZone }: Question): Answer {
  const sorted = byAge(documents);
  // With two or more dated documents, half of them at most go to each list, so none stands in
  // both. Five give two and two, seven give three and three.
  const count = Math.min(3, Math.floor(sorted.length / 2));
  const newest = sorted.slice(0, count);
  // Reversed so that the document left alone for the longest time comes first.
  const oldest = sorted.slice(-count).reverse();
  const { cited, indexOf } = citeAll([...newest, ...oldest]);
  const list = (from: readonly DocumentInfo[]) =>
    from
      .map(
        (document) =>
          `- ${document.title}, changed ${dayOf(document, timeZone)} [${indexOf(document)}]`,
      )
      .join('\n');
  return {
    text: [
      'The newest:',
      list(newest),
      'Nobody has changed these for the longest time:',
      list(oldest),
    ].join('\n\n'),
    cited,
  };
}

function tellNewest(
  documents: readonly DocumentInfo[],
  question: Question,
  context: RequestContext,
): Answer | undefined {
  // One sentence for each document, newest document first. Those without a date or a passage drop
  // out.
  const told = byAge(documents).flatMap((document) => {
    const [first] = sentencesOf([document], question, context);
    return first ? [first] : [];
  });
  const texts = told.map(({ text }) => text);
  // The first of several equal texts stays, which is the one from the newest document. Texts A, B,
  // A keep places 0 and 1. The cut comes afterwards, so repetitions don't use up the four places.
  const passages = told
    .filter(({ text }, place) => texts.indexOf(text) === place)
    .slice(0, mostTold);
  if (passages.length === 0) return undefined;
  const { cited, indexOf } = cite(passages);
  const lines = passages.map((passage) => {
    const { document, text } = passage;
    return `- **${document.title}** (${dayOf(document, question.timeZone)}): ${text} [${indexOf(passage)}]`;
  });
  return { text: `These have changed last:\n\n${lines.join('\n')}`, cited };
}

function writeAgenda(
  documents: readonly DocumentInfo[],
  question: Question,
  context: RequestContext,
): Answer {
  const { plain, risks, next } = sortOut(sentencesOf(documents, question, context));
  // Risks come before next steps, so they are the last to fall to the limit: three risks leave
  // room for one step.
  const open = [...risks, ...next].slice(0, mostTold);
  const news = plain.slice(0, 2);
  const toRead = byAge(documents.filter(({ body }) => body)).slice(0, 3);
  // The documents to read must stand first, because the list below gets them back by cutting off
  // the first `toRead.length` entries.
  const all = [
    ...toRead.map((document): Passage => ({ document, text: document.title })),
    ...news,
    ...open,
  ];
  const { cited, indexOf } = cite(all);
  const list = (from: readonly Passage[]) =>
    from.map((passage) => `- ${passage.text} [${indexOf(passage)}]`).join('\n');
  return {
    text: [
      '**To read before**',
      list(all.slice(0, toRead.length)),
      '**Where we are** (10 minutes)',
      list(news),
      ...(open.length > 0 ? ['**Open questions** (25 minutes)', list(open)] : []),
      '**Who does what** (10 minutes)',
    ].join('\n\n'),
    cited,
  };
}

/** Only what leaders ask for, in the order in which they ask. */
function writeSummary(
  documents: readonly DocumentInfo[],
  question: Question,
  context: RequestContext,
): Answer | undefined {
  const { plain, decided, risks, next } = sortOut(sentencesOf(documents, question, context));
  // The first plain sentence serves as the goal that opens the summary. Without one there is no
  // summary.
  const [goal, ...others] = plain;
  if (!goal) return undefined;
  // A plain sentence counts as news if it has a digit or comes from the same document as the goal.
  const news = others.filter(({ text, document }) => /\d/.test(text) || document === goal.document);
  const parts: readonly (readonly [string, readonly Passage[]])[] = [
    ['Where we are', news.slice(0, 3)],
    ['Decided', decided.slice(0, 2)],
    ['Risks', risks.slice(0, 2)],
    ['Next', next.slice(0, 2)],
  ];
  const { cited, indexOf } = cite([goal, ...parts.flatMap(([, told]) => told)]);
  const quote = (passage: Passage) => `${passage.text} [${indexOf(passage)}]`;
  // A part without passages loses its heading too.
  const sections = parts.flatMap(([title, told]) =>
    told.length > 0 ? [`**${title}**`, told.map((one) => `- ${quote(one)}`).join('\n')] : [],
  );
  return { text: [quote(goal), ...sections].join('\n\n'), cited };
}

/** Whether texts contradict each other is more than can be told by their words. */
function tellBoth(
  documents: readonly DocumentInfo[],
  question: Question,
  context: RequestContext,
): Answer | undefined {
  // A title has to stand in the question letter for letter, including case. Empty titles are left
  // out first, since every text includes the empty string.
  const named = documents.filter(({ title }) => title && question.text.includes(title));
  const passages = named.flatMap((document) =>
    sentencesOf([document], question, context).slice(0, 2),
  );
  if (named.length < 2 || passages.length === 0) return undefined;
  const { cited, indexOf } = cite(passages);
  const lines = passages.map((passage) => {
    return `- **${passage.document.title}**: ${passage.text} [${indexOf(passage)}]`;
  });
  // Only "compare" gets the plain opening. "Disagree" and "differ" ask for a judgement, so the
  // answer says that it gives none.
  const opening = /\bcompare\b/i.test(question.text)
    ? 'This is what they say:'
    : 'I can’t judge whether they contradict each other. This is what they say:';
  return { text: `${opening}\n\n${lines.join('\n')}`, cited };
}

function tellNamed(
  documents: readonly DocumentInfo[],
  question: Question,
  context: RequestContext,
): Answer | undefined {
  const named = documents.filter(({ title }) => title && question.text.includes(title));
  // The limit holds for all named documents together, so the first of them can take all four
  // places.
  const passages = sentencesOf(named, question, context).slice(0, mostTold);
  if (passages.length === 0) return undefined;
  const { cited, indexOf } = cite(passages);
  return {
    text: passages.map((passage) => `${passage.text} [${indexOf(passage)}]`).join(' '),
    cited,
  };
}

function sentencesOf(
  documents: readonly DocumentInfo[],
  question: Question,
  context: RequestContext,
): Passage[] {
  // Each document is asked for alone, as the only attachment and with an empty question text. So
  // the passages follow the order of the documents, and each document has its own limit of 100.
  const found = documents.flatMap((document) => {
    const message = { ...question.message, attachments: [document] };
    return findPassages({ ...question, text: '', message }, context, 100);
  });
  const isSpoken = ({ spokenAt }: Passage) => spokenAt !== undefined;
  // What is written goes before what is spoken. The grouping below keeps the first passage of each
  // text, so the written source is cited when both say the same.
  const sorted = [...found.filter((one) => !isSpoken(one)), ...found.filter(isSpoken)];
  // Colleagues say in meetings what they have written.
  return [...Map.groupBy(sorted, ({ text }) => text).values()].flatMap(([first]) => first ?? []);
}

/** By headings, or by the names of files that hold nothing else. */
function sortOut(passages: readonly Passage[]) {
  // The title is tested only where a passage has no heading.
  const about = (subject: RegExp) =>
    passages.filter(({ heading, document }) => subject.test(heading ?? document.title));
  // The subjects may overlap: a passage under "Next decisions" stands in both `decided` and
  // `next`.
  const [decided, risks, next] = [about(/deci/i), about(/risk/i), about(/next|^tasks/i)];
  const sorted = new Set([...decided, ...risks, ...next]);
  // A passage under a heading that fits no subject, such as "Budget", is in none of the four
  // lists. The set compares objects, so `next` is copied only after it was filled. "Order cables:
  // state open" becomes "Order cables".
  return {
    plain: passages.filter((one) => !one.heading && !sorted.has(one)),
    decided,
    risks,
    // Lists of tasks have their state in a column.
    next: next.map((one) => ({ ...one, text: one.text.replace(/: state \w+$/, '') })),
  };
}

function byAge(documents: readonly DocumentInfo[]): DocumentInfo[] {
  // A time of zero counts as no date. `filter` makes a new array, so sorting leaves the caller's
  // order alone.
  return documents
    .filter(({ lastUpdatedMs }) => lastUpdatedMs > 0n)
    .sort((one, other) => Number(other.lastUpdatedMs - one.lastUpdatedMs));
}

function dayOf({ lastUpdatedMs }: DocumentInfo, timeZone: string | undefined): string {
  return tellDay(Number(lastUpdatedMs), timeZone);
}

function citeAll(documents: readonly DocumentInfo[]) {
  // Documents are cited as passages with empty text. Each lookup makes a new passage, so it relies
  // on what the passage holds and not on the same object.
  const { cited, indexOf } = cite(documents.map((document) => ({ document, text: '' })));
  return { cited, indexOf: (document: DocumentInfo) => indexOf({ document, text: '' }) };
}
