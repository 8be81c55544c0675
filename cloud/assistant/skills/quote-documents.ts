import type { Question, Skill } from '../answer.ts';
import { cite, findPassages } from '../find-passages.ts';

/** What the assistant does when it knows nothing better: it quotes what fits the question. */
export const quoteDocuments: Skill = (question, context) => {
  const passages = findPassages(question, context, question.model === 'tide-small' ? 2 : 4);
  const { givenName } = context.user;
  if (passages.length === 0) {
    return {
      text: `I found nothing about that, ${givenName}. Attach a document that could say more, or ask me about a project.`,
      followUps: ['What did I miss since yesterday?'],
    };
  }
  const { cited, indexOf } = cite(passages);
  return {
    text: [
      openingOf(question),
      '',
      ...passages.map((passage) => `- ${passage.text} [${indexOf(passage)}]`),
    ].join('\n'),
    cited,
    followUps: cited.slice(0, 3).map(({ title }) => `Summarize ${title}`),
  };
};

/** Models and agents have ways of their own, so that users see who answers. */
function openingOf({ model, message }: Question): string {
  const [agent] = message.agentIds;
  if (agent) return `This is what the agent “${agent}” found:`;
  if (model === 'tide-small') return 'In short:';
  if (model === 'estuary-1') return 'Here is what your team has written about it:';
  const isAttached = message.attachments.length > 0;
  return isAttached ? 'This is what your documents say:' : 'This is what I found:';
}
