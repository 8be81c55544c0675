/*
 * Splits a question at its joining words and answers only if each part names a project and no
 * author, app or period. The goal and news of those projects are gathered, cited together and told
 * project by project. Anything else gives undefined.
 */
import type { Skill } from '../answer.ts';
import { cite, type Passage } from '../find-passages.ts';
import { materialOf } from '../project-material.ts';
import { readQuestion } from '../read-question.ts';
import { tellDay } from '../tell-time.ts';

/** Where projects stand, when the question names nothing else: "What is new in Atlas and Beacon?" */
export const tellState: Skill = (question, context) => {
  const { text, message, timeZone } = question;
  if (message.attachments.length > 0 || message.stackIdScope) return undefined;
  // “Compare Atlas with Beacon” becomes “Atlas” and “Beacon”. Blank parts have to go, since the
  // number of parts is compared below.
  const parts = text
    .replace(/\b(?:compare|difference between)\b/i, ' ')
    .split(/\b(?:and|or|vs|with)\b/i)
    .filter((part) => part.trim());
  const projects = parts.flatMap((part) => {
    const { project, author, app, period } = readQuestion({ ...question, text: part });
    return project && !author && !app && !period ? project : [];
  });
  // A part adds one project or nothing. “Atlas and the price” has two parts but one project, so it
  // isn't answered here.
  const isWhole = projects.length === parts.length;
  if (projects.length === 0 || !isWhole) return undefined;
  // A project named twice is told once.
  const materials = [...new Set(projects)].map((project) => materialOf(project, context));
  const told = materials.flatMap(({ goal, news }) => [...(goal ? [goal] : []), ...news]);
  if (told.length === 0) return undefined;
  const { cited, indexOf } = cite(told);
  const tellNews = (passage: Passage) => {
    const { sender, lastUpdatedMs } = passage.document;
    // Files have none.
    const who = sender ? `${sender.displayName}, ` : '';
    const day = tellDay(Number(lastUpdatedMs), timeZone);
    return `- ${passage.text} (${who}${day}) [${indexOf(passage)}]`;
  };
  const paragraphs = materials.flatMap(({ name, goal, news }) => [
    ...(goal ? [`**${name}**: ${goal.text} [${indexOf(goal)}]`] : []),
    ...(news.length > 0 ? ['The latest from the team:', news.map(tellNews).join('\n')] : []),
  ]);
  return {
    text: paragraphs.join('\n\n'),
    cited,
    followUps: ['Who leads it?', 'What are the risks?', 'When do we meet about it?'],
  };
};
