import type { ConversationMessageProto } from './conversation.ts';

/**
 * Answers to questions that ask for something secret, such as a password, become empty: only the turn that gives
 * them needs them.
 */
export function hideSecretAnswersInProto<Message extends ConversationMessageProto>(
  messages: Message[],
): Message[] {
  const cards = messages.flatMap(({ messageType }) =>
    messageType.case === 'assistantMessage' ? messageType.value.flair : [],
  );
  const questions: SecretQuestions = new Map(
    cards.flatMap(({ envelopeId, payloadOrEmpty }) => {
      const component = payloadOrEmpty.value?.component;
      if (component?.case !== 'questionPrompt') return [];
      return openAnswersOf(
        envelopeId,
        component.value.questions.map(({ id, isSecret }) => ({ id, is_secret: isSecret })),
      );
    }),
  );
  if (questions.size === 0) return messages;
  return messages.map((message) => {
    const { messageType } = message;
    const action = messageType.case === 'userMessage' ? messageType.value.flairAction : undefined;
    const open = questions.get(action?.envelopeId ?? '');
    if (messageType.case !== 'userMessage' || !action || !open) return message;
    const params = action.params.map((param) =>
      open.has(param.key)
        ? param
        : { ...param, value: { case: 'stringValue' as const, value: '' } },
    );
    const value = { ...messageType.value, flairAction: { ...action, params } };
    return { ...message, messageType: { ...messageType, value } };
  });
}

/** By the id of their card: the ids of all other questions on it, whose answers may be kept. */
export type SecretQuestions = ReadonlyMap<string, ReadonlySet<string>>;

/** Nothing for a card that asks for nothing secret. */
export function openAnswersOf(
  cardId: string,
  questions: readonly { id?: string; is_secret?: boolean }[],
) {
  if (!questions.some((question) => question.is_secret)) return [];
  const open = questions.filter((question) => !question.is_secret);
  return [[cardId, new Set(open.flatMap((question) => question.id ?? []))] as const];
}
