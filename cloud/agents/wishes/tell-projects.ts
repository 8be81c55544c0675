/*
 * Answers questions about projects out of the workspace, with a numbered source behind each line.
 * For each aspect of the task, tellProjects chooses the projects, has linesOf collect what each of
 * them has to say, and shares the available lines out among them. The passages of the chosen lines
 * then go to cite, whose numbers end up in the list items. An aspect without lines gets no
 * section, and a task without any section gets undefined instead of an answer.
 */
import type { Answer } from '../../assistant/answer.ts';
import { cite, type Passage } from '../../assistant/find-passages.ts';
import { toDocumentInfo } from '../../assistant/given-documents.ts';
import { itemsOf, materialOf, projectsOf } from '../../assistant/project-material.ts';
import { readRows } from '../../assistant/read-rows.ts';
import { tellDay } from '../../assistant/tell-time.ts';
import type { RequestContext } from '../../request-context.ts';
import type { WorkspaceItem } from '../../workspace/generate-items.ts';
import { type Project, projects } from '../../workspace/projects.ts';
import type { Aspect, Task } from './read-task.ts';

/** A line of the answer, and what it is taken from. */
interface Line {
  /**
   * What is shown. It may say more than the passage: news taken from files gets its day added here
   * only.
   */
  text: string;
  passage: Passage;
}

/** What a part of the answer begins with. "%" stands for the project, or for all of them. */
const openings: Readonly<Record<Aspect, string>> = {
  risks: 'This could go wrong in %',
  tasks: 'This is still to do in %',
  decisions: 'This was decided in %',
  people: 'These colleagues work on %',
  costs: 'This was spent',
  customers: 'This is what customers say',
  goal: 'This is what % is for',
  videos: 'Nobody has commented on the videos lately. This is said in those of %',
  news: 'This is new in %',
};

/** Tells what is known of the projects that a task is about, with what it says of them first. */
export function tellProjects(
  task: Pick<Task, 'projects' | 'leftOut' | 'aspects' | 'period' | 'isForAll'>,
  { most, timeZone }: { most: number; timeZone: string | undefined },
  context: RequestContext,
): Answer | undefined {
  const isNamed = task.projects.length > 0;
  const told = task.aspects.flatMap((aspect) => {
    const isCommon = task.isForAll || aspect === 'customers' || aspect === 'people';
    // Named projects win over everything else. Without them, all projects count if the task is for
    // all or the aspect is customers or people, and otherwise just those that projectsOf gives for
    // the user.
    const about = isNamed ? task.projects : isCommon ? projects : projectsOf(context.user);
    const groups = about.flatMap((project) => {
      if (task.leftOut?.includes(project)) return [];
      const lines = linesOf(aspect, project, { period: task.period, timeZone }, context);
      return lines.length > 0 ? { project, lines } : [];
    });
    // Each project has its say before one says more.
    const count = aspect === 'people' ? groups.length : most;
    // With most at 8 and three groups, each may give 2 lines, so 6 in all. With most at 3 and five
    // groups the share would be 0 and is raised to 1, and the slice below keeps the first three
    // projects.
    const share = Math.max(1, Math.floor(count / Math.max(1, groups.length)));
    const lines = groups
      .flatMap(({ project, lines: own }) => own.slice(0, share).map((line) => ({ project, line })))
      .slice(0, count);
    return lines.length > 0 ? { aspect, lines, isCommon } : [];
  });
  if (told.length === 0) return undefined;
  const { cited, indexOf } = cite(
    told.flatMap(({ lines }) => lines.map(({ line }) => line.passage)),
  );
  const [only, ...others] = task.projects;
  const isOne = only !== undefined && others.length === 0;
  const sections = told.map(({ aspect, lines, isCommon }) => {
    const about = isOne ? only.name : isCommon ? 'our projects' : 'your projects';
    const when = task.period && aspect === 'news' ? `new ${task.period.name}` : 'new';
    // Without a period, "new" replaces itself. The last step mends the verb for several projects:
    // "what your projects is for" becomes "what your projects are for".
    const opening = openings[aspect]
      .replace('new', when)
      .replace('%', about)
      .replace(/projects is\b/, 'projects are');
    const list = lines.map(({ project, line }) => {
      const name = isOne || aspect === 'people' ? '' : `**${project.name}**: `;
      return `- ${name}${line.text} [${indexOf(line.passage)}]`;
    });
    return `${opening}:\n\n${list.join('\n')}`;
  });
  // Unless exactly one project is named, the follow-ups ask about the project of the very first
  // line.
  const first = (isOne ? only : told[0]?.lines[0]?.project)?.name;
  return {
    text: sections.join('\n\n'),
    cited,
    followUps: first ? [`Who leads ${first}?`, `What is new in ${first}?`] : [],
  };
}

