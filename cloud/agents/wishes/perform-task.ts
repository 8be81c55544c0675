/*
 * Turns an agent's instructions and wish into a function that answers one question at a time. The
 * rules are read once, then each question passes a chain of early returns: outcomes, asides to
 * look up, a greeting, and at last the agent's own task, told from projects. What can't be told
 * that way goes to the lookup, which tries drafts, the assistant, a narrower search and then what
 * the projects have to tell. One list of patterns decides throughout what counts as the user's own
 * work.
 */
import { capitalize } from '#runtime/text/capitalize.ts';
import type { Answer, Question } from '../../assistant/answer.ts';
import { answerInEnglish } from '../../assistant/answer-question.ts';
import { intoEnglish } from '../../assistant/into-english.ts';
import { projectsOf } from '../../assistant/project-material.ts';
import type { RequestContext } from '../../request-context.ts';
import type { StoredVersion } from '../agent-record.ts';
import { understandInstructions } from '../instruction-language.ts';
import { draftReplies } from './draft-replies.ts';
import { hearOutcome } from './hear-outcome.ts';
import { readRules } from './read-rules.ts';
import { type Aspect, forReaders, readTask, type Task, toOrder } from './read-task.ts';
import { tellProjects } from './tell-projects.ts';

/**
 * What an agent answers: it does the task of its instructions, or what its user asks besides. Without a language
 * model it understands what can be told of projects, people, meetings and tasks; all else is looked up.
 */
export function performTask({ instructions, wish }: Pick<StoredVersion, 'instructions' | 'wish'>) {
  // Read once and shared by every question that the returned function answers, so nothing below
  // may change these rules.
  const rules = readRules(understandInstructions(instructions), wish);
  const lookUp = (text: string, question: Question, context: RequestContext) =>
    lookUpText(text, question, context, rules.leftOut.aspects);
  return (question: Question, context: RequestContext): Answer => {
    const heard = hearOutcome(question);
    if (heard) return answerInEnglish(heard, context);
    const { message, history, timeZone } = question;
    const input = intoEnglish(message.text.trim());
    const asked = readTask(input || rules.task, timeZone);
    // An empty message asks for the agent's own task and is never an aside. Other input is one
    // when something specific remains in it, or when it concerns the user's own work.
    const isAside = input !== '' && (asked.specific !== '' || isOwnWork(asked.text));
    // Words like "it" point back to earlier talk, so they count only when there is a history.
    const isAboutTalk = history.length > 0 && /\b(?:it|its|they|them|that|this)\b/i.test(input);
    if (message.attachments.length > 0 || isAside || isAboutTalk) {
      return lookUp(input || rules.task, question, context);
    }
    // "Always say hello!" yields "hello" and is answered with "Hello.": the closing mark is
    // dropped and a full stop put in its place.
    const greeting = /^(?:(?:only|just|always) )*say (.{1,200}?)[.!]?$/i.exec(asked.text)?.[1];
    if (greeting) return { text: `${capitalize(greeting)}.` };
    const own = input ? readTask(rules.task, timeZone) : asked;
    const task = input ? narrow(own, asked) : own;
    if (isOwnWork(task.text) || (task.specific && !isAboutProjects(task))) {
      return lookUp(task.text, question, context);
    }
    const { leftOut } = rules;
    const all = [...new Set([...task.aspects, ...rules.alsoTell])];
    const wanted = all.filter((aspect) => !leftOut.aspects.includes(aspect));
    const isFirst = (aspect: Aspect) => Number(rules.first.includes(aspect));
    // The sort is stable, so only preferred aspects move: news, risks, tasks with risks first
    // becomes risks, news, tasks.
    const aspects = wanted.toSorted((one, other) => isFirst(other) - isFirst(one));
    // Projects that the task or the question names win over those the rules limit the agent to.
    const about = rules.only.length > 0 && task.projects.length === 0 ? rules.only : task.projects;
    const told = tellProjects(
      {
        ...task,
        aspects: aspects.length > 0 ? aspects : ['news'],
        projects: about.filter((project) => !leftOut.projects.includes(project)),
        leftOut: [...(task.leftOut ?? []), ...leftOut.projects],
      },
      { most: rules.mostLines, timeZone },
      context,
    );
    // This holds for an empty list too, which matches the fallback to news above. When other
    // aspects were wanted, the lookup gets its turn instead.
    if (!told && task.period && aspects.every((aspect) => aspect === 'news')) {
      const place = task.projects.length === 1 ? task.projects[0]?.name : 'your projects';
      return { text: `Nobody has written anything new in ${place} ${task.period.name}.` };
    }
    if (!told) return lookUp(task.text, question, context);
    const isForQuestions = !input && /^answer\b/i.test(task.text);
    return isForQuestions
      ? { ...told, text: `Ask me what you want to know.\n\n${told.text}` }
      : told;
  };
}

/** Names the projects and what to tell of them: other words say how. Questions and names ask for more than that. */
function isAboutProjects({ text, projects, aspects, specific }: Task): boolean {
  const isPointed = /\b(?:how (?:long|many|much|often)|when|where|why)\b/i.test(text);
  // A capital letter in what is left over hints at a name, and then the projects alone would not
  // answer the question.
  return projects.length > 0 && aspects.length > 0 && !isPointed && !/\p{Lu}/u.test(specific);
}

