/*
 * Fills a store once with sample agents for the settled users. For each of them build creates an
 * agent with instructions and a short build chat, publish makes its latest version the published
 * one, and addRuns invents finished runs from the user's projects. The order matters: publish
 * needs the version that build adds, and addRuns takes the published version from what publish
 * returns.
 */
import type { ConversationMessageRecord, UserConversation } from '#api/records/conversation.ts';
import { type OtherLanguage, ownLanguage } from '../assistant/languages/language.ts';
import { fromEnglish, sayTo } from '../assistant/languages/translate.ts';
import { type CloudUser, settledUsers } from '../sample-team.ts';
import type { Store } from '../store/store.ts';
import { projectsWith } from '../workspace/projects.ts';
import { AgentDesk } from './agent-desk.ts';
import { contextOfRun, type StoredAgent } from './agent-record.ts';
import { sayInstructions } from './instruction-language.ts';
import { writeInstructions } from './instructions.ts';
import type { StoredSchedule } from './schedules/scheduler.ts';

const hour = 60 * 60_000;

/**
 * The wish does double work: it becomes the task in the instructions and the user's message in the
 * build chat.
 */
type Sample = Pick<StoredAgent, 'title' | 'summary' | 'icon' | 'colorIndex'> & { wish: string };

const weekly: Sample = {
  title: 'Week in review',
  summary: 'What happened in your projects, every Monday',
  icon: '🗞️',
  colorIndex: 3,
  wish: 'Summarize my week',
};
const risks: Sample = {
  title: 'Risk radar',
  summary: 'Finds what could go wrong before it does',
  icon: '🚨',
  colorIndex: 6,
  wish: 'What are the biggest risks of my projects?',
};
const draft: Sample = {
  title: 'Meeting helper',
  summary: 'Gets you ready for the next meeting',
  icon: '📅',
  colorIndex: 2,
  wish: 'Prepare me for my next meeting',
};
/** Neighbours have others, so that nobody sees the same agent twice. */
const shared: readonly Sample[] = [
  {
    title: 'First reply',
    summary: 'Drafts answers to customers from what the team has written',
    icon: '🛟',
    colorIndex: 8,
    wish: 'What do customers ask for?',
  },
  {
    title: 'Decision log',
    summary: 'Remembers what was decided, and by whom',
    icon: '⚖️',
    colorIndex: 4,
    wish: 'What was decided in my projects?',
  },
  {
    title: 'Next steps',
    summary: 'Who does what until when',
    icon: '✅',
    colorIndex: 1,
    wish: 'What are the next steps in my projects?',
  },
];
const forCompany: readonly Sample[] = [
  {
    title: 'First week',
    summary: 'Answers for new colleagues',
    icon: '👋',
    colorIndex: 5,
    wish: 'What are we working on?',
  },
  {
    title: 'Who knows what',
    summary: 'Finds the colleague to ask',
    icon: '🧭',
    colorIndex: 7,
    wish: 'Who knows most about our projects?',
  },
];

/** Agents of one's own, of a colleague and of the company, with runs of the last days, and a draft. */
export function createSampleAgents(store: Store): void {
  // One mark stands for the whole store, so samples that a user has deleted do not come back at
  // the next call.
  if (store.records('sample-agents').get('')) return;
  store.records('sample-agents').put('', true);
  store.transaction(() => {
    for (const [place, user] of settledUsers.entries()) {
      const desk = new AgentDesk({ store, user });
      // The next user in the list, and for the last one the first: with three users, place 2 leads
      // to (2 + 1) % 3 = 0.
      const colleague = settledUsers[(place + 1) % settledUsers.length];
      const language = ownLanguage(user.locale);
      // Built but not published, so this one stays a draft.
      build(desk, draft, language);
      const members = colleague && [{ email: colleague.email, role: 'viewer' as const }];
      // Goes round the three shared samples: places 0, 1 and 2 get one each, and place 3 begins
      // again with the first. The default is there for the type, as the remainder always points
      // into the list.
      const [sample = draft] = shared.slice(place % shared.length);
      publish(desk, build(desk, sample), { members });
      addRuns(store, user, publish(desk, build(desk, risks, language)));
      const agent = publish(desk, build(desk, weekly, language));
      // The schedule is stored first, as its id goes into the first of the runs.
      addRuns(store, user, agent, planWeekly(store, user, agent));
    }
    // The agents for the company belong to the last of the settled users. Without any user there
    // are none.
    const [officeManager = settledUsers[0]] = settledUsers.slice(-1);
    if (!officeManager) return;
    const desk = new AgentDesk({ store, user: officeManager });
    for (const sample of forCompany) publish(desk, build(desk, sample), { access: 'team' });
  });
}

