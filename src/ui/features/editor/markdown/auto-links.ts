import type { LinkMatcher } from '@lexical/link';

const address =
  /(?:https?:\/\/(?:www\.)?|www\.)[-a-zA-Z0-9@:%._+~#=]{1,256}\.[a-zA-Z0-9()]{1,6}\b[-a-zA-Z0-9()@:%_+.~#?&/=]*/;

/** Web addresses that somebody has written become links. */
export const linkMatchers: LinkMatcher[] = [
  (text) => {
    const match = address.exec(text);
    if (!match) return null;
    const [found] = match;
    return {
      index: match.index,
      length: found.length,
      text: found,
      url: found.startsWith('http') ? found : `https://${found}`,
    };
  },
];
