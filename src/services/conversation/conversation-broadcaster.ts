/*
 * Passes conversation updates between instances over one BroadcastChannel per conversation id,
 * opened by the first post or subscription. A posted update goes out on that channel; an incoming
 * one is checked for shape and id, then handed to the listeners registered under the id. The last
 * unsubscription closes the channel, and disposing closes whatever is still open. Failures while
 * posting or in a listener are logged and don't reach the caller.
 */
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('service-conversation');

export interface ConversationUpdateBroadcast {
  type: 'conversation-update';
  conversationId: string;
  messages: ConversationMessage[];
  metadata: BroadcastMetadata;
  isStreaming: boolean;
  /** Milliseconds since the epoch. */
  timestamp: number;
}

export type BroadcastMetadata = Partial<
  Pick<
    Conversation,
    | 'serverConversationId'
    | 'suggestedQueries'
    | 'markdownDraft'
    | 'clientContext'
    | 'progressUpdates'
    | 'assistRequestId'
    | 'spanId'
    | 'braintrustProjectName'
  >
>;

type Listener = (update: ConversationUpdateBroadcast) => void;

/**
 * Tells other instances of this service what happens in a conversation. Windows don't listen here:
 * they observe it.
 */
export class ConversationBroadcaster {
  readonly #channels = new Map<string, BroadcastChannel>();
  /**
   * An id can have a channel without a listener set, when this side has only posted. Subscribing
   * makes sure that both exist.
   */
  readonly #listeners = new Map<string, Set<Listener>>();

  broadcastUpdate(
    conversationId: string,
    messages: ConversationMessage[],
    metadata: BroadcastMetadata,
    isStreaming = false,
  ): void {
    try {
      const update: ConversationUpdateBroadcast = {
        type: 'conversation-update',
        conversationId,
        messages,
        metadata,
        isStreaming,
        timestamp: Date.now(),
      };
      // A BroadcastChannel doesn't deliver to the object that posts, so this instance's own
      // listeners don't hear the update. Content that can't be cloned throws here and ends in the
      // catch.
      this.#getChannel(conversationId).postMessage(update);
      const details = { messageCount: messages.length, isStreaming };
      log.debug(`Broadcast update for conversation ${conversationId}`, details);
    } catch (error) {
      log.errorRemoteNoPii('Failed to broadcast update', { error, conversationId });
    }
  }

  /** @returns ends it. */
  subscribe(conversationId: string, listener: Listener): () => void {
    this.#getChannel(conversationId);
    const listeners = this.#listeners.get(conversationId) ?? new Set();
    this.#listeners.set(conversationId, listeners.add(listener));
    log.infoRemoteNoPii(`Subscribed to broadcasts for conversation ${conversationId}`);
    return () => {
      listeners.delete(listener);
      // The identity check covers a set that is no longer the registered one, after dispose or a
      // fresh subscription. Without it, a late second call would close the channel under the new
      // listeners.
      if (listeners.size > 0 || this.#listeners.get(conversationId) !== listeners) return;
      this.#listeners.delete(conversationId);
      this.#close(conversationId);
    };
  }

  dispose(): void {
    // Deleting the current key while iterating a Map is allowed, so no copy of the keys is needed.
    for (const conversationId of this.#channels.keys()) this.#close(conversationId);
    this.#listeners.clear();
  }

  #getChannel(conversationId: string): BroadcastChannel {
    const open = this.#channels.get(conversationId);
    if (open) return open;
    const channel = new BroadcastChannel(`conversation-sync-${conversationId}`);
    channel.onmessage = ({ data }) => this.#receive(conversationId, data);
    // An open channel would keep the process from ending.
    if ('unref' in channel && typeof channel.unref === 'function') channel.unref();
    this.#channels.set(conversationId, channel);
    log.infoRemoteNoPii(`Created broadcast channel for conversation ${conversationId}`);
    return channel;
  }

  #close(conversationId: string): void {
    this.#channels.get(conversationId)?.close();
    this.#channels.delete(conversationId);
    log.infoRemoteNoPii(`Closed broadcast channel for conversation ${conversationId}`);
  }

  #receive(conversationId: string, data: unknown): void {
    if (!isUpdate(data, conversationId)) {
      log.warnRemoteNoPii('Ignored non conversation-update broadcast', { conversationId });
      return;
    }
    for (const listener of this.#listeners.get(conversationId) ?? []) {
      // One try per listener, so that one that throws doesn't keep the update from the rest.
      try {
        listener(data);
      } catch (error) {
        log.errorRemoteNoPii('Error in broadcast listener', { error });
      }
    }
  }
}

function isUpdate(data: unknown, conversationId: string): data is ConversationUpdateBroadcast {
  return (
    isRecord(data) &&
    data.type === 'conversation-update' &&
    data.conversationId === conversationId &&
    Array.isArray(data.messages) &&
    isRecord(data.metadata)
  );
}
