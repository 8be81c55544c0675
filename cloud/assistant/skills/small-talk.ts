/*
 * Answers what needs no search: greetings, thanks, orders that the assistant cannot carry out and
 * questions about what it can do. The patterns are tried one after another on the text without its
 * closing punctuation, and whatever fits none of them is declined with undefined. Only the
 * description of its abilities looks at the connected apps.
 */
import { workApps } from '../../apps/app-catalogue.ts';
import { Connections } from '../../apps/connections.ts';
import type { Skill } from '../answer.ts';
import { projectsOf } from '../project-material.ts';

/** People greet first, and ask what they can ask. */
export const smallTalk: Skill = ({ text, message }, context) => {
  if (message.attachments.length > 0) return undefined;
  const { givenName } = context.user;
  // The patterns for greetings and thanks are anchored at the end, so “Hello!” has to become
  // “Hello” first.
  const said = text.trim().replace(/[\s.!?,]+$/, '');
  const followUps = [
    'Summarize my week',
    `What is new in ${projectsOf(context.user)[0]?.name}?`,
    'When is my next meeting?',
  ];
  if (/^(hi|hello|hey|good (morning|afternoon|evening))( there| vesk)?$/i.test(said)) {
    return { text: `Hello ${givenName}! What would you like to know?`, followUps };
  }
  // The first group of verbs is refused whatever follows. The second needs a calendar word too:
  // “cancel my meeting” is refused, “move the launch” is not.
  if (
    /^(?:please )?(?:(?:remind me|translate|book|order|play|set an? (?:alarm|reminder))\b|(?:cancel|decline|delete|move|postpone|reschedule)\b(?! \/).*\b(?:appointments?|calls?|events?|meetings?|tasks?)\b)/i.test(
      said,
    )
  ) {
    const text =
      'I can’t do that. I can find out what your team has written, and write texts from it.';
    return { text, followUps };
  }
  // At most 20 characters may follow, so that a real question is not taken for thanks: “ok what
  // are the risks of it” has 25 after “ok” and goes on.
  if (/^(thanks|thank you|thx|great|perfect|cool|ok|okay)\b.{0,20}$/i.test(said)) {
    return { text: `You're welcome, ${givenName}.` };
  }
  if (
    !/^(help( me)?$|what (can|do) you (do|help)|how (can|do) you (help|work)|who are you)\b/i.test(
      said,
    )
  ) {
    return undefined;
  }
  const connected = new Connections(context).searchableTypes();
  // Keeps the order of the catalogue and names only apps that are connected.
  const names = Object.entries(workApps).flatMap(([type, { displayName }]) =>
    connected.includes(type) ? displayName : [],
  );
  return {
    text: [
      `I look things up in what your team writes, and tell you where it stands. I can read ${names.join(', ')} and every file that you attach.`,
      'Ask me, for example:',
      [
        '- what somebody said: “What did Maya say about the launch?”',
        '- what happened: “Summarize my week”',
        '- for a text: “Write an e-mail to Oliver about the budget”',
      ].join('\n'),
    ].join('\n\n'),
    followUps,
  };
};
