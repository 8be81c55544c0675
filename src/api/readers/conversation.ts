/*
 * Reads chats, their messages and the models on offer. Chats and models are checked field by
 * field, whereas messages need only be records here and keep their contents as they came.
 */
import type {
  AvailableModelRecord,
  ConversationMessageRecord,
  UserConversation,
} from '../records/conversation.ts';
import {
  flag,
  listOf,
  number,
  type Reader,
  record,
  recordOf,
  tagged,
  text,
  valuesOf,
} from './fields.ts';

/**
 * Each field must have a reader, even an optional one, so a field added to `UserConversation`
 * won't compile until it is read here.
 */
type Fields = { [Name in keyof UserConversation]-?: Reader<NonNullable<UserConversation[Name]>> };

const fields: Fields = {
  id: text,
  title: text,
  draft: recordOf({ content: text, write_agent_payload: text }),
  client_context: recordOf({
    timezone: text,
    client_scenario: text,
    client_scenario_id: text,
    trace_data: recordOf({ tags: listOf(text), metadata: valuesOf(text) }),
  }),
  created_ts: text,
  updated_ts: text,
  initial_agent: text,
  preview: text,
  stack_id: text,
  owner: recordOf({ display_name: text, email: text, profile_photo_url: text }),
  share_settings: recordOf({
    // Comes as a tagged record or as a bare number; anything else leaves the field out.
    audience: (value) => tagged(value) ?? number(value),
    sharing_token: text,
  }),
  pinned_ts: text,
  client_id: text,
};

/** A chat without its messages. */
export const readConversation = recordOf<UserConversation>(fields);

/** Whoever turns them into messages does it by their schema, which leaves out what is wrong. */
export const readMessages = listOf(
  (value) => record(value) as ConversationMessageRecord | undefined,
);

/**
 * A model with unreadable fields stays in the list without them, even without its `id`.
 */
export const readModels = listOf(
  recordOf<AvailableModelRecord>({
    id: text,
    display_name: text,
    description: text,
    is_third_party: flag,
    model_brand: text,
  }),
);
