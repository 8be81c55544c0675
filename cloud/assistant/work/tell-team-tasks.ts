/*
 * Tells how the tasks in the user's projects stand: open, finished, in the hands of colleagues,
 * long untouched, or counted by project. The functions start from tasksOf, choose by status
 * through isOpen and isUnderWay, and hand their lines to answerWith, which gives undefined when
 * there are none. A task's author is told as the one who works on it.
 */
import type { RequestContext } from '../../request-context.ts';
import type { WorkspaceItem } from '../../workspace/generate-items.ts';
import type { Answer, Question } from '../answer.ts';
import { tellDay } from '../tell-time.ts';
import { answerWith, ownItems, type Told, taskOf, tellItem } from './answer-with.ts';

const week = 7 * 24 * 60 * 60_000;
const mostTasks = 8;
const followUps = ['What are my tasks?', 'What comes next in my projects?'];

/** Who does what in the user's projects. */
export function tellOpenTasks(_: Question, context: RequestContext): Answer | undefined {
  // Tasks under way come first. The sort is stable, so within both groups the order of ownItems
  // remains, with the newest projects in front.
  const open = tasksOf(context).filter(isOpen).sort(byProgress);
  const told = open.map((task) => tellTask(task, context));
  return answerWith('These tasks are open in your projects:', told.slice(0, mostTasks), followUps);
}

export function tellFinishedTasks(_: Question, context: RequestContext): Answer | undefined {
  const tasks = tasksOf(context);
  // There is no separate time of finishing, so the last change stands for it: a task done long ago
  // but changed yesterday is told as well.
  const finished = tasks.filter((task) => !isOpen(task) && task.updatedAt > Date.now() - week);
  const tell = (from: readonly WorkspaceItem[]) => from.map((task) => tellTask(task, context));
  // An empty list makes answerWith return undefined, which leads on to the tasks under way. If
  // there are none of these either, the whole answer is undefined.
  return (
    answerWith('Your team has finished this:', tell(finished), followUps) ??
    answerWith(
      'Your team has finished no task lately. This is under way:',
      tell(tasks.filter(isUnderWay)).slice(0, mostTasks),
      followUps,
    )
  );
}

export function tellWorkOfColleagues(_: Question, context: RequestContext): Answer | undefined {
  // The user's own tasks are left out by e-mail address, and so are open tasks that nobody has
  // begun.
  const told = tasksOf(context)
    .filter((task) => isUnderWay(task) && task.author.email !== context.user.email)
    .map((task) => {
      const { author, project, status = '' } = task;
      const text = `**${author.name}**: ${taskOf(task)} (${project}, ${status.toLowerCase()})`;
      return tellItem(task, text, context);
    });
  return answerWith('Your colleagues work on this:', told.slice(0, mostTasks), followUps);
}

export function tellOldestTasks(
  { timeZone }: Question,
  context: RequestContext,
): Answer | undefined {
  // The longest untouched come first, so the cut to five must follow the sort.
  const told = tasksOf(context)
    .filter(isOpen)
    .sort((one, other) => one.updatedAt - other.updatedAt)
    .slice(0, 5)
    .map((task) => {
      const { author, project, updatedAt } = task;
      const who = `${author.name}, ${tellDay(updatedAt, timeZone)}`;
      return tellItem(task, `**${project}**: ${taskOf(task)} (${who})`, context);
    });
  return answerWith('Nobody has touched these open tasks for the longest time:', told, followUps);
}

/** How many of its tasks each of the user's projects has behind it. */
export function compareProgress(_: Question, context: RequestContext): Answer | undefined {
  const byProject = Map.groupBy(tasksOf(context), ({ project }) => project);
  const told = [...byProject].flatMap(([project, tasks]): Told[] => {
    // Of ten tasks with four done and three in progress or in review, this tells “4 of 10 tasks
    // done, 3 under way”. The other three are open but not begun.
    const done = tasks.filter((task) => !isOpen(task)).length;
    const begun = tasks.filter(isUnderWay).length;
    const text = `**${project}**: ${done} of ${tasks.length} tasks done, ${begun} under way`;
    // The line is about the whole project, but a source has to be one item, so the first task
    // stands for them all.
    return tasks[0] ? [tellItem(tasks[0], text, context)] : [];
  });
  return answerWith('This is how far your projects are:', told, [
    'Which tasks are still open, and who works on them?',
    'What blocks us at the moment?',
  ]);
}

function tasksOf(context: RequestContext): WorkspaceItem[] {
  return ownItems(context).filter(({ kind }) => kind === 'issue');
}

function tellTask(task: WorkspaceItem, context: RequestContext): Told {
  const { author, project, status = '' } = task;
  const text = `**${project}**: ${taskOf(task)} (${author.name}, ${status.toLowerCase()})`;
  return tellItem(task, text, context);
}

/**
 * Whatever isn't exactly “Done” is open, even a task without a status. Such a task isn't under
 * way, though.
 */
const isOpen = ({ status }: WorkspaceItem) => status !== 'Done';
const isUnderWay = ({ status = '' }: WorkspaceItem) =>
  ['In progress', 'In review'].includes(status);
/**
 * True counts as 1: if just the other task is under way, the result is 1 and it moves ahead; if
 * both or neither are, it is 0.
 */
const byProgress = (one: WorkspaceItem, other: WorkspaceItem) =>
  Number(isUnderWay(other)) - Number(isUnderWay(one));
