/*
 * Converts documents between the form that chats keep and the snake_case JSON of the routes.
 * Outwards, documentInfoToApiJson fills missing plain fields with empty defaults and leaves out
 * whole groups that the source lacks. Inwards, documentInfoFromApiJson decodes the JSON into a
 * message, lets documentInfoToSource copy that, and then corrects what would differ from the
 * source. The two aren't exact opposites: people, highlights, media and recognised text, for
 * example, are read but not written.
 */
import type { DocumentInfoRecord } from '#api/records/conversation.ts';
import { DocumentInfoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import { documentInfoToSource } from './document-info-to-source.ts';
import type { SourceDocument, SourceIcon } from './source-document.ts';

/** A document as the routes take it that check documents or give them to agents. */
export function documentInfoToApiJson(source: SourceDocument): DocumentInfoRecord {
  const { connectorInfo, fileTypeInfo, channel, citationInfos } = source;
  const file = source.kqzRetrieverInfo?.kqzFileIdentifier;
  // The time may be missing, a fraction or no number at all: 1700.9 becomes 1700, and NaN falls to
  // 0 through the || at the end. Spreading an undefined group adds no key, so an absent connector
  // is left out and not sent as an empty one. An empty list of citations is still sent, as [].
  return {
    url: source.url ?? '',
    title: source.title ?? '',
    last_updated_ms: Math.trunc(Number(source.lastUpdatedMs ?? 0)) || 0,
    branded_type: source.brandedType ?? '',
    body: source.body ?? '',
    owner_id: source.ownerId ?? '',
    third_party_id: source.thirdPartyId ?? '',
    relevance_score: source.relevanceScore ?? 0,
    uuid: source.uuid ?? '',
    index: source.index ?? '',
    transient: source.transient ?? false,
    citation_type: source.citationType ?? '',
    retrieval_source: source.retrievalSource ?? '',
    preview_url: source.previewUrl ?? '',
    inclusion_type: source.inclusionType ?? '',
    ...(connectorInfo && {
      connector_info: {
        connector_id: connectorInfo.connectorId ?? '',
        connector_type: toNumber(connectorInfo.connectorType),
        display_name: connectorInfo.displayName ?? '',
        platform: toNumber(connectorInfo.platform),
        connector_name: connectorInfo.connectorName ?? '',
        connector_icon_url: connectorInfo.connectorIconUrl ?? '',
        ...(connectorInfo.icon && { icon: toIconJson(connectorInfo.icon) }),
      },
    }),
    ...(fileTypeInfo && {
      file_type_info: {
        id: fileTypeInfo.id ?? '',
        display_name: fileTypeInfo.displayName ?? '',
        ...(fileTypeInfo.icon && { icon: toIconJson(fileTypeInfo.icon) }),
      },
    }),
    ...(channel && {
      channel: {
        id: channel.id ?? '',
        name: channel.name ?? '',
        url: channel.url ?? '',
        created_at_ms: channel.created_at_ms ?? 0,
        type: channel.type ?? { '.tag': 'channel_type_unset' },
      },
    }),
    ...(file && {
      kqz_retriever_info: {
        kqz_file_identifier: {
          file_id: file.fileId ?? '',
          link_info: { url: file.linkInfo?.url ?? '' },
        },
      },
    }),
    ...(citationInfos && {
      citation_infos: citationInfos
        .filter(({ citationId }) => citationId)
        .map(({ citationId, media }) => ({
          citation_id: citationId,
          ...(media && {
            citation_type: {
              '.tag': 'media',
              cited_timestamp_seconds: media.citedTimestampSeconds ?? 0,
              highlighted_transcript: media.highlightedTranscript ?? '',
              postfix_transcript: media.postfixTranscript ?? '',
              prefix_transcript: media.prefixTranscript ?? '',
            },
          }),
        })),
    }),
  };
}

/** The way back, without the channel. @param fallbackId for a document without an id. */
export function documentInfoFromApiJson(
  json: DocumentInfoRecord,
  fallbackId: string,
): SourceDocument {
  const document = fromTaggedJson(DocumentInfoSchema, json);
  // documentInfoToSource makes a channel even for a document without one, so it is taken out here
  // and can't appear as an empty channel.
  const { channel: _, kqzRetrieverInfo, ...source } = documentInfoToSource(document);
  const { fileId, linkInfo } = kqzRetrieverInfo?.kqzFileIdentifier ?? {};
  // An empty uuid counts as missing too, hence || and not ??. The retriever info is set only if
  // the JSON has a file identifier. A file without a link goes out with the url '', and the check
  // of the url keeps that from coming back as a link.
  return {
    ...source,
    uuid: source.uuid || fallbackId,
    ...(json.kqz_retriever_info?.kqz_file_identifier && {
      kqzRetrieverInfo: { kqzFileIdentifier: { fileId, ...(linkInfo?.url && { linkInfo }) } },
    }),
    // The content has the same form everywhere.
    documentContent: json.document_content as SourceDocument['documentContent'],
  };
}

/** Some documents come from the search, which has tags here. */
function toNumber(value: unknown): number {
  // A tag object becomes 0, as does a missing value, because the routes get a number in these
  // fields.
  return typeof value === 'number' ? value : 0;
}

function toIconJson({ lightUrl, darkUrl, lightPngUrl, darkPngUrl }: SourceIcon) {
  return {
    light_url: lightUrl ?? '',
    dark_url: darkUrl ?? '',
    light_png_url: lightPngUrl ?? '',
    dark_png_url: darkPngUrl ?? '',
  };
}
