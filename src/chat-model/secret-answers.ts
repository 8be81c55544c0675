import { openAnswersOf, type SecretQuestions } from '#schemas/secret-answers.ts';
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

function secretQuestionsIn(messages: readonly ConversationMessage[]): SecretQuestions {
  const cards = messages.flatMap(({ messageType }) =>
    messageType.case === 'assistantMessage' ? (messageType.value.flair ?? []) : [],
  );
  return new Map(cards.flatMap(readCard));
}

function readCard({ envelope_id: id, payload_or_empty: payload }: FlairEnvelope) {
  const component = payload?.['.tag'] === 'payload' ? payload.component : undefined;
  if (!id || component?.['.tag'] !== 'question_prompt') return [];
  return openAnswersOf(id, component.questions ?? []);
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
