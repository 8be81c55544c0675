import { isOutOfReach } from '#api/api-response-error.ts';
import { createConversationServerClient } from '#chat-model/server-client.ts';
import { t } from '#i18n/i18n.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { CannotBeSentError } from '#ui/thread/prompt/send-or-keep.ts';
import type { SharedConversationOwner } from '../sharing/shared-link-header.tsx';

const log = tagged('openSharedChat');

/** A chat of somebody else, which the user reads by its link. */
export interface SharedChat {
  sharingToken: string;
  serverConversationId: string;
  owner: SharedConversationOwner;
  title: string;
  /** How many messages the owner has shared. Those after them are the user's own. */
  messageCount: number;
}

/** Under this name stand the id of the copy and the draft as read, for all windows and the next run. No list of chats leads there. */
const nameOfCopy = (sharingToken: string) => `shared-chat ${sharingToken}`;

/** Makes a copy on this machine. The cloud makes one of its own when the user answers there. */
export async function openSharedChat(
  sharingToken: string,
): Promise<{ id: string; shared: SharedChat }> {
  const client = createConversationServerClient(getp('hvk-api').callApiV2);
  const { conversation } = await client.getSharedConversation(sharingToken);
  const { serverConversationId = '', title = '', owner, messages, markdownDraft } = conversation;
  const service = getp('conversation');
  const known = await findCopy(sharingToken, messages);
  const id = known?.id ?? (await service.createNewConversation()).id;
  await service.replaceAllMessages(id, messages);
  // They may have written in the draft, too.
  const isDraftAsRead = !known || known.draft === known.readDraft;
  if (isDraftAsRead && markdownDraft && markdownDraft !== known?.draft)
    await service.updateConversationDraft(id, markdownDraft);
  if (isDraftAsRead) {
    const copy = { written: id, sent: markdownDraft ?? '' };
    await getp('unsent-texts')
      .keepText(nameOfCopy(sharingToken), copy)
      .catch((error: unknown) => log.warnLocal('The copy of a chat is not remembered', error));
  }
  const shared: SharedChat = {
    sharingToken,
    serverConversationId,
    owner: readOwner(owner),
    title,
    messageCount: messages.length,
  };
  return { id, shared };
}

interface Copy {
  id: string;
  draft: string;
  /** The draft as its owner had written it when it was read. */
  readDraft: string;
}

/**
 * Whoever comes back to a link finds what they have begun to write there, also when the owner has gone on. Once
 * they have asked, that copy is a chat of their own.
 */
async function findCopy(
  sharingToken: string,
  shared: readonly { id: string }[],
): Promise<Copy | undefined> {
  const found = await getp('unsent-texts')
    .readText(nameOfCopy(sharingToken))
    .catch((error: unknown) => log.warnLocal('The copy of a chat is unknown', error));
  if (!found?.written) return undefined;
  const { written: id, sent: readDraft } = found;
  const copy = await getp('conversation').getConversation(id);
  const isAsRead =
    !copy.serverConversationId && copy.messages.every((it, place) => it.id === shared[place]?.id);
  return isAsRead ? { id, draft: copy.markdownDraft ?? '', readDraft } : undefined;
}

/** The owner may have ended the link while it was read: the cloud answers no question there. */
export async function requireShared(sharing_token: string): Promise<void> {
  try {
    await getp('hvk-api').callApiV2('contextEngineConversationsGetUserConversation', {
      sharing_token,
    });
  } catch (error) {
    if (isOutOfReach(error)) throw new CannotBeSentError(t('shared_chat_ended'));
  }
}

function readOwner(owner: unknown): SharedConversationOwner {
  if (!isRecord(owner)) return {};
  const text = (key: string) => {
    const value = owner[key];
    return typeof value === 'string' && value ? value : undefined;
  };
  return {
    displayName: text('display_name'),
    email: text('email'),
    profilePhotoUrl: text('profile_photo_url'),
  };
}
