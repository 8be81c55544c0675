import type { RequestContext } from '../../request-context.ts';
import type { Question } from '../answer.ts';
import { findPassages } from '../find-passages.ts';
import { type Material, materialOf } from '../project-material.ts';
import { readQuestion } from '../read-question.ts';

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
  const asked = { ...question, text: subject };
  const news = (isNamed ? findPassages(asked, context, 5) : []).filter(
    // Who takes care of an issue is no news to others.
    ({ document }) => document.brandedType !== 'issue',
  );
  return { news, decisions: [], risks: [], tasks: [] };
}
