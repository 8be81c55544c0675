import { Connections } from '../../apps/connections.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Skill } from '../answer.ts';
import { sayTo } from '../languages/translate.ts';
import { wordsOf } from '../words.ts';

/** Documents for a collection, as JSON: the application reads the answer, not the user. */
export const proposeStacks: Skill = ({ text, message }, context) => {
  const agent = 'stack-from-prompt';
  if (!message.agentIds.includes(agent) && !message.agentPayload.includes(agent)) return undefined;
  // Below the user's words stand instructions about the form.
  const [prompt = ''] = text.split(/\n\s*\n/);
  const apps = new Connections(context).searchableTypes();
  const found = new Workspace(context.store).search([...wordsOf(prompt)].join(' '), {
    apps,
    limit: 8,
  });
  const project = found[0]?.item.project;
  const proposal = {
    name: project || prompt.slice(0, 60),
    description: sayTo(context.user, found[0]?.item.body.split('\n')[0] ?? ''),
    documents: found.map(({ item }) => ({ url: item.url, name: item.title })),
  };
  return { text: JSON.stringify(found.length > 0 ? [proposal] : []), agentId: agent };
};
