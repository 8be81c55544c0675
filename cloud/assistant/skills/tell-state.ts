import { Connections } from '../../apps/connections.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Skill } from '../answer.ts';
import { cite } from '../find-passages.ts';
import { toDocumentInfo } from '../given-documents.ts';
import { readQuestion } from '../read-question.ts';
import { tellDay } from '../tell-time.ts';

const mostNews = 3;

/** Where a project stands, when it is all that the question names: "What is new in Atlas?" */
export const tellState: Skill = (question, context) => {
  const { project, author, app, period } = readQuestion(question);
  const { attachments, stackIdScope } = question.message;
  if (!project || author || app || period || attachments.length > 0 || stackIdScope)
    return undefined;
  const workspace = new Workspace(context.store);
  const apps = new Connections(context).searchableTypes();
  const items = workspace
    .search(project.name, { apps, limit: 100 })
    .map(({ item }) => item)
    .filter((item) => item.project === project.name)
    .sort((one, other) => other.updatedAt - one.updatedAt);
  const plan = items.find(({ id }) => id === `${project.channel}-plan`);
  const news = items.filter(({ kind }) => kind === 'message').slice(0, mostNews);
  const documents = [...(plan ? [plan] : []), ...news].map((item) => ({
    document: toDocumentInfo(item, context),
    text: '',
  }));
  if (documents.length === 0) return undefined;
  const { cited } = cite(documents);
  const first = plan ? 2 : 1;
  return {
    text: [
      ...(plan ? [`**${project.name}**: ${plan.body.split('\n')[0]} [1]`] : []),
      ...(news.length > 0 ? ['The latest from the team:'] : []),
      news
        .map(({ body, author: { name }, updatedAt }, place) => {
          return `- ${body} (${name}, ${tellDay(updatedAt, question.timeZone)}) [${first + place}]`;
        })
        .join('\n'),
    ]
      .filter(Boolean)
      .join('\n\n'),
    cited,
    followUps: ['Who leads it?', 'What are the risks?', 'When do we meet about it?'],
  };
};
