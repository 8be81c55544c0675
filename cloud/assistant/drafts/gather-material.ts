import type { RequestContext } from '../../request-context.ts';
import type { Question } from '../answer.ts';
import { investigate } from '../find-passages.ts';
import { type Material, materialOf } from '../project-material.ts';
import { findNamed, readQuestion } from '../read-question.ts';
import { speaksOf, wordsOf } from '../words.ts';
import { greeting } from './fill-template.ts';

/** Of a project everything that matters, of other subjects what is said about them. */
export function gatherMaterial(
  subject: string,
  question: Question,
  context: RequestContext,
): Material {
  const { project, topic, words } = readQuestion({ ...question, text: subject || question.text });
  // "The price of the HX-200" is no project that has to do with prices.
  const isOther = project && !findNamed(words) && [...words].some((word) => isNumber.test(word));
  const about = (isOther ? undefined : project) ?? topic;
  if (about && question.message.attachments.length === 0) return materialOf(about, context);
  // Whom it goes to is no subject.
  const isNamed = subject !== '' || question.message.attachments.length > 0;
  const found = isNamed ? investigate({ ...question, text: subject }, context, 5) : undefined;
  // As they are written: "heat" would be corrected to "head", and heads of operations have nothing to do with pumps.
  const names = wordsOf(subject);
  const news = (found?.passages ?? []).filter(({ document, heading = '', text }) => {
    // Who takes care of an issue is no news to others.
    if (document.brandedType === 'issue') return false;
    if (question.message.attachments.length > 0) return !greeting.test(text) && !regards.test(text);
    // Neither is "state open".
    if (document.title === 'Tasks.csv') return false;
    // The draft may go to a customer. What is said of a contract has nothing to do with one for maintenance.
    const { title, parent } = document;
    const spoken = wordsOf(`${parent?.displayName ?? ''} ${title} ${heading} ${text}`);
    return [...names].every((name) => speaksOf(spoken, name));
  });
  const [source] = question.message.attachments;
  const name = source?.title.replace(/\.\w{2,5}$/, '');
  return { ...(name && { name }), news, decisions: [], risks: [], tasks: [] };
}

/** The end of somebody else's letter. */
const regards =
  /^(?:(?:best|kind|warm|with best) regards|talk soon|cheers|sincerely|yours)\b.{0,40}$/i;

/** But no year: "the budget of 2027" is the budget. */
const isNumber = /^(?!(?:19|20)\d\d$)\d+$/;
