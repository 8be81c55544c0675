import { create } from '@bufbuild/protobuf';
import { type DocumentInfo, DocumentInfoSchema } from '#schemas/conversation.ts';
import type { Answer, Question } from './answer.ts';

interface Pasted {
  asked: string;
  text: string;
}

const idStart = 'pasted-text-';

/** Mails, logs and tables that stand in a question count as attached to it, and to those that follow. */
export function attachPastedText(question: Question): Question {
  const { text, message, history, draft } = question;
  const isForOthers = message.agentIds.length > 0 || draft.trim() !== '' || isWriting.test(text);
  if (isForOthers) return question;
  const earlierIds = new Set(
    history.flatMap(({ messageType }) =>
      messageType.case === 'userMessage'
        ? messageType.value.attachments.map(({ uuid }) => uuid)
        : [],
    ),
  );
  const added = message.attachments.filter(({ uuid }) => !earlierIds.has(uuid));
  const pasted = splitPasted(text);
  if (pasted) {
    const attachments = [...added, toDocument(pasted, history.length)];
    // In other languages, too.
    const agentIds = isSummary.test(pasted.asked) ? ['summarize'] : [];
    return { ...question, text: pasted.asked, message: { ...message, attachments, agentIds } };
  }
  const earlier = pastedBefore(question);
  if (earlier.length === 0 || added.length > 0 || message.stackIdScope) return question;
  const attachments = [...message.attachments, ...earlier];
  return { ...question, message: { ...message, attachments } };
}

/** What was pasted into earlier questions of the chat. */
export function pastedBefore({ history }: Pick<Question, 'history'>): DocumentInfo[] {
  return history.flatMap(({ messageType }, place) => {
    const pasted =
      messageType.case === 'userMessage' ? splitPasted(messageType.value.text) : undefined;
    return pasted ? toDocument(pasted, place) : [];
  });
}

/** The user has the text before them: no source leads there. */
export function withoutPastedSources(answer: Answer): Answer {
  const { text, cited = [] } = answer;
  const isPasted = ({ uuid }: DocumentInfo) => uuid.startsWith(idStart);
  const marks = new Set(cited.filter(isPasted).map(({ index }) => `[${index}]`));
  if (marks.size === 0) return answer;
  return {
    ...answer,
    text: text.replace(/ ?(\[\d+\])/g, (mark, name) => (marks.has(name) ? '' : mark)),
    cited: cited.filter((document) => !isPasted(document)),
    followUps: [],
  };
}

function toDocument({ text }: Pasted, place: number): DocumentInfo {
  return create(DocumentInfoSchema, { uuid: `${idStart}${place}`, title: 'Your text', body: text });
}

const isWriting = /^\W*(?:please )?(?:answer|draft|reply|rewrite|translate|write)\b/i;
const isSummary = /\bsummar|\bkey points\b|résum|要約/i;
const isQuestion = /[?？]\s*$|^\W*(?:how|what|when|where|which|who|why)\b/i;
/** Fewer words say more about the question itself. */
const fewestWords = 12;

/** The question stands before the text, in its first line or up to a colon, or after it. */
function splitPasted(whole: string): Pasted | undefined {
  const message = whole.trim();
  const split =
    /^([^\n]{3,300})\n(.+)$/s.exec(message) ?? /^([^:\n]{3,150}:)\s+(.+)$/s.exec(message);
  const [, first = '', rest = ''] = split ?? [];
  const end = message.lastIndexOf('\n');
  const found = [
    { asked: first, text: rest },
    { asked: message.slice(end + 1), text: message.slice(0, Math.max(0, end)) },
  ].find(({ asked, text }) => (isSummary.test(asked) || isQuestion.test(asked)) && isText(text));
  return found
    ? { asked: found.asked.replace(/\s*[:：]\s*$/, ''), text: found.text.trim() }
    : undefined;
}

/** Several questions are no text. */
function isText(text: string): boolean {
  const hasStatement = text.split('\n').some((line) => line.trim() && !isQuestion.test(line));
  return hasStatement && (text.match(/[\p{L}\p{N}]+/gu) ?? []).length >= fewestWords;
}