/** Whether an agent can do it without being asked what is meant. */
export function isUnderstood(wish: string): boolean {
  const { text, projects, aspects } = readTask(wish);
  return projects.length > 0 || aspects.length > 0 || isOwnWork(text);
}

/** "Only Atlas" and "since Friday" ask for the same task, about less. */
function narrow(task: Task, { text, projects, aspects, period }: Task): Task {
  // Spreading false adds nothing, so each part changes only if the question brings one. New
  // aspects also bring their text and clear what was specific, except behind a leading "only",
  // where the task keeps its own.
  return {
    ...task,
    ...(aspects.length > 0 && !/^only\b/i.test(text) && { aspects, text, specific: '' }),
    ...(projects.length > 0 && { projects }),
    ...(period && { period }),
  };
}

/** Questions about the user, and texts to write: the assistant's skills know how. */
const ownWork: readonly { pattern: RegExp; asks?: string }[] = [
  { pattern: /^(?:write|draft|compose|reply)\b/i },
  {
    pattern:
      /\b(?:unanswered|unread|I owe|my (?:inbox|e-?mails?|mails?)|(?:needs?|wants?) my attention|plan my day|my priorities|waits? for me|waiting for me)\b/i,
    asks: 'What needs my attention today?',
  },
  {
    pattern: /\bmy (?:\w+ )?(?:tasks?|to-?dos?|to-?do list|issues?|tickets?|deadlines?)\b/i,
    asks: 'What are my tasks?',
  },
  {
    pattern:
      /^(?:prepare|brief|get)\b.*\b(?:meetings?|calls?|appointments?)\b|\b(?:next|today[’']s|upcoming) (?:meetings?|calls?)\b|\bmeetings (?:I have|today|tomorrow)\b/i,
    asks: 'Prepare me for my next meeting',
  },
  {
    pattern: /\bmy (?:meetings|calendar|agenda|appointments|schedule)\b/i,
    asks: 'What meetings do I have this week?',
  },
];

function isOwnWork(text: string): boolean {
  return findOwnWork(text) !== undefined;
}

function findOwnWork(text: string) {
  // Whatever is longer brings its own text along.
  const beginning = text.slice(0, 400);
  // The first match wins, so order matters: "Prepare my meetings" fits both meeting patterns and
  // gets the question of the earlier one. Without a g flag the patterns keep no position between
  // calls.
  return ownWork.find(({ pattern }) => pattern.test(beginning));
}

function lookUpText(
  text: string,
  question: Question,
  context: RequestContext,
  unwanted: readonly Aspect[],
): Answer {
  const order = toOrder(text);
  const replies = draftReplies(order, question, context);
  if (replies) return replies;
  const known = findOwnWork(order);
  const ask = (words: string) => answerInEnglish({ ...question, text: words }, context);
  // A known kind of own work is asked in its standard words. Texts to write have none, so the
  // order itself is asked.
  const answer = ask(known?.asks ?? order.replace(forReaders, ''));
  // Runs have no place for a document beside them.
  if (answer.draft !== undefined) {
    const { draft, agentId: _, ...others } = answer;
    const headings = unwanted.flatMap((aspect) => sections[aspect] ?? []);
    // The lookahead leaves each heading with its section. The line break in the comparison demands
    // the whole heading, so "## Risks ahead" stays when "## Risks" goes.
    const kept = draft.split(/\n\n(?=## )/).filter((section) => {
      return !headings.some((heading) => section.startsWith(`## ${heading}\n`));
    });
    return { ...others, text: kept.join('\n\n') };
  }
  // What users want to know of their own work lies in an app of theirs.
  if (!isNothing(answer) || (known && answer.missingApps)) return answer;
  const { specific, projects, leftOut = [], aspects } = readTask(text, question.timeZone);
  // A second search with only the specific words, made after the full order found nothing. Without
  // such words the first answer stands.
  const found = specific ? ask(specific) : answer;
  if (!isNothing(found)) return found;
  const isTold = projects.length > 0 && aspects.length > 0;
  const latest = tellProjects(
    { projects, leftOut, aspects: isTold ? aspects : ['news'], isForAll: false },
    { most: projectsOf(context.user).length, timeZone: question.timeZone },
    context,
  );
  // Whole pages of instructions say nothing to who reads the answer.
  const nothing =
    specific && specific.length < 100
      ? `Your team has written nothing about “${specific}” yet.`
      : 'Your team has written nothing about that yet.';
  return latest ? { ...latest, text: `${nothing}\n\n${latest.text}` } : found;
}

/** What drafts call their parts. */
const sections: Readonly<Partial<Record<Aspect, string>>> = {
  news: 'Where we are',
  decisions: 'Decided',
  risks: 'Risks',
  tasks: 'Next steps',
};

/**
 * Empty answers are known by their opening words alone, so rewording such an answer elsewhere
 * means changing this pattern too.
 */
function isNothing({ text, isRefusal }: Answer): boolean {
  return (
    isRefusal ||
    /^(?:I (?:found nothing|looked for|can[’']t|have no answer)|Nobody has written)/.test(text)
  );
}
