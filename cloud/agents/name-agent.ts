export interface AgentName {
  name: string;
  description: string;
  emoji: string;
}

/** What an agent is called that does what somebody wishes. */
export function nameAgent(wish: string): AgentName {
  const sentence = firstSentence(wish);
  // "Collect last week's support questions": the subject stands behind the verb.
  const subject = sentence
    .replace(/^(?:please |every \w+,? |each \w+,? |on \w+days?,? )+/i, '')
    .replace(/^\p{L}+ /u, '')
    .replace(
      /\b(?:me|my|our|the|all|of|an?|(?:last|this|next) \w+[’']s|to(?:day|morrow)[’']s)\b/gi,
      ' ',
    )
    .split(/[,.;:]|\b(?:and|from|for|in|that|which|who|with|before|after|so)\b/i)
    .map((part) => part.trim())
    .find((part) => /\p{L}{3}/u.test(part));
  const name = (subject ?? sentence).split(/\s+/).slice(0, 4).join(' ');
  return {
    name: name.charAt(0).toUpperCase() + name.slice(1),
    description: sentence,
    emoji: emojis.find(([pattern]) => pattern.test(wish))?.[1] ?? '🤖',
  };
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
