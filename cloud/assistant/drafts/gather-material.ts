import { Connections } from '../../apps/connections.ts';
import type { RequestContext } from '../../request-context.ts';
import type { WorkspaceItem } from '../../workspace/generate-items.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Question } from '../answer.ts';
import { findPassages, type Passage, toDocumentInfo } from '../find-passages.ts';
import { readQuestion } from '../read-question.ts';

/** What a draft can be written from. */
export interface Material {
  /** Of the project that it is about, if it is one. */
  name?: string;
  /** What it is all about, in a sentence. */
  goal?: Passage;
  news: Passage[];
  decisions: Passage[];
  risks: Passage[];
  tasks: Passage[];
}

/** Of a project everything that matters, of other subjects what is said about them. */
export function gatherMaterial(question: Question, context: RequestContext): Material {
  const { attachments } = question.message;
  const { project, topic } = readQuestion(question);
  const about = project ?? topic;
  if (!about || attachments.length > 0) {
    const news = findPassages(question, context, 5).filter(
      // Who takes care of an issue is no news to others.
      ({ document }) => document.brandedType !== 'issue',
    );
    return { news, decisions: [], risks: [], tasks: [] };
  }
  const workspace = new Workspace(context.store);
  const apps = new Connections(context).searchableTypes();
  const items = workspace
    .search(about.name, { apps, limit: 100 })
    .map(({ item }) => item)
    .filter((item) => item.project === about.name)
    .sort((one, other) => other.updatedAt - one.updatedAt);
  const plan = items.find(({ id }) => id === `${about.channel}-plan`);
  const toPassage = (item: WorkspaceItem, text: string): Passage => ({
    document: toDocumentInfo(item, context),
    text,
  });
  const section = (name: string) => {
    const [, lines = ''] = plan?.body.split(`## ${name}\n`) ?? [];
    const [own = ''] = lines.split('\n\n');
    return plan ? own.split('\n').map((line) => toPassage(plan, line.replace(/^- /, ''))) : [];
  };
  return {
    name: about.name,
    ...(plan && { goal: toPassage(plan, plan.body.split('\n')[0] ?? '') }),
    news: items
      .filter(({ kind }) => kind === 'message')
      .slice(0, 3)
      .map((item) => toPassage(item, item.body)),
    decisions: section('Decided'),
    risks: section('Risks'),
    tasks: section('Next'),
  };
}
