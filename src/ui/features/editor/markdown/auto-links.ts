import type { LinkMatcher } from '@lexical/link';

/** Within the signs of a link that somebody is typing, it would take the link apart. */
const address =
  /(?:https?:\/\/(?:www\.)?|www\.)(?<!\]\(\S*)[-a-zA-Z0-9@:%._+~#=]{1,256}\.[a-zA-Z0-9()]{1,6}\b[-a-zA-Z0-9()@:%_+.~#?&/=]*/;

/** Web addresses that somebody has written become links. */
export const linkMatchers: LinkMatcher[] = [
  (text) => {
    const match = address.exec(text);
    if (!match) return null;
    const found = withoutEndOfSentence(match[0]);
    return {
      index: match.index,
      length: found.length,
      text: found,
      url: found.startsWith('http') ? found : `https://${found}`,
    };
  },
];

/** A full stop behind an address is the sentence's, and so is a parenthesis that began before it. */
function withoutEndOfSentence(address: string): string {
  const found = address.replace(/[.:?]+$/, '');
  const hasOwnEnd = !found.endsWith(')') || found.split('(').length >= found.split(')').length;
  return hasOwnEnd ? found : withoutEndOfSentence(found.slice(0, -1));
}
