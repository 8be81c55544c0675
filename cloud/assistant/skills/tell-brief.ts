import type { Question, Skill } from '../answer.ts';

const asksForFirst = /\b(?:first|priorit\w+|important|urgent|need|attention|brief|today)\b/i;

const isBrief = ({ uuid }: { uuid: string }) => uuid === 'daily-brief';

/** What stands at the top of the day's brief, which clients send along with questions about it. */
export const tellBrief: Skill = ({ text, message }) => {
  const brief = message.attachments.find(isBrief);
  if (!brief || !asksForFirst.test(text)) return undefined;
  const lines = brief.body.split('\n').filter((line) => line.startsWith('- '));
  if (lines.length === 0) return undefined;
  return {
    text: `This comes first today:\n\n${lines.slice(0, 3).join('\n')}`,
    followUps: ['When is my next meeting?', 'What are my tasks?'],
  };
};

/** Other questions are about everything that the user can find. */
export function withoutBrief(question: Question): Question {
  const { message } = question;
  if (!message.attachments.some(isBrief)) return question;
  const attachments = message.attachments.filter((document) => !isBrief(document));
  return { ...question, message: { ...message, attachments } };
}
