import type { ConversationMessage } from './conversation.ts';
import type { SourceDocument } from './source-document.ts';

/**
 * Files and tabs of earlier questions. The assistant has them only from here, so each further question
 * brings them again.
 */
export function attachmentsToRepeat(messages: readonly ConversationMessage[]): SourceDocument[] {
  return messages.flatMap((message) => attachmentsOf(message).filter(({ transient }) => transient));
}

/**
 * What the user has attached to each message itself, by its place: neither the files of earlier ones nor
 * what holds for the whole chat, such as the items of a stack.
 */
export function findOwnAttachments(
  messages: readonly ConversationMessage[],
): readonly (readonly SourceDocument[])[] {
  /** What a question brings along by itself. */
  let repeated = new Map<string | undefined, SourceDocument>();
  return messages.map((message) => {
    const all = attachmentsOf(message);
    if (message.messageType.case !== 'userMessage') return all;
    const own = all.filter((document) => !repeated.has(keyOf(document)));
    const lasting = [...repeated.values()].filter(({ transient }) => transient);
    repeated = new Map([...lasting, ...all].map((document) => [keyOf(document), document]));
    // Without words, the question is about its files, whoever has brought them.
    return own.length > 0 || message.messageType.value.text.trim() ? own : all;
  });
}

const none: readonly SourceDocument[] = [];

function attachmentsOf({ messageType }: ConversationMessage): readonly SourceDocument[] {
  return messageType.case === 'userMessage' ? messageType.value.attachments : none;
}

function keyOf({ uuid, url }: SourceDocument): string | undefined {
  return uuid || url;
}
