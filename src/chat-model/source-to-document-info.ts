/*
 * Builds the protobuf message for one source document in a single pass. Plain fields are handed on
 * under the same name, tagged JSON values are translated with the schema of their enum or message,
 * and lastUpdatedMs and the size and time of media go through toWhole to become bigint. Nested
 * parts are built only when the source has them, so an absent one stays undefined.
 */
import { create } from '@bufbuild/protobuf';
import { type DocumentInfo, DocumentInfoSchema } from '#schemas/conversation.ts';
import {
  ChannelSchema,
  ConnectorPlatformSchema,
  ConnectorTypeSchema,
} from '#schemas/search-result.ts';
import { enumFromTaggedJson, fromTaggedJson } from '#schemas/tagged-json.ts';
import type { SourceDocument } from './source-document.ts';

/**
 * A document of an earlier message, as the history of a question takes it: everything but the text of
 * its pages, which would make each question larger than the one before.
 */
export function documentInfoToProto(source: SourceDocument): DocumentInfo {
  const { connectorInfo, fileTypeInfo, media, kqzRetrieverInfo } = source;
  // May be undefined although kqzRetrieverInfo is there. The message then still gets a
  // kqzFileIdentifier, with neither fileId nor linkInfo in it.
  const file = kqzRetrieverInfo?.kqzFileIdentifier;
  // A new top-level field of the source doesn't reach the message until it is listed here.
  // Citations without an id are dropped, and those without media keep their id but get no
  // citationType.
  return create(DocumentInfoSchema, {
    url: source.url,
    title: source.title,
    body: source.body,
    lastUpdatedMs: toWhole(source.lastUpdatedMs),
    brandedType: source.brandedType,
    ownerId: source.ownerId,
    thirdPartyId: source.thirdPartyId,
    uuid: source.uuid,
    relevanceScore: source.relevanceScore,
    index: source.index,
    transient: source.transient,
    citationType: source.citationType,
    retrievalSource: source.retrievalSource,
    inclusionType: source.inclusionType,
    previewUrl: source.previewUrl,
    connectorInfo: connectorInfo && {
      ...connectorInfo,
      connectorType: enumFromTaggedJson(ConnectorTypeSchema, connectorInfo.connectorType),
      platform: enumFromTaggedJson(ConnectorPlatformSchema, connectorInfo.platform),
    },
    fileTypeInfo,
    channel: source.channel && fromTaggedJson(ChannelSchema, source.channel),
    creator: source.creator,
    lastModifier: source.lastModifier,
    sender: source.sender,
    parent: source.parent,
    highlights: source.highlights,
    media: media && {
      ...media,
      size: toWhole(media.size),
      datetimeOriginalMs: toWhole(media.datetimeOriginalMs),
    },
    ocrResult: source.ocrResult,
    isSummarizable: source.isSummarizable,
    isAnswerable: source.isAnswerable,
    sourceModelSerialized: source.sourceModelSerialized,
    kqzRetrieverInfo: kqzRetrieverInfo && {
      kqzFileIdentifier: {
        fileId: file?.fileId,
        linkInfo: file?.linkInfo && { url: file.linkInfo.url },
      },
    },
    citationInfos: source.citationInfos
      ?.filter(({ citationId }) => citationId)
      .map(({ citationId, media: moment }) => ({
        citationId,
        citationType: moment && { case: 'media' as const, value: moment },
      })),
  });
}

/** Some apps tell times in fractions of a millisecond, which must not cost the user an answer. */
export function toWhole(value: number | string | undefined): bigint {
  // BigInt throws on a fraction, so it is cut off towards zero first: "1700.9" becomes 1700. A
  // missing value counts as 0.
  const integer = Math.trunc(Number(value ?? 0));
  // Text that is no number, infinity and anything beyond 2^53 - 1 become 0n instead of throwing or
  // carrying a rounded value.
  return Number.isSafeInteger(integer) ? BigInt(integer) : 0n;
}
