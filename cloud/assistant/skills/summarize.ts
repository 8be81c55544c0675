import { Connections } from '../../apps/connections.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Answer, Question, Skill } from '../answer.ts';
import { describePictures } from '../describe-pictures.ts';
import { cite, findPassages, toDocumentInfo } from '../find-passages.ts';
import { readQuestion } from '../read-question.ts';

/** The first and the weightiest sentences of what is attached, or of a document that is named. */
export const summarize: Skill = (question, context) => {
  const { agentIds, attachments } = question.message;
  const isAsked = agentIds.includes('summarize') || /\bsummar/i.test(question.text);
  if (!isAsked) return undefined;
  if (attachments.length > 0) return tellInShort(question, attachments.length);
  // What is called like that, whatever else speaks of it.
  const { words } = readQuestion(question);
  const title = question.text.replace(/^.*?\bsummar\w+\s*(?:of\s+)?/i, '').replace(/[.!?]+$/, '');
  if (words.size === 0 || !title) return undefined;
  const apps = new Connections(context).searchableTypes();
  const [named] = new Workspace(context.store)
    .search(title, { apps, in: 'title', limit: 5 })
    .map(({ item }) => item)
    .filter((item) => item.title.toLowerCase() === title.toLowerCase());
  if (!named) return undefined;
  const document = toDocumentInfo(named, context);
  return tellInShort({ ...question, message: { ...question.message, attachments: [document] } }, 2);

  function tellInShort(asked: Question, count: number): Answer {
    const passages = findPassages({ ...asked, text: '' }, context, 2 * Math.max(2, count));
    if (passages.length === 0) {
      return (
        describePictures(asked.message.attachments) ?? {
          text: 'There is no text in it that I could summarize.',
        }
      );
    }
    // Cards show no more than this.
    if (/270 characters/.test(question.text)) {
      const text = passages.map((passage) => passage.text).join(' ');
      return { text: text.length > 270 ? `${text.slice(0, 266).trimEnd()}…` : text };
    }
    const { cited, indexOf } = cite(passages);
    return {
      text: passages.map((passage) => `${passage.text} [${indexOf(passage)}]`).join(' '),
      cited,
      followUps: ['Who works on this?', 'What are the next steps?', 'Write an e-mail about it'],
    };
  }
};
