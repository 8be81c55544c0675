import { findCorrespondent } from './wishes/draft-replies.ts';
import { type Aspect, readTask, verbs } from './wishes/read-task.ts';

export interface AgentName {
  name: string;
  description: string;
  emoji: string;
}

/** What an agent is called that does what somebody wishes. */
export function nameAgent(wish: string): AgentName {
  const sentence = firstSentence(wish);
  const name = nameByAspect(sentence) ?? nameBySubject(sentence);
  return {
    name: name.charAt(0).toUpperCase() + name.slice(1),
    description: sentence,
    emoji: emojis.find(([pattern]) => pattern.test(wish))?.[1] ?? '🤖',
  };
}

/** "Tell me what changed in Atlas" has no name in it. */
function nameByAspect(sentence: string): string | undefined {
  const correspondent = findCorrespondent(sentence);
  if (correspondent) return `Replies to ${correspondent}`;
  const { aspects, projects } = readTask(sentence);
  const isClause = /^(?:\S+ ){0,5}(?:what|who|which|how|when|if)\b/i.test(sentence);
  const [aspect] = aspects;
  if (!isClause || !aspect) return undefined;
  const [project, ...others] = projects;
  return project && others.length === 0 ? `${project.name}: ${names[aspect]}` : names[aspect];
}

const names: Readonly<Record<Aspect, string>> = {
  risks: 'risks',
  tasks: 'next steps',
  decisions: 'decisions',
  people: 'who does what',
  costs: 'spending',
  customers: 'customer voices',
  goal: 'goals',
  videos: 'videos',
  news: 'news',
};

/** "Collect last week's support questions": the subject stands behind the verb. */
function nameBySubject(sentence: string): string {
  const [verb = ''] = sentence.split(' ');
  const named = verbs.has(verb.toLowerCase())
    ? sentence.replace(
        /^\S+(?: (?:track of|an eye on|me (?:posted|informed|updated)))?(?: (?:me|us)\b)?(?: (?:about|of|on|to|if|whether|what|how \p{L}+)\b)* /iu,
        '',
      )
    : sentence;
  const subject = named
    .replace(/\b(?:of|in|about|for) (?:my|our) (?:projects|work|team|company)\b/gi, ' ')
    .replace(/\b(?:me|our|the|all|an?|(?:last|this|next) \w+[’']s|to(?:day|morrow)[’']s)\b/gi, ' ')
    .split(/[,.;:?]|\b(?:and|from|for|in|that|which|who|with|before|after|so|when|since)\b/i)
    .map((part) => part.trim())
    .find((part) => /\p{L}{3}/u.test(part));
  const words = (subject ?? sentence).split(/\s+/).slice(0, 6);
  // "My week" says more than "Week", "Open tasks" as much as "My open tasks".
  const telling = words.length > 2 ? words.filter((word) => !/^my$/i.test(word)) : words;
  return telling.join(' ').replace(/(?: (?:of|to|about|on|at|by|is|are))+$/i, '');
}

/** The first sentence of a text, without its full stop. */
export function firstSentence(text: string): string {
  const [sentence = ''] = text.trim().split(/(?<=[.!?])\s|\n/);
  return sentence.replace(/[.!]$/, '');
}

const emojis: readonly [RegExp, string][] = [
  [/\b(?:support|questions?|tickets?|customers?)\b/i, '🙋'],
  [/\b(?:meetings?|calendar|agenda)\b/i, '📅'],
  [/\b(?:budget|invoices?|costs?|spend|sales)\b/i, '💰'],
  [/\b(?:stations?|sensors?|buoys?)\b/i, '📡'],
  [/\b(?:risks?|problems?|incidents?)\b/i, '🚨'],
  [/\b(?:news|digest|updates?|summar\w+)\b/i, '🗞️'],
  [/\b(?:releases?|launch\w*|ship\w*)\b/i, '🚢'],
  [/\b(?:write|drafts?|e-?mails?|letters?)\b/i, '✍️'],
];
