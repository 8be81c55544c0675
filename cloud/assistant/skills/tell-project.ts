/*
 * Answers questions for the risks, the decisions or the next steps of one project from the
 * material collected about it. The words of the question are split into those that name an aspect
 * and the others, which must all belong to the name of the project. Whatever asks for more is
 * declined. If there is no material, the answer comes from askForApps.
 */
import type { Skill } from '../answer.ts';
import { askForApps } from '../missing-apps.ts';
import { itemsOf, materialOf } from '../project-material.ts';
import { findNamed, findProject, readQuestion } from '../read-question.ts';
import { wordsOf } from '../words.ts';
import { answerWith } from '../work/answer-with.ts';

/** What people ask about a single project, and the part of what is known that answers it. */
const aspects = [
  {
    words: wordsOf('risks'),
    part: 'risks',
    opening: 'This could go wrong with {project}:',
    question: 'What are the risks of {project}?',
  },
  {
    words: wordsOf('decisions'),
    part: 'decisions',
    opening: 'This was decided about {project}:',
    question: 'What was decided about {project}?',
  },
  {
    words: wordsOf('steps tasks'),
    part: 'tasks',
    opening: 'These are the next steps of {project}:',
    question: 'What are the next steps of {project}?',
  },
] as const;

/** Who does is written in a sentence of the plan, which is quoted. */
const leadWords = wordsOf('leads');

/** Risks, decisions or next steps of one project, when the question asks for nothing else. */
export const tellProject: Skill = (question, context) => {
  const { message } = question;
  const { words, topic, author, app, period } = readQuestion(question);
  const isNarrowed = author !== undefined || app !== undefined || period !== undefined;
  // An author, an app or a period narrows the question in a way that the collected material does
  // not reflect.
  if (message.attachments.length > 0 || message.stackIdScope || isNarrowed) return undefined;
  // The first aspect in the list wins. If the question also names a second, that word stays among
  // the others and makes isForMore true, so the question is declined.
  const aspect = aspects.find((one) => [...words].some((word) => one.words.has(word)));
  const isForLead = [...words].some((word) => leadWords.has(word));
  if (!aspect && !isForLead) return undefined;
  const asked = aspect?.words ?? leadWords;
  const others = new Set([...words].filter((word) => !asked.has(word)));
  // When only the aspect is named, the topic of the question stands in for the project.
  const project = others.size > 0 ? (findNamed(others) ?? findProject(others)) : topic;
  const isForMore = [...others].some((word) => !wordsOf(project?.name ?? '').has(word));
  if (!project || isForMore) return undefined;
  if (!aspect) {
    // A sentence with “leads” can be quoted, so the question is declined here; only without one
    // does it ask for apps.
    const isWritten = itemsOf(project, context).some(({ body }) => / leads /.test(body));
    return isWritten ? undefined : askForApps(context);
  }
  const told = materialOf(project, context)[aspect.part].map((passage) => {
    return { text: passage.text, passage };
  });
  const followUps = [
    'Who leads {project}?',
    ...aspects.filter((one) => one !== aspect).map((one) => one.question),
    'Write an e-mail about {project}',
  ];
  // The replacement is a function, so that a dollar sign in a project name is taken literally.
  const name = (text: string) => text.replace('{project}', () => project.name);
  // The lead, the two other aspects and the e-mail make exactly four; the cut matters once an
  // aspect is added.
  const answer = answerWith(name(aspect.opening), told, followUps.map(name).slice(0, 4));
  return answer ?? askForApps(context);
};
