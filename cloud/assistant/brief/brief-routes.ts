import { setTimeout } from 'node:timers/promises';
import { CloudError } from '../../cloud-error.ts';
import type { RouteHandlers } from '../../cloud-part.ts';
import type { RequestContext } from '../../request-context.ts';
import { ConversationStore } from '../conversation-store.ts';
import { inOwnLanguage } from './brief-language.ts';
import { overridesOf, promptRoutes, prompts } from './brief-prompts.ts';
import { wishInEnglish } from './wish-in-english.ts';
import { writeCards } from './write-cards.ts';
import { writeNarrative } from './write-narrative.ts';

interface WrittenBrief {
  text: string;
  /** Milliseconds since the epoch. */
  writtenAt: number;
  /** In whose language. */
  locale?: string;
}

/** Milliseconds that the first brief of a day takes; another one is there sooner. */
const firstDelayMs = 12_000;
const delayShare = 0.25;

/** Briefs by the prompts that write them. */
export const briefRoutes: RouteHandlers = {
  async controlCenterGetCatchMeUp({ prompt_id, lazy_evaluate, force_refresh }, context) {
    const { store, user, signal } = context;
    const prompt = prompts.find(({ id }) => id === prompt_id);
    if (!prompt) throw new CloudError('unknown_prompt', 404);
    const shelf = store.records<WrittenBrief>('daily-brief', user.accountId);
    const known = shelf.get(prompt_id)?.value;
    const isOfToday =
      known &&
      new Date(known.writtenAt).toDateString() === new Date().toDateString() &&
      known.locale === user.locale;
    if (known && isOfToday && lazy_evaluate && !force_refresh) return answer(known);

    const delay = store.records<number>('brief-delay').get('')?.value ?? firstDelayMs;
    // The cards are written before the narrative, from the same material.
    const isFirst = !isOfToday && prompt.kind === 'cards';
    await setTimeout(isFirst ? delay : delay * delayShare, undefined, { signal });
    const wishes = wishesOf(prompt_id, context);
    const text =
      prompt.kind === 'cards'
        ? JSON.stringify({ cards: inOwnLanguage(writeCards(context, wishes), context) })
        : inOwnLanguage(writeNarrative(context, wishes), context);
    const written = { text, writtenAt: Date.now(), locale: user.locale };
    shelf.put(prompt_id, written);
    return answer(written);
  },

  controlCenterResolveDailySummaryConversationId({ prompt_id, conversation_id }, context) {
    new ConversationStore(context).open(conversation_id);
    conversationsOf(context).put(prompt_id, conversation_id);
    return {};
  },

  ...promptRoutes,
};

const answer = ({ text, writtenAt }: WrittenBrief) => ({
  entries: [{ chat_response: text, generated_at_ms: writtenAt }],
});

/** In which chat the user speaks about the briefs of a prompt. */
const conversationsOf = ({ store, user }: RequestContext) =>
  store.records<string>('brief-conversation', user.accountId);

/** What has been said there that is no question, and what the prompt itself has been told. */
function wishesOf(promptId: string, context: RequestContext): string[] {
  const id = conversationsOf(context).get(promptId)?.value;
  const messages = (id && new ConversationStore(context).find(id)?.messages) || [];
  const said = messages.flatMap(({ message_type: type }) =>
    type?.['.tag'] === 'user_message' && type.text ? [wishInEnglish(type.text) ?? type.text] : [],
  );
  const isWish = (text: string) =>
    /^(?:please )?(?:leave|hide|skip|drop|remove|no|less|fewer|ignore|don[’']t|begin|start|focus|put|more)\b/i.test(
      text,
    );
  return [...overridesOf(promptId, context), ...said].filter(isWish);
}
