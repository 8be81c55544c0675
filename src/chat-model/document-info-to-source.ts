/*
 * Turns a document message into a plain object, field by field, so that only what is listed here
 * gets through. documentInfoToSource does the copying and leaves the nested parts to small
 * helpers: toChannel, which gets its type from toChannelType, toPerson and toCitation. They differ
 * in what they make of a missing part: a missing person stays undefined, a missing channel becomes
 * one with empty fields, and a citation without an id vanishes from the list.
 */
import type { CitationInfo, DocumentInfo } from '#schemas/conversation.ts';
import { type Channel, ChannelTypeSchema, type Person } from '#schemas/search-result.ts';
import { enumToTaggedJson } from '#schemas/tagged-json.ts';
import type {
  SourceChannel,
  SourceCitation,
  SourceDocument,
  SourcePerson,
} from './source-document.ts';

/** A document that the assistant cites or used, as chats keep and show it. */
export function documentInfoToSource(document: DocumentInfo): SourceDocument {
  const { parent, media, ocrResult, kqzRetrieverInfo } = document;
  const file = kqzRetrieverInfo?.kqzFileIdentifier;
  // Times and sizes go through Number, so the result holds plain numbers. The parts guarded with
  // && stay undefined when the document has none, whereas a retriever info without a file still
  // gets an identifier, with the fileId ''.
  return {
    url: document.url,
    title: document.title,
    lastUpdatedMs: Number(document.lastUpdatedMs),
    brandedType: document.brandedType,
    body: document.body,
    ownerId: document.ownerId,
    thirdPartyId: document.thirdPartyId,
    relevanceScore: document.relevanceScore,
    uuid: document.uuid,
    index: document.index,
    connectorInfo: document.connectorInfo,
    fileTypeInfo: document.fileTypeInfo,
    channel: toChannel(document.channel),
    citationType: document.citationType,
    retrievalSource: document.retrievalSource,
    previewUrl: document.previewUrl,
    inclusionType: document.inclusionType,
    transient: document.transient,
    creator: toPerson(document.creator),
    lastModifier: toPerson(document.lastModifier),
    sender: toPerson(document.sender),
    parent: parent && { id: parent.id, displayName: parent.displayName, url: parent.url },
    highlights: Object.fromEntries(
      Object.entries(document.highlights).map(([field, { text }]) => [field, { text }]),
    ),
    media: media && {
      matchType: media.matchType,
      previewUrl: media.previewUrl,
      size: Number(media.size),
      xPixels: media.xPixels,
      yPixels: media.yPixels,
      datetimeOriginalMs: Number(media.datetimeOriginalMs),
    },
    ocrResult: ocrResult && { ocrText: ocrResult.ocrText, matchedOnOcr: ocrResult.matchedOnOcr },
    isSummarizable: document.isSummarizable,
    isAnswerable: document.isAnswerable,
    sourceModelSerialized: document.sourceModelSerialized,
    kqzRetrieverInfo: kqzRetrieverInfo && {
      kqzFileIdentifier: {
        fileId: file?.fileId ?? '',
        ...(file?.linkInfo && { linkInfo: { url: file.linkInfo.url } }),
      },
    },
    citationInfos: document.citationInfos.flatMap(toCitation),
  };
}

/**
 * The result is there even for undefined: id, name and url are then '', the time is 0, there are
 * no members, and the type is looked up for 0.
 */
function toChannel(channel: Channel | undefined): SourceChannel {
  return {
    id: channel?.id ?? '',
    name: channel?.name ?? '',
    url: channel?.url ?? '',
    created_at_ms: Number(channel?.createdAtMs ?? 0),
    members: (channel?.members ?? []).map((member) => ({
      display_name: member.displayName,
      email: member.email,
      profile_image_url: member.profileImageUrl,
      alias_handle: member.aliasHandle,
      profile_link: member.profileLink,
    })),
    type: toChannelType(channel?.type ?? 0),
  };
}

function toChannelType(type: number): SourceChannel['type'] {
  const tag = enumToTaggedJson(ChannelTypeSchema, type);
  // A number here means that no tag came back for the type. The unset tag stands in, so callers
  // can rely on an object with ".tag".
  return typeof tag === 'number' ? { '.tag': 'channel_type_unset' } : tag;
}

function toPerson(person: Person | undefined): SourcePerson | undefined {
  if (!person) return undefined;
  const { displayName, email, profileImageUrl } = person;
  return { displayName, email, profileImageUrl };
}

/** Nothing for a citation that no place in the answer can refer to. */
function toCitation({ citationId, citationType }: CitationInfo): SourceCitation[] {
  // The caller uses flatMap, so an empty array drops the entry: the ids '' and 'c1' give one
  // citation, 'c1'.
  if (!citationId) return [];
  if (citationType.case !== 'media') return [{ citationId }];
  // The message's own type name is taken out, so that media holds nothing but its data fields.
  const { $typeName: _, ...media } = citationType.value;
  return [{ citationId, media }];
}
