import type { Skill } from '../answer.ts';
import { cite, findPassages } from '../find-passages.ts';

/** The first and the weightiest sentences of what is attached. */
export const summarize: Skill = (question, context) => {
  const { agentIds, attachments } = question.message;
  const isAsked = agentIds.includes('summarize') || /\bsummar/i.test(question.text);
  if (!isAsked || attachments.length === 0) return undefined;
  const passages = findPassages({ ...question, text: '' }, context, 2 * attachments.length);
  if (passages.length === 0) return { text: 'There is no text in it that I could summarize.' };
  // Cards show no more than this.
  const isShort = /270 characters/.test(question.text);
  if (isShort) {
    const text = passages.map((passage) => passage.text).join(' ');
    return { text: text.length > 270 ? `${text.slice(0, 266).trimEnd()}…` : text };
  }
  const { cited, indexOf } = cite(passages);
  return {
    text: passages.map((passage) => `${passage.text} [${indexOf(passage)}]`).join(' '),
    cited,
    followUps: ['Who works on this?', 'What are the next steps?', 'Write an e-mail about it'],
  };
};
