import type { Skill } from '../answer.ts';
import { sayTo } from '../languages/translate.ts';

/** What can be asked about a document that belongs to an event. */
const beforehand = [
  { label: 'Summarize the plan', ask: (url: string) => `Summarize ${url}` },
  { label: 'Review the risks', ask: (url: string) => `What are the risks in ${url}?` },
];
const ofOrganizer = {
  label: 'Draft talking points',
  ask: (url: string) => `Write talking points from ${url}`,
};
const afterwards = [
  { label: 'Draft a follow-up', ask: (url: string) => `Write an e-mail from ${url}` },
];

/** Up to three things that a chat could do for one event of the calendar, each ready to be asked. */
export const proposeEventActions: Skill = ({ text }, { user }) => {
  // The rules before the event speak of all kinds of events.
  const [rules = '', event = ''] = text.split('<event>');
  const [url] = event.match(/https:\/\/notes\.[^\s<]+/) ?? [];
  const isOver = /\b(?:PAST|IN PROGRESS) — suggest\b/.test(rules);
  const isOrganizer = rules.includes('User is the ORGANIZER');
  const fitting = isOver ? afterwards : [...beforehand, ...(isOrganizer ? [ofOrganizer] : [])];
  const actions = fitting.flatMap(({ label, ask }) => {
    if (!url) return [];
    const params = { prompt: sayTo(user, ask(url)), attachmentUrls: [url] };
    return { type: 'open_chat', label: sayTo(user, label), params };
  });
  return { text: JSON.stringify({ actions }) };
};
