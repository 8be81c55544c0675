/*
 * Writes replies for the user to send, as far as a wish asks for them. `draftReplies` chooses the
 * way: a wish that says who will ask about what gets one reply in advance, built on cited
 * passages, and a wish for drafts in general gets a reply to each waiting mail in the user's
 * projects. Any other text gives undefined. `findCorrespondent` reads the same pattern to tell who
 * is meant.
 */
import type { Answer, Question } from '../../assistant/answer.ts';
import { cite, findPassages, type Passage } from '../../assistant/find-passages.ts';
import { toDocumentInfo } from '../../assistant/given-documents.ts';
import { askForOwnApps } from '../../assistant/missing-apps.ts';
import { itemsOf, materialOf, projectsOf } from '../../assistant/project-material.ts';
import type { RequestContext } from '../../request-context.ts';
import { projects } from '../../workspace/projects.ts';

/** "Draft a reply when Northwind Travel asks for a quote": who writes, and what about. */
const forLater =
  /\b(?:reply|answer|response|e-?mail)\b.*?\b(?:when(?:ever)?|if|to|for) (?:an? |the |my |our )?(.+?) (?:asks?(?: me| us)?|who ask|writes?(?: me| us)?|wants?|requests?)(?: (?:for|about|to know))? (?:an? |the |our )?(.+?)[.!?]*$/i;

const forWaiting = /\b(?:draft|write|suggest|prepare)\b.*\b(?:repl(?:y|ies)|answers|responses)\b/i;

/** Characters. Whatever is longer brings its own text along, which is costly to look through. */
const longestWish = 400;

/** Replies for the user to send: to mails that wait for one, or to what somebody may ask one day. */
export function draftReplies(
  text: string,
  question: Question,
  context: RequestContext,
): Answer | undefined {
  const beginning = text.slice(0, longestWish);
  // "Draft a reply when Northwind Travel asks for a quote" gives "Northwind Travel" and "quote".
  // It also fits `forWaiting`, so this pattern has to be tried first.
  const [, who = '', subject = ''] = forLater.exec(beginning) ?? [];
  if (who) return replyAhead({ who, subject }, question, context);
  return forWaiting.test(beginning) ? replyToWaiting(context) : undefined;
}

export function findCorrespondent(text: string): string | undefined {
  return forLater.exec(text.slice(0, longestWish))?.[1];
}

function replyAhead(
  { who, subject }: { who: string; subject: string },
  question: Question,
  context: RequestContext,
): Answer {
  const isAboutPrice = /\b(?:quotes?|prices?|pricing|offers?|costs?|discounts?)\b/i.test(subject);
  // False when the subject isn't about prices, undefined when no project has that channel. Both
  // lead to the general search below.
  const pricing = isAboutPrice && projects.find(({ channel }) => channel === 'atlas-pricing');
  const known: readonly Passage[] = pricing
    ? // To customers only the sizes matter.
      materialOf(pricing, context).decisions.filter(({ text }) => /\bsizes\b/.test(text))
    : findPassages({ ...question, text: subject }, context, 2);
  const { cited, indexOf } = cite(known);
  // Cuts the first ", not …" up to the full stop: "Sizes count, not seats." becomes "Sizes count."
  // The number behind each passage is the one that `cite` gave it.
  const facts = known
    .map((passage) => `${passage.text.replace(/, not [^.]+/, '')} [${indexOf(passage)}]`)
    .join(' ');
  // A capital letter is taken for the name of a company. For "a customer" the article is already
  // gone and "customer" is left, which gets a plain "Hello,".
  const name = /^\p{Lu}/u.test(who) ? `Hello ${who} team,` : 'Hello,';
  return {
    text: [
      'Nobody has asked yet. This is how I would answer:',
      name,
      `Thank you for asking about ${isAboutPrice ? 'our prices' : subject}.`,
      ...(facts ? [facts] : []),
      isAboutPrice
        ? 'Please tell us how many sites you have and how large they are. You get our quote then.'
        : 'Please tell us if you need to know more.',
      `Best regards,\\\n${context.user.givenName}`,
    ].join('\n\n'),
    cited,
  };
}

function replyToWaiting(context: RequestContext): Answer {
  const { givenName, email } = context.user;
  const items = projectsOf(context.user).flatMap((project) => itemsOf(project, context));
  // A mail waits for an answer if it greets the user by given name and has a question mark
  // anywhere.
  const mails = items.filter(
    ({ kind, body }) =>
      kind === 'email' && body.startsWith(`Hi ${givenName},`) && body.includes('?'),
  );
  if (mails.length === 0) {
    return askForOwnApps(['gmail'], context) ?? { text: 'No e-mail waits for your answer.' };
  }
  // The replies below write their numbers as `place + 1`, so the mails must be cited in this same
  // order.
  const { cited } = cite(
    mails.map((mail) => ({ document: toDocumentInfo(mail, context), text: '' })),
  );
  const replies = mails.map((mail, place) => {
    // Looks for the issue that the mail asks about. The title loses its first word and its
    // capitals before it is sought in the mail: "A-7 Round prices" is found as "round prices".
    const asked = items.find(({ kind, title }) => {
      return kind === 'issue' && mail.body.includes(title.replace(/^\S+ /, '').toLowerCase());
    });
    // These two make sense only if an issue was found. Otherwise the reply is a gap for the user
    // to fill in, and neither is used.
    const who = asked?.author.email === email ? 'I do' : `${asked?.author.name} does`;
    const state = asked?.status?.toLowerCase();
    const reply = asked
      ? `${who}, and it is ${state}. Do start on it, and let us talk about it first.`
      : '[Your answer]';
    // Quotes the first line with a question mark. There is one, as the mails were chosen by it.
    const [line = ''] = mail.body.split('\n').filter((one) => one.includes('?'));
    return [
      `**${mail.title}**, from ${mail.author.name} [${place + 1}]`,
      `> ${line}`,
      `Hi ${mail.author.name.split(' ')[0]},`,
      reply,
      `Best regards,\\\n${givenName}`,
    ].join('\n\n');
  });
  const count = mails.length === 1 ? 'One e-mail waits' : `${mails.length} e-mails wait`;
  return { text: [`${count} for your answer:`, ...replies].join('\n\n'), cited };
}
