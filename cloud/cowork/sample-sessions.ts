import { sayTo } from '../assistant/languages/translate.ts';
import type { RequestContext } from '../request-context.ts';
import type { Agents } from './agents.ts';
import { promptSession } from './give-work.ts';
import { Sessions } from './sessions.ts';

const hour = 60 * 60_000;

/** What the user's agents have done lately. Made when somebody first looks; who begins today has done nothing. */
export function createSampleSessions(agents: Agents, context: RequestContext): void {
  const { store, user } = context;
  const made = store.records<true>('cowork-samples', user.accountId);
  if (made.get('') || !user.firstSignIn) return;
  made.put('', true);
  const sessions = new Sessions(store, user.accountId);
  for (const { folder, title, prompt, mode, hoursAgo } of samples) {
    const session = sessions.create(folder, {
      title: sayTo(user, title),
      time: Date.now() - hoursAgo * hour,
    });
    promptSession(agents, session, { text: sayTo(user, prompt), mode, hurries: true }, context);
  }
}

/** Something that is done, in a folder that others see; a plan that waits; a question that is open. */
const samples = [
  {
    folder: '/Projects/River partners programme',
    title: 'News for our partners',
    prompt: 'Write an update about the River partners programme',
    mode: 'default',
    hoursAgo: 50,
  },
  {
    folder: '/Projects/Pine Street office',
    title: 'Tidy up the office folder',
    prompt: 'Tidy up this folder',
    mode: 'plan',
    hoursAgo: 5,
  },
  {
    folder: '/Projects/Company budget',
    title: 'What the budget says',
    prompt: 'Summarize the files in this folder. Ask before running commands.',
    mode: 'default',
    hoursAgo: 1,
  },
];
