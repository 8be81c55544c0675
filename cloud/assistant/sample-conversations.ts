/*
 * Gives each settled user one chat for every entry of the talks, with its messages and its place
 * in the list of conversations. A talk is a function that fills a project's facts into lines,
 * which are translated where the user's locale calls for it and then become questions and answers
 * in turn. It all happens in one transaction and only once per store.
 */
import type { ConversationMessageRecord, UserConversation } from '#api/records/conversation.ts';
import { settledUsers } from '../sample-team.ts';
import type { Store } from '../store/store.ts';
import { type Project, projects } from '../workspace/projects.ts';
import { ownLanguage } from './languages/language.ts';
import { fromEnglish } from './languages/translate.ts';

const hour = 60 * 60_000;

/** What users have asked in the last days. */
export function createSampleConversations(store: Store): void {
  // The mark is put below along with the chats, so a later call ends here and writes nothing over
  // what users have by then.
  if (store.records('sample-conversations').get('')) return;
  store.transaction(() => {
    store.records('sample-conversations').put('', true);
    for (const [place, user] of settledUsers.entries()) {
      const conversations = store.records<UserConversation>('conversation', user.accountId);
      const messages = store.records<ConversationMessageRecord[]>(
        'conversation-messages',
        user.accountId,
      );
      for (const [index, talk] of talks.entries()) {
        // Neighbours get different projects for the same talk: with five projects, the user at
        // place 4 has project 4 in talk 0 and project 0 in talk 1.
        const project = projects[(place + index) % projects.length] as Project;
        const id = `sample-${user.uid}-${index}`;
        // Talk 0 began 3 hours ago, talk 1 began 22 and talk 2 began 41. Each line comes a minute
        // after the one before.
        const time = (minutes: number) =>
          new Date(Date.now() - (index * 19 + 3) * hour + minutes * 60_000).toISOString();
        const language = ownLanguage(user.locale);
        const lines = talk(project).map((text) => (language ? fromEnglish(text, language) : text));
        messages.put(
          id,
          lines.map((text, line) => messageOf(`${id}-${line}`, text, line, time(line), project)),
        );
        conversations.put(id, {
          id,
          title: lines[0],
          preview: lines.at(-1)?.slice(0, 200),
          created_ts: time(0),
          updated_ts: time(lines.length),
          ...(index === 2 && { pinned_ts: time(lines.length) }),
        });
      }
    }
  });
}

/**
 * Lines must alternate, beginning with a question, because messageOf tells the speaker by the
 * line's place. Every task after the first is marked "2.", since markdown counts on by itself.
 */
const talks: readonly ((project: Project) => string[])[] = [
  ({ name, news, decisions }) => [
    `What is new in ${name}?`,
    `${news[0]} [1]\n\n${news[1]} [1]`,
    'And what was decided?',
    `${decisions[0]} [1]`,
  ],
  ({ name, risks }) => [`What could go wrong with ${name}?`, `- ${risks.join(' [1]\n- ')} [1]`],
  ({ name, goal, tasks }) => [
    `Explain ${name} to somebody new`,
    `${goal} [1]\n\nThe next steps are:\n\n1. ${tasks.join('\n2. ')}`,
  ],
  ({ lead, name }) => [`Who leads ${name}?`, `${lead} does. [1]`],
];

function messageOf(
  id: string,
  text: string,
  line: number,
  timestamp: string,
  { name, channel, goal }: Project,
): ConversationMessageRecord {
  if (line % 2 === 0) {
    return { id, timestamp, message_type: { '.tag': 'user_message', text } };
  }
  // Its index is what the "[1]" in the answers points to.
  const document = {
    index: '1',
    uuid: `${channel}-plan`,
    title: `${name}: plan`,
    url: `https://notes.example/${channel}/plan`,
    body: goal,
  };
  return {
    id,
    timestamp,
    message_type: { '.tag': 'assistant_message', text, cited: [document], context: [document] },
  };
}
