/*
 * Creates, changes and ends links in the cloud, and keeps the user's own records in step with
 * them. A chat and a single answer take different paths: chats update their conversation and a
 * share time, answers update a stored list. Both paths meet in changeLink, which makes the actual
 * request, and sharedLinkOf turns the resulting token into an address.
 */
import { cloudHosts } from '#api/cloud-hosts.ts';
import type { ShareSettings } from '#chat-model/conversation.ts';
import { toShareSettings } from '#chat-model/share-settings.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { chatRoute } from '../entry/chat-route.ts';
import { noteShareTime } from './share-times.ts';
import { forgetSharedAnswer, noteSharedAnswer, sharedAnswersQuery } from './shared-answers.ts';

export type LinkAudience = 'public' | 'team_only' | 'none';

/** What a link shows: a whole chat, or one answer of it. */
export type SharedObject =
  | { type: 'chat_session'; conversationId: string; serverConversationId: string }
  | { type: 'chat_message'; messageId: string; title: string };

/** Makes or changes the link of a chat. "none" ends it. Answers what the cloud has made of that. */
export async function changeSharedLink(
  object: SharedObject,
  audience: LinkAudience,
): Promise<ShareSettings> {
  if (object.type === 'chat_session') {
    // Read before the change, because changeLink overwrites these settings.
    const { shareSettings } = await getp('conversation').getConversation(object.conversationId);
    const wasShared = (shareSettings?.audience ?? 'none') !== 'none';
    const settings = await changeLink(object, audience);
    const isShared = audience !== 'none';
    // Only a switch between shared and not shared touches the time: going from "team_only" to
    // "public" keeps the old one. Not awaited, as noteShareTime handles its own failures.
    if (isShared !== wasShared) void noteShareTime(object.serverConversationId, isShared);
    return settings;
  }
  const { messageId, title } = object;
  // Calls the query function directly, past the cache, so the date comes from the stored list
  // itself.
  const known = (await sharedAnswersQuery.queryFn()).find(
    (answer) => answer.messageId === messageId,
  );
  // An answer that is shared again with another audience keeps its first date.
  const since = known?.since ?? new Date();
  // Noted first: a link that is missing in the list could never be ended.
  if (audience !== 'none') await noteSharedAnswer(messageId, title, { audience }, since);
  const settings = await changeLink(object, audience).catch((error: unknown) => {
    // A link that is already gone counts as ended, so its entry can still be removed. Any other
    // failure is thrown on and leaves the entry in place.
    const isGone = audience === 'none' && isRecord(error) && error.status === 404;
    if (!isGone) throw error;
    return { audience };
  });
  if (audience === 'none') await forgetSharedAnswer(messageId);
  else await noteSharedAnswer(messageId, title, settings, since);
  return settings;
}

async function changeLink(object: SharedObject, audience: LinkAudience): Promise<ShareSettings> {
  const answer = await getp('hvk-api').callApiV2(
    'contextEngineConversationsCreateOrUpdateSharedLink',
    {
      object_type: { '.tag': object.type },
      object_id: object.type === 'chat_session' ? object.serverConversationId : object.messageId,
      audience: { '.tag': audience },
    },
  );
  const settings = toShareSettings(answer.shared_link_settings);
  if (!settings) throw new Error('The cloud has not told what became of the link');
  // When the reply names no audience, the requested one is taken.
  settings.audience ??= audience;
  if (object.type === 'chat_session') {
    await getp('conversation').updateConversationShareSettings(object.conversationId, settings);
    // The list says which chats are shared.
    void getp('conversation').refreshConversationList();
  }
  return settings;
}

export function sharedLinkOf(sharingToken: string): string {
  // An empty webOrigin falls through to the API host as well, hence || and not ??.
  const origin = buildSettings.webOrigin || cloudHosts().api;
  return `${origin}${chatRoute}?${new URLSearchParams({ sharingToken })}`;
}
