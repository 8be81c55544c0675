import type { RequestContext } from '../../request-context.ts';
import type { Question } from '../answer.ts';
import { investigate } from '../find-passages.ts';
import { type Material, materialOf } from '../project-material.ts';
import { readQuestion } from '../read-question.ts';
import { speaksOf, wordsOf } from '../words.ts';

/** Of a project everything that matters, of other subjects what is said about them. */
export function gatherMaterial(
  subject: string,
  question: Question,
  context: RequestContext,
): Material {
  const { project, topic } = readQuestion({ ...question, text: subject || question.text });
  const about = project ?? topic;
  if (about && question.message.attachments.length === 0) return materialOf(about, context);
  // Whom it goes to is no subject.
  const isNamed = subject !== '' || question.message.attachments.length > 0;
  const found = isNamed ? investigate({ ...question, text: subject }, context, 5) : undefined;
  const names = [...wordsOf(found?.corrected ?? subject)].filter((word) => /\p{L}/u.test(word));
  const news = (found?.passages ?? []).filter(({ document, heading = '', text }) => {
    // Who takes care of an issue is no news to others.
    if (document.brandedType === 'issue') return false;
    if (question.message.attachments.length > 0 || names.length === 0) return true;
    // "In 9 weeks" has nothing to do with a "Zorgon 9", and the draft may go to a customer.
    const words = wordsOf(`${document.title} ${heading} ${text}`);
    return names.some((name) => speaksOf(words, name));
  });
  return { news, decisions: [], risks: [], tasks: [] };
}
