import { create, isMessage } from '@bufbuild/protobuf';
import type { ConversationMessageRecord } from '#api/records/conversation.ts';
import {
  AssistantMessageProto_Format,
  AssistantMessageProtoSchema,
  ConversationMessageProtoSchema,
  type DocumentInfo,
  DocumentInfoSchema,
  UserMessageProtoSchema,
} from '#schemas/conversation.ts';
import { type SearchResult, SearchResultSchema } from '#schemas/search-result.ts';
import { fromTaggedJson, toTaggedJson } from '#schemas/tagged-json.ts';
import { isInstruction } from './agent-instructions.ts';

/**
 * What others may read of a chat: the words that stand there, and the names of files. Questions also tell the
 * assistant things that nobody sees, such as the draft as it was then or the whole template.
 */
export function toSharedMessages(
  records: readonly ConversationMessageRecord[],
): ConversationMessageRecord[] {
  return records.flatMap((record) => {
    const { id, timestamp, messageType } = fromTaggedJson(ConversationMessageProtoSchema, record);
    const share = (shown: typeof messageType) => {
      const message = create(ConversationMessageProtoSchema, { id, messageType: shown });
      return toTaggedJson(ConversationMessageProtoSchema, { ...message, timestamp });
    };
    if (messageType.case === 'userMessage') {
      const { text, attachments, agentIds, llmIgnore, flairAction } = messageType.value;
      if (isInstruction(text)) return [];
      const shown = { text, attachments: attachments.map(toName), agentIds, llmIgnore };
      const value = { ...create(UserMessageProtoSchema, shown), flairAction };
      return share({ case: 'userMessage', value });
    }
    if (messageType.case !== 'assistantMessage') return [];
    // What the assistant wants to do with the owner's files is not for readers to allow.
    const { text, format, cited, agentId, flair } = messageType.value;
    const isJson = format === AssistantMessageProto_Format.JSON;
    const shown = {
      text: isJson ? shareFoundIn(text) : text,
      format,
      cited: cited.map(toName),
      agentId,
    };
    const value = { ...create(AssistantMessageProtoSchema, shown), flair: shareFound(flair) };
    return share({ case: 'assistantMessage', value });
  });
}

/** A document without what is in it, who has it and where it lies on the owner's machine. */
export function toName(document: DocumentInfo): DocumentInfo {
  const { title, url, uuid, index, lastUpdatedMs, brandedType } = document;
  const { connectorInfo, fileTypeInfo, citationType, inclusionType, citationInfos } = document;
  const name = create(DocumentInfoSchema, {
    title,
    url: /^https?:/i.test(url) ? url : '',
    uuid,
    index,
    lastUpdatedMs,
    brandedType,
    citationType,
    inclusionType,
    citationInfos: citationInfos.map(({ citationId }) => ({ citationId })),
  });
  return { ...name, connectorInfo, fileTypeInfo };
}

/** What the rows of found documents show. */
const shownParts = [
  ...['uuid', 'title', 'url', 'description', 'highlights', 'displayName', 'profileImageUrl'],
  ...['connectorInfo', 'connectorType', 'connectorId', 'recordType', 'logicalType', 'brandedType'],
  ...['fileTypeInfo', 'mimeType', 'extension', 'displayIconOverride', 'brandedSiteInfo', 'emoji'],
  ...['updatedAtMs', 'providerUpdatedAtMs', 'providerCreatedAtMs', 'previewUrl', 'colorIndex'],
  ...['creator', 'lastModifier', 'sender', 'assignedTo', 'channel', 'parent', 'virtualPath'],
  ...['startTime', 'endTime', 'isAllDay', 'location', 'attendees', 'attendeesCount'],
  ...['status', 'normalizedStatus', 'priority', 'normalizedPriority', 'category', 'referenceId'],
] as (keyof SearchResult)[];

/** The same with the documents that it shows as they are shown: readers may not have them. */
function shareFound<Value>(value: Value): Value;
function shareFound(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(shareFound);
  if (typeof value !== 'object' || value === null || ArrayBuffer.isView(value)) return value;
  if (isMessage(value, SearchResultSchema)) {
    return create(
      SearchResultSchema,
      Object.fromEntries(shownParts.map((part) => [part, value[part]])),
    );
  }
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, shareFound(part)]));
}

/** An answer that is JSON holds them in the form of the search. */
function shareFoundIn(text: string): string {
  const { content, ...rest } = JSON.parse(text);
  const results = content?.results?.map((result: object) =>
    toTaggedJson(SearchResultSchema, shareFound(fromTaggedJson(SearchResultSchema, result))),
  );
  return JSON.stringify({ ...rest, content: { ...content, ...(results && { results }) } });
}
