/*
 * Answers a question with sentences from the documents that fit it, each marked with the number of
 * its source. The passages and what was understood of the question come from one call, and cite
 * numbers the sources before any line is written. When the question names an author, the passages
 * are grouped by source; otherwise the best one leads and the rest follow as a list. Without a
 * passage, the same findings shape a refusal. The small helpers return an empty string when they
 * have nothing to tell, and their callers leave that part out.
 */
import { capitalize } from '#runtime/text/capitalize.ts';
import type { DocumentInfo } from '#schemas/conversation.ts';
import type { RequestContext } from '../../request-context.ts';
import type { Answer, Question, Skill } from '../answer.ts';
import { describePictures } from '../describe-pictures.ts';
import { cite, type Findings, investigate, type Passage } from '../find-passages.ts';
import { tellDay } from '../tell-time.ts';
import { endSentence } from '../words.ts';

/** What the assistant does when it knows nothing better: it quotes what fits the question. */
export const quoteDocuments: Skill = (question, context) => {
  const findings = investigate(question, context, question.model === 'tide-small' ? 2 : 4);
  const { passages, wanted, corrected } = findings;
  const [best, ...others] = passages;
  if (!best) return tellNothingFound(question, findings, context);
  const { cited, indexOf } = cite(passages);
  const quote = (passage: Passage) => `${endSentence(passage.text)} [${indexOf(passage)}]`;
  const opening = openingOf(question, context);
  // For an author, sentences with the same source number share one line, so that the day and place
  // of a document are told once. Two passages of source 1 and one of source 2 make two lines.
  const lines = wanted.author
    ? [
        `${wanted.author.name} wrote:`,
        listOf(
          Array.from(Map.groupBy(passages, indexOf), ([index, said]) => {
            // A group holds at least one passage, so the fallback to the best one only satisfies
            // the type.
            const document = said[0]?.document ?? best.document;
            const day = tellDay(Number(document.lastUpdatedMs), question.timeZone);
            const when = [day, placeOf(document)].filter(Boolean).join(' ');
            const words = said.map(({ text }) => text).join(' ');
            return `${capitalize(when)}: “${words}” [${index}]`;
          }),
        ),
      ]
    : [
        [quote(best), tellOrigin(best.document, question.timeZone)].filter(Boolean).join(' '),
        ...(others.length > 0 ? ['Also:', listOf(others.map(quote))] : []),
      ];
  // Optional parts are spread as empty arrays, so a missing opening leaves no blank paragraph
  // behind.
  return {
    text: [
      ...(corrected ? [`I looked for “${corrected}”.`] : []),
      ...(opening ? [opening] : []),
      ...lines,
    ].join('\n\n'),
    cited,
    followUps: followUpsOf(findings, question),
  };
};

/**
 * The order of the cases matters: a description of attached pictures goes before a refusal, then
 * come attachments, then a topic, and only then the general answer.
 */
function tellNothingFound(
  question: Question,
  { wanted }: Findings,
  context: RequestContext,
): Answer {
  const { attachments } = question.message;
  const pictures = describePictures(attachments);
  if (pictures) return pictures;
  const when = wanted.period ? ` ${wanted.period.name}` : '';
  // The name of the period is cut out first, because it is added again after the subject.
  // Otherwise “about the launch last week” could name the week twice.
  const subject = subjectOf(question.text.replace(when, ''));
  if (attachments.length > 0) {
    // Passages without text still give the attachments their place among the sources, though
    // nothing is quoted.
    const { cited } = cite(attachments.map((document) => ({ document, text: '' })));
    const text = `Your sources say nothing about ${subject || 'that'}. Ask me to summarize them to see what is in them.`;
    return { text, isRefusal: true, cited, followUps: ['Summarize them'] };
  }
  if (wanted.topic) {
    return {
      text: `Nobody has written about that in ${wanted.topic.name}.`,
      isRefusal: true,
      followUps: [`What is new in ${wanted.topic.name}?`],
    };
  }
  const nothing = wanted.author
    ? `${wanted.author.name} has written nothing${subject && ` about ${subject}`}${when}`
    : `I found nothing${subject && ` about ${subject}`}${when}`;
  return {
    text: `${nothing}, ${context.user.givenName}, at least not in the apps that I can read. Try other words, or add a source that could say more.`,
    isRefusal: true,
    followUps: ['What did I miss since yesterday?', 'What can you do?'],
  };
}

/** What the question is about, in the user's own words. */
function subjectOf(text: string): string {
  // Takes what follows the preposition up to the end, without closing punctuation: “What did Maya
  // say about the launch?” gives “the launch”. Fewer than 3 or more than 80 characters do not
  // match, and the refusal then leaves the subject out.
  const [, about] = /\b(?:about|regarding|on)\s+(.{3,80}?)[.?!\s]*$/is.exec(text) ?? [];
  return about ? `“${about}”` : '';
}

/** Who has said it, and when: people trust what they can ask back about. */
function tellOrigin(document: DocumentInfo, timeZone: string | undefined): string {
  const { sender, lastUpdatedMs } = document;
  const place = placeOf(document);
  if (!sender?.displayName || !place) return '';
  return `${sender.displayName} wrote this ${place} ${tellDay(Number(lastUpdatedMs), timeZone)}.`;
}

function placeOf({ channel, connectorInfo }: DocumentInfo): string {
  if (channel?.name) return `in #${channel.name}`;
  return connectorInfo?.connectorName === 'gmail' ? 'in an e-mail' : '';
}

function followUpsOf({ passages, wanted }: Findings, { message }: Question): string[] {
  if (message.attachments.length > 0) {
    return message.attachments.slice(0, 3).map(({ title }) => `Summarize ${title}`);
  }
  // The project in the question wins over the parent of the best passage's document.
  const project = wanted.project?.name ?? passages[0]?.document.parent?.displayName;
  if (!project) return [];
  const more = [
    ['lead', `Who leads ${project}?`],
    ['risk', `What are the risks of ${project}?`],
    ['decid', `What was decided about ${project}?`],
    ['', `Write an e-mail about ${project}`],
  ] as const;
  // A follow-up whose key is among the words of the question is skipped, as it has just been
  // asked. With “risk” there, the lead, the decisions and the e-mail remain; with none of the
  // keys, the cut to three drops the e-mail.
  return more.flatMap(([word, text]) => (wanted.words.has(word) ? [] : text)).slice(0, 3);
}

/** Models and agents have ways of their own, so that users see who answers. */
function openingOf({ model, message }: Question, { store, user }: RequestContext): string {
  // Only the first agent counts. If it has no title in the user's records, the model decides the
  // opening.
  const [id = ''] = message.agentIds;
  const agent = store.records<{ title?: string }>('agent', user.accountId).get(id)?.value.title;
  if (agent) return `This is what the agent “${agent}” found:`;
  if (model === 'tide-small') return 'In short:';
  return model === 'estuary-1' ? 'Here is what your team has written about it:' : '';
}

function listOf(lines: readonly string[]): string {
  return lines.map((line) => `- ${line}`).join('\n');
}
