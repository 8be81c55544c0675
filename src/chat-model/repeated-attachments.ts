import type { ConversationMessage } from './conversation.ts';
import type { SourceDocument } from './source-document.ts';

/**
 * Files and tabs of earlier questions. The assistant has them only from here, so each further question
 * brings them again. Of several versions of a file the last one counts.
 *
 * @param added what the next question brings itself.
 */
export function attachmentsToRepeat(
  messages: readonly ConversationMessage[],
  added: readonly SourceDocument[] = [],
): SourceDocument[] {
  const taken = new Set(added.map(versionKeyOf));
  return findOwnAttachments(messages)
    .toReversed()
    .flatMap((own) => {
      const current = own.filter((document) => {
        if (!document.transient || taken.has(versionKeyOf(document))) return false;
        if (document.url) taken.add(document.url);
        return true;
      });
      // Two files of one name that came together are no versions of each other.
      for (const document of current) taken.add(versionKeyOf(document));
      return current;
    });
}

/** Files from this machine have no address, and another id each time. */
function versionKeyOf({ url, title, uuid }: SourceDocument): string {
  return url || (title ? `file ${title}` : `id ${uuid}`);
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
