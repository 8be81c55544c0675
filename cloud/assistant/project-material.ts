import { Connections } from '../apps/connections.ts';
import type { RequestContext } from '../request-context.ts';
import { type CloudUser, fullNameOf } from '../sample-team.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { type Project, projects, projectsWith } from '../workspace/projects.ts';
import { Workspace } from '../workspace/workspace.ts';
import type { Passage } from './find-passages.ts';
import { toDocumentInfo } from './given-documents.ts';

/** What the documents of a project say, by what people ask for. */
export interface Material {
  /** The name of the project, if the material is about one. */
  name?: string;
  /** What the project is for, in a sentence. */
  goal?: Passage;
  /** The newest first. */
  news: Passage[];
  decisions: Passage[];
  risks: Passage[];
  tasks: Passage[];
}

/** The projects that the user works on, or all of them when there are none. */
export function projectsOf(user: CloudUser): readonly Project[] {
  const own = projectsWith(fullNameOf(user));
  return own.length > 0 ? own : projects;
}

/** The project that the user leads, or else the first that they work on. */
export function mainProjectOf(user: CloudUser): Project | undefined {
  const own = projectsOf(user);
  return own.find(({ lead }) => lead === fullNameOf(user)) ?? own[0];
}

/** Only from apps that the user has connected. */
export function itemsOf({ name }: Project, context: RequestContext): WorkspaceItem[] {
  const apps = new Connections(context).searchableTypes();
  return new Workspace(context.store)
    .search(name, { apps, limit: 100 })
    .map(({ item }) => item)
    .filter(({ project }) => project === name)
    .sort((one, other) => other.updatedAt - one.updatedAt);
}

export function materialOf(project: Project, context: RequestContext): Material {
  const items = itemsOf(project, context);
  const plan = items.find(({ id }) => id === `${project.channel}-plan`);
  const toPassage = (item: WorkspaceItem, text: string): Passage => ({
    document: toDocumentInfo(item, context),
    text,
  });
  /** Whoever hasn't connected the app with the plan still has the files of the team's folder. */
  const linesOf = (name: string) => {
    const file = items.find(({ path }) => path?.endsWith(`/${name}`));
    return (file?.body.split('\n') ?? []).flatMap((line) => (file ? toPassage(file, line) : []));
  };
  const section = (name: string) => {
    const [, lines = ''] = plan?.body.split(`## ${name}\n`) ?? [];
    const [own = ''] = lines.split('\n\n');
    return plan ? own.split('\n').map((line) => toPassage(plan, line.replace(/^- /, ''))) : [];
  };
  const [summary, latest] = linesOf('Summary.pdf');
  const goal = plan ? toPassage(plan, plan.body.split('\n')[0] ?? '') : summary;
  const messages = items
    .filter(({ kind }) => kind === 'message')
    .slice(0, 3)
    .map((item) => toPassage(item, item.body));
  const rows = linesOf('Tasks.csv').slice(1);
  return {
    name: project.name,
    ...(goal && { goal }),
    news: messages.length === 0 && latest ? [latest] : messages,
    decisions: plan ? section('Decided') : linesOf('Decisions.md'),
    risks: section('Risks'),
    tasks: plan
      ? section('Next')
      : rows.map((row) => ({ ...row, text: row.text.replace(/^"(.+)",\w+$/, '$1') })),
  };
}
