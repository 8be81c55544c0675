import type * as Schemas from '#schemas/conversation.ts';
import type * as Stored from '#schemas/stored-conversations.ts';
import type { TaggedJson } from '#schemas/tagged-json-type.ts';
import type { Tagged } from './tagged.ts';

/*
 * Routes and streams carry the same messages, here as JSON. `fromTaggedJson` and `toTaggedJson` turn
 * one form into the other.
 */

/** A chat that the cloud keeps, without its messages. */
export type UserConversation = TaggedJson<Stored.UserConversation>;

export type ConversationClientContext = TaggedJson<Schemas.ConversationClientContext>;

export type ConversationMessageRecord = TaggedJson<Schemas.ConversationMessageProto>;

/** A document as the assistant receives and cites it. */
export type DocumentInfoRecord = TaggedJson<Schemas.DocumentInfo>;

/** A language model that the user may choose. */
export interface AvailableModelRecord {
  id?: string;
  display_name?: string;
  description?: string;
  is_third_party?: boolean;
  /** Whose logo stands beside it. */
  model_brand?: string;
}

/** What the language model wrote, in the routes that ask it directly. */
export interface ChatGenerations {
  results: {
    generations?: {
      chat_message?: Tagged<'assistant_message'> & {
        content?: { text?: string };
        tool_calls?: { id?: string; function?: { name?: string; arguments?: string } }[];
      };
    }[];
  }[];
}
