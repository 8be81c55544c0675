import type { ConversationMessage, MessageType } from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';

export interface ForkOptions {
  /** Keeps what only this machine has of a shared conversation that the cloud has just copied. */
  preserveForkHistory?: boolean | undefined;
  hadServerConversationId: boolean;
}

/**
 * The conversation as the cloud has it, behind what only this machine has of a copied one.
 *
 * @param existing what was there before the turn.
 */
export function mergeStreamedMessages(
  existing: readonly ConversationMessage[],
  streamed: readonly ConversationMessage[],
  { preserveForkHistory, hadServerConversationId }: ForkOptions,
): readonly ConversationMessage[] {
  const [first] = streamed;
  if (!preserveForkHistory || hadServerConversationId || !first) return streamed;
  const index = first.id ? existing.findIndex(({ id }) => id === first.id) : -1;
  if (index >= 0) return [...existing.slice(0, index), ...streamed];
  if (existing.length === 0 || streamed.length > existing.length) return streamed;
  return [...existing, ...streamed];
}

/** Gives a message the sources that the assistant has left out. Gets its place among the streamed ones. */
export type RestoreSources = (message: ConversationMessage, index: number) => ConversationMessage;

/**
 * The assistant sends its sources back without much of what the interface shows of them, or not at
 * all: that comes from the messages that are here already.
 *
 * @param all messages before the turn and the posted ones.
 */
export function createSourceRestorer(all: readonly ConversationMessage[]): RestoreSources {
  // The cloud knows nothing of our own error messages.
  const existing = all.filter(({ status }) => status !== 'error');
  const known = new Map<string, SourceDocument>();
  for (const source of existing.flatMap(({ messageType }) => sourcesOf(messageType))) {
    if (source.uuid) known.set(source.uuid, source);
  }
  const byId = new Map(existing.filter(({ id }) => id).map((message) => [message.id, message]));
  const merge = (sources: readonly SourceDocument[], former: readonly SourceDocument[] = []) =>
    sources.length > 0 ? sources.map((source) => mergeSourceDocument(source, known)) : [...former];
  return (message, index) => {
    const { messageType } = message;
    const former = (byId.get(message.id) ?? postedAt(existing, index))?.messageType;
    if (messageType.case === 'userMessage') {
      const before = former?.case === 'userMessage' ? former.value : undefined;
      const attachments = merge(messageType.value.attachments, before?.attachments);
      return {
        ...message,
        messageType: { ...messageType, value: { ...messageType.value, attachments } },
      };
    }
    if (messageType.case !== 'assistantMessage') return message;
    const before = former?.case === 'assistantMessage' ? former.value : undefined;
    const cited = merge(messageType.value.cited, before?.cited);
    const context = merge(messageType.value.context, before?.context);
    return {
      ...message,
      messageType: { ...messageType, value: { ...messageType.value, cited, context } },
    };
  };
}

/** A posted message has no id of the cloud's yet, but it has its place. */
function postedAt(
  existing: readonly ConversationMessage[],
  index: number,
): ConversationMessage | undefined {
  const message = existing[index];
  return message && isFromHere(message) ? message : undefined;
}

/** What the assistant leaves out or sends empty. */
const filledFields = [
  'url',
  'lastUpdatedMs',
  'brandedType',
  'body',
  'ownerId',
  'thirdPartyId',
  'relevanceScore',
  'index',
  'citationType',
  'retrievalSource',
  'previewUrl',
  'inclusionType',
  'sourceModelSerialized',
] as const satisfies (keyof SourceDocument)[];

export function mergeSourceDocument(
  streamed: SourceDocument,
  known: ReadonlyMap<string, SourceDocument>,
): SourceDocument {
  const existing = streamed.uuid ? known.get(streamed.uuid) : undefined;
  if (!existing) return streamed;
  const present = Object.entries(streamed).filter(([, value]) => value != null);
  const merged: SourceDocument = { ...existing, ...Object.fromEntries(present) };
  for (const field of filledFields) {
    if (!streamed[field]) Object.assign(merged, { [field]: existing[field] });
  }
  if (!streamed.channel?.id) merged.channel = existing.channel;
  const title = streamed.title?.trim().toLowerCase();
  if (!title || title === 'untitled') merged.title = existing.title;
  if (Object.keys(streamed.highlights ?? {}).length === 0) merged.highlights = existing.highlights;
  if (!streamed.citationInfos?.length) merged.citationInfos = existing.citationInfos;
  return merged;
}

function sourcesOf(type: MessageType): SourceDocument[] {
  if (type.case === 'userMessage') return type.value.attachments;
  return type.case === 'assistantMessage' ? [...type.value.cited, ...type.value.context] : [];
}
