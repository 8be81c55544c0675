import type { Skill } from '../answer.ts';
import { inOwnLanguage } from '../brief/brief-language.ts';
import { writeCards } from '../brief/write-cards.ts';
import { writeNarrative } from '../brief/write-narrative.ts';
import { sayTo } from '../languages/translate.ts';

/** Cards by a prompt that somebody tries out, in a fence, as models like to send them. */
export const tryCards: Skill = ({ text }, context) => {
  const wishes = text.split('\n').filter((line) => /^(?:leave|begin)/i.test(line));
  const cards = inOwnLanguage(writeCards(context, wishes), context);
  return { text: `\`\`\`json\n${JSON.stringify({ cards })}\n\`\`\`` };
};

export const tryNarrative: Skill = (_, context) => ({
  text: inOwnLanguage(writeNarrative(context, []), context),
});

/** The wish itself is read when the next brief is written. */
export const takeBriefWish: Skill = (_, { user }) => ({
  text: sayTo(user, 'Your next briefs will be like that.'),
});
