import type { Tagged } from '#api/records/tagged.ts';

/** A document that a chat message attaches, cites or has as its context. */
export interface SourceDocument {
  url?: string;
  title?: string;
  /** Whole milliseconds since the epoch; a text in documents that were stored long ago. */
  lastUpdatedMs?: number | string;
  /** The document's kind as the product names it. */
  brandedType?: string;
  body?: string;
  ownerId?: string;
  thirdPartyId?: string;
  relevanceScore?: number;
  uuid?: string;
  index?: string;
  transient?: boolean;
  connectorInfo?: SourceConnectorInfo | undefined;
  fileTypeInfo?: { id?: string; displayName?: string; icon?: SourceIcon | undefined } | undefined;
  channel?: SourceChannel;
  citationType?: string;
  retrievalSource?: string;
  previewUrl?: string;
  /** "summary" or "scope". */
  inclusionType?: string;
  creator?: SourcePerson | undefined;
  lastModifier?: SourcePerson | undefined;
  sender?: SourcePerson | undefined;
  parent?: { id?: string; displayName?: string; url?: string } | undefined;
  /** The passages that match, by the name of their field. */
  highlights?: Record<string, { text: string[] }>;
  media?: SourceMedia | undefined;
  ocrResult?: { ocrText?: string; matchedOnOcr?: boolean } | undefined;
  isSummarizable?: boolean;
  isAnswerable?: boolean;
  sourceModelSerialized?: string;
  kqzRetrieverInfo?:
    | { kqzFileIdentifier?: { fileId?: string; linkInfo?: { url?: string } | undefined } }
    | undefined;
  documentContent?: { pages?: SourcePage[] } | undefined;
  citationInfos?: SourceCitation[];
}

export interface SourceConnectorInfo {
  connectorId?: string;
  /** A number of the assistant's, or a tag where the document came from the search. */
  connectorType?: number | Tagged;
  displayName?: string;
  platform?: number | Tagged;
  connectorName?: string;
  connectorIconUrl?: string;
  icon?: SourceIcon | undefined;
}

export interface SourceIcon {
  lightUrl?: string;
  darkUrl?: string;
  lightPngUrl?: string;
  darkPngUrl?: string;
}

export interface SourcePerson {
  displayName?: string;
  email?: string;
  profileImageUrl?: string;
}

/** Spelled as the cloud's JSON has it, unlike the rest. */
export interface SourceChannel {
  id: string;
  name: string;
  url: string;
  created_at_ms: number;
  members: {
    display_name: string;
    email: string;
    profile_image_url: string;
    alias_handle: string;
    profile_link: string;
  }[];
  /** Such as "channel_type_private". */
  type: Tagged;
}

export interface SourceMedia {
  matchType?: number;
  previewUrl?: string;
  /** Bytes. */
  size?: number;
  xPixels?: number;
  yPixels?: number;
  datetimeOriginalMs?: number;
}

export interface SourcePage {
  page_num?: number | string;
  items?: { content?: SourcePageContent | undefined; embeddings?: number[] }[];
}

/** The bytes are in Base64. */
export type SourcePageContent =
  { '.tag': 'text'; value?: string } | { '.tag': 'image'; url?: string; bytes?: string };

export interface SourceCitation {
  citationId?: string;
  /** A moment of a recording, with the words around it. */
  media?:
    | {
        citedTimestampSeconds?: number;
        highlightedTranscript?: string;
        postfixTranscript?: string;
        prefixTranscript?: string;
      }
    | undefined;
}
