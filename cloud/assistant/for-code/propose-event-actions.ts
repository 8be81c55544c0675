import type { Skill } from '../answer.ts';
import { readEventPrompt } from './read-event-prompt.ts';

interface Proposal {
  label: string;
  prompt: string;
}

/** Up to three things that a chat could do for one event of the calendar, each ready to be asked. */
export const proposeEventActions: Skill = ({ text }) => {
  // The rules above the event speak of all kinds of events.
  const [, event = ''] = text.split('<event>');
  const { project, title } = readEventPrompt(event);
  const urls = [...new Set(event.match(/https:\/\/notes\.[^\s<]+/g))];
  const isOver = /\b(?:PAST|IN PROGRESS) — suggest\b/.test(text);
  const proposals: Proposal[] = !project
    ? []
    : isOver
      ? [
          { label: 'List open tasks', prompt: `Which tasks of ${project.name} are open?` },
          {
            label: 'Draft follow-up',
            prompt: `Write an e-mail about ${project.name} to everybody who was in “${title}”`,
          },
        ]
      : [
          {
            label: `Catch up on ${project.name.split(' ')[0]}`,
            prompt: `What is new in ${project.name}?`,
          },
          { label: 'Review the risks', prompt: `What are the risks of ${project.name}?` },
          ...(text.includes('User is the ORGANIZER')
            ? [
                {
                  label: 'Draft an agenda',
                  prompt: `Write an agenda for “${title}” about ${project.name}`,
                },
              ]
            : []),
        ];
  const actions = proposals.map(({ label, prompt }) => ({
    type: 'open_chat',
    label,
    params: { prompt: [prompt, ...urls].join('\n'), attachmentUrls: urls },
  }));
  return { text: JSON.stringify({ actions }) };
};
