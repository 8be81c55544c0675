import type { Skill } from '../answer.ts';
import { cite, findPassages } from '../find-passages.ts';

/** What the assistant does when it knows nothing better: it quotes what fits the question. */
export const quoteDocuments: Skill = (question, context) => {
  const passages = findPassages(question, context);
  const { givenName } = context.user;
  if (passages.length === 0) {
    return {
      text: `I found nothing about that, ${givenName}. Attach a document that could say more, or ask me about a project.`,
      followUps: ['What did I miss since yesterday?'],
    };
  }
  const { cited, indexOf } = cite(passages);
  const isAttached = question.message.attachments.length > 0;
  return {
    text: [
      isAttached ? 'This is what your documents say:' : 'This is what I found:',
      '',
      ...passages.map((passage) => `- ${passage.text} [${indexOf(passage)}]`),
    ].join('\n'),
    cited,
    followUps: cited.slice(0, 3).map(({ title }) => `Summarize ${title}`),
  };
};
