import type { ConversationMessage } from '#chat-model/conversation.ts';
import type { FlairEnvelope } from '#chat-model/flair.ts';
import { type RefinementCard, toRefinementCards } from '#chat-model/refinement-card.ts';

/** What the builder wants to know now: its last words ask it. */
export function findOpenQuestions(messages: readonly ConversationMessage[]): RefinementCard[] {
  const last = messages.at(-1);
  if (last?.status !== 'success' || last.messageType.case !== 'assistantMessage') return [];
  return (last.messageType.value.flair ?? []).flatMap(questionsOf);
}

/** Questions stand where they are answered, in place of the field, and not in the talk as well. */
export function withoutQuestions(messages: readonly ConversationMessage[]): ConversationMessage[] {
  return messages.map((message) => {
    const { messageType } = message;
    if (messageType.case !== 'assistantMessage' || !messageType.value.flair?.length) return message;
    const flair = messageType.value.flair.filter((card) => questionsOf(card).length === 0);
    return {
      ...message,
      messageType: { case: 'assistantMessage', value: { ...messageType.value, flair } },
    };
  });
}

function questionsOf({ payload_or_empty: content }: FlairEnvelope): RefinementCard[] {
  const component = content?.['.tag'] === 'payload' ? content.component : undefined;
  if (component?.['.tag'] !== 'refinement_cards') return [];
  return toRefinementCards(component.cards ?? []).filter(({ message }) => message);
}
