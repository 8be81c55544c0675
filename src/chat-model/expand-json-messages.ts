/*
 * Replaces the text of JSON answers with the draft found in it and puts the other known fields
 * beside it in _jsonContent. Other messages, and answers that can't be read, pass through as the
 * same objects.
 */
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  AssistantMessageProto_Format,
  type ConversationMessageProto,
} from '#schemas/conversation.ts';
import type { AnswerMessage } from '#services/hvk-api/contract.ts';

const log = tagged('hvk-api');

/** Reads the answers that are written in JSON. The given messages stay as they are. */
export function expandJsonAssistantMessages(
  messages: readonly ConversationMessageProto[],
): AnswerMessage[] {
  return messages.map(expand);
}

function expand(message: ConversationMessageProto): AnswerMessage {
  const { messageType } = message;
  if (messageType.case !== 'assistantMessage') return message;
  if (messageType.value.format !== AssistantMessageProto_Format.JSON) return message;
  const json = parse(messageType.value.text);
  // Text such as 3 or null is valid JSON but has no fields, so it is treated like text that failed
  // to parse.
  if (!isRecord(json)) return message;
  const { draft_modifications: draftModifications } = json;
  // An answer without a draft shows no text, rather than its raw JSON.
  const text = typeof draftModifications === 'string' ? draftModifications : '';
  return {
    ...message,
    messageType: { case: 'assistantMessage', value: { ...messageType.value, text } },
    _jsonContent: {
      content: json.content,
      draftModifications,
      people: json.people,
      searchTerm: json.search_term,
      followUpSuggestions: json.follow_up_suggestions,
    },
  };
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // Without the failure itself, which quotes the text.
    log.errorRemoteNoPii('Message text is of type JSON format but is not valid JSON');
    return undefined;
  }
}
