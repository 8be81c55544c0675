/*
 * Converts a source document of the chat model into the protobuf message that a question carries.
 * Fields are picked by name at each level, so a new field of the source doesn't go along until it
 * is added here. The nested parts have converters of their own, which turn tagged JSON into enums
 * and into protobuf's `case` and `value` pairs, and base64 text into bytes. Parts that the source
 * lacks stay unset.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { base64Decode } from '@bufbuild/protobuf/wire';
import type {
  SourceCitation,
  SourceConnectorInfo,
  SourceDocument,
  SourcePage,
  SourcePageContent,
} from '#chat-model/source-document.ts';
import { toWhole } from '#chat-model/source-to-document-info.ts';
import {
  type DocumentInfo,
  DocumentInfoSchema,
  type PageItemSchema,
} from '#schemas/conversation.ts';
import { ConnectorPlatformSchema, ConnectorTypeSchema } from '#schemas/search-result.ts';
import { enumFromTaggedJson } from '#schemas/tagged-json.ts';

/**
 * An attachment as the assistant takes it. Only what the assistant reads goes along: neither people
 * nor previews, nor how an earlier answer came to the document.
 */
export function sourceToDocumentInfo(source: SourceDocument): DocumentInfo {
  // A retriever info without a file identifier still yields an identifier message, with nothing
  // set in it. Citations go along only with an id; the check is against null and undefined, so
  // other falsy ids pass.
  const { connectorInfo, fileTypeInfo, kqzRetrieverInfo, documentContent, citationInfos } = source;
  const file = kqzRetrieverInfo?.kqzFileIdentifier;
  return create(DocumentInfoSchema, {
    url: source.url,
    title: source.title,
    lastUpdatedMs: toWhole(source.lastUpdatedMs),
    brandedType: source.brandedType,
    body: source.body,
    ownerId: source.ownerId,
    thirdPartyId: source.thirdPartyId,
    relevanceScore: source.relevanceScore,
    uuid: source.uuid,
    index: source.index,
    inclusionType: source.inclusionType,
    transient: source.transient,
    connectorInfo: connectorInfo && toConnectorInfo(connectorInfo),
    fileTypeInfo: fileTypeInfo && {
      id: fileTypeInfo.id,
      displayName: fileTypeInfo.displayName,
      icon: fileTypeInfo.icon,
    },
    kqzRetrieverInfo: kqzRetrieverInfo && {
      kqzFileIdentifier: { fileId: file?.fileId, linkInfo: { url: file?.linkInfo?.url } },
    },
    documentContent: documentContent && { pages: documentContent.pages?.map(toPage) },
    citationInfos: citationInfos?.filter(({ citationId }) => citationId != null).map(toCitation),
  });
}

/**
 * The type and the platform are split off because they come as tagged JSON and need their enum's
 * schema, while the remaining fields are passed on unchanged.
 */
function toConnectorInfo({ connectorType, platform, ...texts }: SourceConnectorInfo) {
  const { connectorId, displayName, connectorName, connectorIconUrl, icon } = texts;
  return {
    connectorId,
    connectorType: enumFromTaggedJson(ConnectorTypeSchema, connectorType),
    displayName,
    platform: enumFromTaggedJson(ConnectorPlatformSchema, platform),
    connectorName,
    connectorIconUrl,
    icon,
  };
}

/**
 * A page without `items` gets an empty list. An item whose content can't be converted keeps its
 * place and its embeddings, so the number of items stays the same.
 */
function toPage({ page_num: pageNum, items = [] }: SourcePage) {
  return {
    pageNum: toWhole(pageNum),
    items: items.map(({ content, embeddings }) => ({ content: toContent(content), embeddings })),
  };
}

/**
 * Undefined leaves the content unset. That happens for missing content, for a tag other than the
 * two here, and for a text that is empty.
 */
function toContent(
  content: SourcePageContent | undefined,
): MessageInitShape<typeof PageItemSchema>['content'] {
  switch (content?.['.tag']) {
    case 'text':
      return content.value ? { case: 'text', value: content.value } : undefined;
    case 'image': {
      // The source holds the bytes as base64 text, the message as a `Uint8Array`. An image without
      // bytes is still sent, with its URL alone.
      const bytes = content.bytes ? base64Decode(content.bytes) : undefined;
      return { case: 'image', value: { url: content.url, bytes } };
    }
    default:
      return undefined;
  }
}

function toCitation({ citationId, media }: SourceCitation) {
  if (!media) return { citationId };
  const { citedTimestampSeconds, highlightedTranscript, postfixTranscript, prefixTranscript } =
    media;
  const value = {
    citedTimestampSeconds,
    highlightedTranscript,
    postfixTranscript,
    prefixTranscript,
  };
  // Without `as const`, `case` would widen to `string` and no longer fit the union that `create`
  // expects.
  return { citationId, citationType: { case: 'media' as const, value } };
}
