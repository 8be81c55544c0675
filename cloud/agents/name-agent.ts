import { capitalize } from '#runtime/text/capitalize.ts';
import type { OtherLanguage } from '../assistant/languages/language.ts';
import { findCorrespondent } from './wishes/draft-replies.ts';
import { type Aspect, readTask, verbs, withoutRole } from './wishes/read-task.ts';

export interface AgentName {
  name: string;
  description: string;
  emoji: string;
}

/** What the agent is to do, as its user says it in another language than English. */
export interface OwnWords {
  text: string;
  language: OtherLanguage;
}

/** What an agent is called that does what somebody wishes. */
export function nameAgent(wish: string, ownWords?: OwnWords): AgentName {
  const sentence = firstSentence(ownWords?.text ?? (withoutRole(wish) || wish));
  const name = ownWords
    ? nameInOwnWords(sentence, ownWords.language)
    : (nameByAspect(sentence) ?? nameBySubject(sentence));
  return {
    name: capitalize(name),
    description: capitalize(sentence),
    emoji: emojis.find(([pattern]) => pattern.test(wish))?.[1] ?? '🤖',
  };
}

/** “Résume les nouvelles de mes projets” and 「プロジェクトの進捗をまとめてください」 without what is to be done. */
function nameInOwnWords(sentence: string, language: OtherLanguage): string {
  if (language === 'ja') {
    const subject = sentence.replace(
      /(?:について)?を?[^をの、]{1,12}(?:[てでる]|ください|下さい)$/,
      '',
    );
    return (subject || sentence).slice(0, 24);
  }
  const [subject = ''] = sentence.replace(frenchOrder, '').split(/[,.;:?]|\s(?:et|puis|pour)\s/);
  const words = (subject || sentence).split(/\s+/).slice(0, 7).join(' ');
  return words.replace(/(?: (?:de|du|des|la|les?|à|aux?|mes|mon|ma|nos))+$/i, '');
}

const frenchOrder =
  /^(?:résum|rédig|écri|list|fai|fait|montr|di|prépar|trouv|cherch|envoi|envoy|surveill|suis|suiv|rappel|donn|regroup|rassembl|recueill)\p{L}*(?:-(?:moi|nous|les?|la))?\s+(?:(?:pour|à|aux?|sur)\s+)?(?:les?\s+|la\s+|l[’']|des?\s+|une?\s+|mes\s+|mon\s+|ma\s+)?/iu;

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
  const [sentence = ''] = text.trim().split(/(?<=[.!?])\s|(?<=[。！？])|\n/);
  return sentence.replace(/[.!。！]$/, '');
}

const emojis: readonly [RegExp, string][] = [
  [/\b(?:support|questions?|tickets?|customers?)\b/i, '🙋'],
  [/\b(?:meetings?|calendar|agenda)\b/i, '📅'],
  [/\b(?:budget|invoices?|costs?|spend|sales)\b/i, '💰'],
  [/\b(?:stations?|sensors?|buoys?)\b/i, '📡'],
  [/\b(?:risks?|problems?|incidents?)\b/i, '🚨'],
  [/\b(?:news?|digest|updates?|summar\w+)\b/i, '🗞️'],
  [/\b(?:releases?|launch\w*|ship\w*)\b/i, '🚢'],
  [/\b(?:write|drafts?|e-?mails?|letters?)\b/i, '✍️'],
];