/** @param language of whom it is for; others see it in English. */
function build(
  desk: AgentDesk,
  { wish, title, summary, ...looks }: Sample,
  language?: OtherLanguage,
): StoredAgent {
  const say = (text: string) => (language ? fromEnglish(text, language) : text);
  const agent = desk.create({ ...looks, title: say(title), summary: say(summary) });
  // The wish is translated before it goes in, and sayInstructions then translates the lines around
  // it.
  const instructions = sayInstructions(writeInstructions(say(wish)), language);
  desk.addVersion(agent, { instructions, wish });
  const said = { '.tag': 'user_message' as const, text: say(wish) };
  const answered = {
    '.tag': 'assistant_message' as const,
    text: say(`**${agent.title}** is ready to try.`),
  };
  const timestamp = new Date().toISOString();
  desk.saveBuildMessages(agent, [
    { id: `${agent.id}-0`, timestamp, message_type: said },
    { id: `${agent.id}-1`, timestamp, message_type: answered },
  ]);
  // Opened anew instead of returning what create gave, because publish reads latestVersion, which
  // is set only after addVersion.
  return desk.open(agent.id, 'owner');
}

function publish(desk: AgentDesk, agent: StoredAgent, changes: Partial<StoredAgent> = {}) {
  // Without a version the field is left out, so that an undefined does not overwrite what the
  // agent has. The changes come last and win over both.
  const { latestVersion } = agent;
  return desk.save({
    ...agent,
    ...(latestVersion && { publishedVersion: latestVersion }),
    ...changes,
  });
}

/** Answers the schedule's id. It has no address yet, which the first change of it brings. */
function planWeekly(store: Store, user: CloudUser, { id }: StoredAgent): string {
  const input = sayTo(user, 'Only what changed since Friday');
  // The rule is in cron form: minute 0, hour 9, any day, any month, weekday 1, which is Monday at
  // nine. It is stored as paused.
  const schedule: StoredSchedule = {
    id: `sample-schedule-${user.uid}`,
    collection: 'agentic_apps',
    rule: '0 9 * * 1',
    isPaused: true,
    payload: { app_id: id, input, run_type: 'RECURRING' },
    origin: '',
  };
  store.records<StoredSchedule>('schedule', user.accountId).put(schedule.id, schedule);
  return schedule.id;
}

/** One for each project of the user, the first started by a schedule if there is one. */
function addRuns(store: Store, user: CloudUser, agent: StoredAgent, scheduleId?: string): void {
  const desk = new AgentDesk({ store, user });
  const conversations = store.records<UserConversation>('conversation', user.accountId);
  const messages = store.records<ConversationMessageRecord[]>(
    'conversation-messages',
    user.accountId,
  );
  for (const [index, { name, news, risks: dangers }] of projectsOf(user).entries()) {
    // The same id serves the run, its conversation and the messages. The run's conversationId has
    // to match the key of the other two, or run-routes.ts finds no preview for it.
    const id = `sample-run-${agent.id}-${index}`;
    // Spreads the runs over the last days: 5, 48 and 91 hours ago for the indexes 0, 1 and 2.
    const startedMs = Date.now() - (index * 43 + 5) * hour;
    const timestamp = new Date(startedMs).toISOString();
    // Scheduled runs tell a project's first piece of news, the others its first risk. The text is
    // both the answer and the preview of the conversation.
    const text = `**${name}:** ${(scheduleId ? news : dangers)[0]}`;
    const versionId = agent.publishedVersion ?? '';
    conversations.put(id, {
      id,
      title: agent.title,
      preview: text,
      created_ts: timestamp,
      updated_ts: timestamp,
      client_context: contextOfRun({ id, agentId: agent.id, versionId }),
    });
    const question = { '.tag': 'user_message' as const, text: `How is ${name} doing?` };
    messages.put(id, [
      { id: `${id}-0`, timestamp, message_type: question },
      { id: `${id}-1`, timestamp, message_type: { '.tag': 'assistant_message', text } },
    ]);
    // Saved as completed and not as a preview, so that the lists of runs show it. Only index 0 can
    // carry the schedule's id; the later ones look as if started by hand.
    desk.saveRun({
      id,
      agentId: agent.id,
      versionId,
      startedMs,
      conversationId: id,
      isPreview: false,
      status: 'completed',
      ...(index === 0 && scheduleId && { scheduleId }),
    });
  }
}

function projectsOf(user: CloudUser) {
  // Three at most, which also limits the runs of each agent. A user without projects gets none.
  return projectsWith(`${user.givenName} ${user.surname}`).slice(0, 3);
}
