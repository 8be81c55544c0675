import type { ConversationMessageProto } from '#schemas/conversation.ts';
import type { ConversationMessage } from './conversation.ts';
import type { FlairAction, FlairEnvelope } from './flair.ts';

/**
 * Some questions of the assistant ask for something secret, such as a password. The answer goes out
 * once, with the turn that gives it. Everything that is kept or shown gets the message from here,
 * with an empty value in its place.
 */
export function hideSecretAnswers(messages: ConversationMessage[]): ConversationMessage[] {
  const questions = secretQuestionsIn(messages);
  if (questions.size === 0) return messages;
  return messages.map((message) => {
    const { messageType } = message;
    if (messageType.case !== 'userMessage' || !messageType.value.flairAction) return message;
    const flairAction = withoutSecrets(messageType.value.flairAction, questions);
    if (flairAction === messageType.value.flairAction) return message;
    return {
      ...message,
      messageType: { ...messageType, value: { ...messageType.value, flairAction } },
    };
  });
}

/** `hideSecretAnswers` for messages as the assistant sends them. */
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
      return describe(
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
type SecretQuestions = ReadonlyMap<string, ReadonlySet<string>>;

function secretQuestionsIn(messages: readonly ConversationMessage[]): SecretQuestions {
  const cards = messages.flatMap(({ messageType }) =>
    messageType.case === 'assistantMessage' ? (messageType.value.flair ?? []) : [],
  );
  return new Map(cards.flatMap(readCard));
}

function readCard({ envelope_id: id, payload_or_empty: payload }: FlairEnvelope) {
  const component = payload?.['.tag'] === 'payload' ? payload.component : undefined;
  if (!id || component?.['.tag'] !== 'question_prompt') return [];
  return describe(id, component.questions ?? []);
}

function describe(cardId: string, questions: readonly { id?: string; is_secret?: boolean }[]) {
  if (!questions.some((question) => question.is_secret)) return [];
  const open = questions.filter((question) => !question.is_secret);
  return [[cardId, new Set(open.flatMap((question) => question.id ?? []))] as const];
}

function withoutSecrets(action: FlairAction, questions: SecretQuestions): FlairAction {
  const open = questions.get(action.envelope_id ?? '');
  if (!open || !action.params) return action;
  return {
    ...action,
    params: action.params.map((param) =>
      open.has(param.key ?? '')
        ? param
        : { ...param, value: { '.tag': 'string_value', string_value: '' } },
    ),
  };
}