function linesOf(
  aspect: Aspect,
  project: Project,
  { period, timeZone }: Pick<Task, 'period'> & { timeZone: string | undefined },
  context: RequestContext,
): Line[] {
  const toLine = (passage: Passage): Line => ({ text: passage.text, passage });
  const quote = (item: WorkspaceItem, text: string): Line => ({
    text,
    passage: { document: toDocumentInfo(item, context), text },
  });
  const items = itemsOf(project, context);
  const say = (item: WorkspaceItem) =>
    quote(item, `${item.body} (${item.author.name}, ${tellDay(item.updatedAt, timeZone)})`);
  const messages = items.filter(({ kind }) => kind === 'message');
  switch (aspect) {
    case 'risks':
    case 'decisions':
      return materialOf(project, context)[aspect].map(toLine);
    case 'goal': {
      const { goal } = materialOf(project, context);
      return goal ? [toLine(goal)] : [];
    }
    case 'tasks': {
      const issues = items.filter(({ kind }) => kind === 'issue');
      // Only a project without any issues falls back on its material. If all its issues are done,
      // it has no lines here.
      if (issues.length === 0) return materialOf(project, context).tasks.map(toLine);
      return issues
        .filter(({ status }) => status !== 'Done')
        .map((item) => {
          const state = `${item.author.name}, ${item.status?.toLowerCase()}`;
          // The first word of a title is dropped: "AB-12 Mend the door" is told as "Mend the
          // door".
          return quote(item, `${item.title.replace(/^\S+ /, '')} (${state})`);
        });
    }
    case 'people': {
      const plan = items.find(({ id }) => id === `${project.channel}-plan`);
      const [sentence] = plan?.body.split('\n').filter((line) => / leads /.test(line)) ?? [];
      return plan && sentence ? [quote(plan, sentence)] : [];
    }
    case 'costs':
      return items.flatMap((item) => {
        // Rows are read only where the body speaks of something spent. A row then counts if a
        // digit follows the word: "spent 300" does, "spent on travel" doesn't.
        const rows = /\bspent\b/.test(item.body) ? (readRows(item.body) ?? []) : [];
        return rows.flatMap(({ text }) => (/\bspent \d/.test(text) ? quote(item, text) : []));
      });
    case 'videos':
      return items.flatMap((item) => {
        // The first words are a greeting.
        const [, said] = item.kind === 'recording' ? (item.transcript ?? []) : [];
        return said ? [quote(item, `${said.text} (${item.title})`)] : [];
      });
    case 'customers':
      return messages.filter(({ body }) => saysCustomer.test(body)).map(say);
    case 'news': {
      // The start belongs to the period and the end doesn't, so a time on the border of two
      // adjoining periods counts once. Without a period everything is new.
      const isNew = (time: number) => !period || (time >= period.start && time < period.end);
      // One message of any age is enough to keep to messages: if none falls into the period, the
      // files aren't asked instead.
      if (messages.length > 0) {
        return messages
          .filter(({ updatedAt }) => isNew(updatedAt))
          .slice(0, 4)
          .map(say);
      }
      // Whoever hasn't connected the app for messages still has the files of the team.
      return materialOf(project, context).news.flatMap((passage) => {
        const changed = Number(passage.document.lastUpdatedMs);
        const text = `${passage.text} (${tellDay(changed, timeZone)})`;
        return isNew(changed) ? { text, passage } : [];
      });
    }
  }
}

/** What somebody outside the company asks for, or thinks. */
const saysCustomer =
  /\b(?:customers|operators|partners|participants|head of operations)\b.*\b(?:ask|asked|wants?|found|score)\b/i;
