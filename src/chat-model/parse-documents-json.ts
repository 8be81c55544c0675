/*
 * Turns the loosely typed JSON of documents into source documents without ever losing an entry.
 * Each document is checked against a table of expected types; a sound one goes to the caller's
 * mapper or to the default conversion, and a faulty one is logged and converted with its values as
 * they are. The helpers for connectors, file types and icons serve both paths, so they must cope
 * with unchecked values.
 */
import { isRecord } from '#mesh/is-record.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { SourceConnectorInfo, SourceDocument, SourceIcon } from './source-document.ts';

const log = tagged('service-conversation');

/** A document's JSON that has been checked: every key may be missing. */
export interface DocumentJson extends Record<string, unknown> {
  last_updated_ms?: number;
}

/**
 * The documents of an answer that was given in JSON, as many and in the same order. One that isn't as
 * it should be is taken as it is: it must not cost the user the answer, so readers look twice.
 *
 * @param mapper makes something else of the sound ones.
 */
export function parseDocumentsJson(documents: readonly unknown[]): SourceDocument[];
/**
 * The result mixes both types: a caller with a mapper must expect a SourceDocument wherever a
 * document was faulty.
 */
export function parseDocumentsJson<Result>(
  documents: readonly unknown[],
  mapper: (document: DocumentJson) => Result,
): (Result | SourceDocument)[];
export function parseDocumentsJson<Result>(
  documents: readonly unknown[],
  mapper?: (document: DocumentJson) => Result,
): (Result | SourceDocument)[] {
  return documents.map((json) => {
    // The mapper runs inside the try as well, so an error that it throws leads to the fallback for
    // that document and leaves the others alone.
    try {
      const document = checkDocument(json);
      return mapper ? mapper(document) : toSource(document, document.last_updated_ms);
    } catch (thrown) {
      const error = ensureErrorObject(thrown);
      log.warnRemoteNoPii('Failed to parse document JSON, falling back to minimal structure', {
        error,
      });
      return minimalDocumentFromJson(json);
    }
  });
}

export function minimalDocumentFromJson(json: unknown): SourceDocument {
  const document = isRecord(json) ? json : {};
  const { last_updated_ms: time } = document;
  // Takes numbers and strings alike, by way of text. Missing, null, 0 and empty times all become
  // undefined here, whereas a checked document keeps a time of 0.
  return toSource(document, time ? readInteger(String(time)) : undefined);
}

/** Takes any value, checked or not. */
export function connectorInfoFromJson(json: unknown): SourceConnectorInfo | undefined {
  if (!isRecord(json)) return undefined;
  // The casts check nothing. Defaults replace only null and undefined, so a value of the wrong
  // type, such as a number for a name, comes through unchanged.
  return {
    connectorId: (json.connector_id as string) ?? '',
    connectorType: (json.connector_type as number) ?? 0,
    displayName: (json.display_name as string) ?? '',
    platform: (json.platform as number) ?? 0,
    connectorName: (json.connector_name as string) ?? '',
    connectorIconUrl: (json.connector_icon_url as string) ?? '',
    icon: iconFromJson(json.icon),
  };
}

/** Takes any value, checked or not. */
export function fileTypeInfoFromJson(json: unknown): SourceDocument['fileTypeInfo'] {
  if (!isRecord(json)) return undefined;
  return {
    id: (json.id as string) ?? '',
    displayName: (json.display_name as string) ?? '',
    icon: iconFromJson(json.icon),
  };
}

export function iconFromJson(json: unknown): SourceIcon | undefined {
  if (!isRecord(json)) return undefined;
  return {
    lightUrl: (json.light_url as string) ?? '',
    darkUrl: (json.dark_url as string) ?? '',
    lightPngUrl: (json.light_png_url as string) ?? '',
    darkPngUrl: (json.dark_png_url as string) ?? '',
  };
}

/** The types hold for a document that has been checked. */
function toSource(
  json: Record<string, unknown>,
  lastUpdatedMs: number | undefined,
): SourceDocument {
  // Only url and title get defaults; other missing fields stay undefined. The time is passed in
  // separately because the two callers read it differently.
  return {
    url: (json.url as string) ?? '',
    title: (json.title as string) ?? '',
    lastUpdatedMs,
    brandedType: json.branded_type as string,
    body: json.body as string,
    ownerId: json.owner_id as string,
    thirdPartyId: json.third_party_id as string,
    relevanceScore: json.relevance_score as number,
    uuid: json.uuid as string,
    index: json.index as string,
    transient: json.transient as boolean,
    citationType: json.citation_type as string,
    retrievalSource: json.retrieval_source as string,
    previewUrl: json.preview_url as string,
    inclusionType: json.inclusion_type as string,
    isAnswerable: json.is_answerable as boolean,
    isSummarizable: json.is_summarizable as boolean,
    connectorInfo: connectorInfoFromJson(json.connector_info),
    fileTypeInfo: fileTypeInfoFromJson(json.file_type_info),
    highlights: json.highlights as SourceDocument['highlights'],
    sourceModelSerialized: json.source_model_serialized as string,
  };
}

/**
 * Either the expected result of typeof or a table of checks for a nested object.
 */
type Check = 'string' | 'number' | 'boolean' | { [key: string]: Check };

const icon = {
  light_url: 'string',
  dark_url: 'string',
  light_png_url: 'string',
  dark_png_url: 'string',
} as const;

/**
 * Keys that aren't listed here, highlights among them, are not checked and raise no fault. The
 * time is missing on purpose: it may be a number or a string, so checkDocument handles it by
 * itself.
 */
const documentChecks: Readonly<Record<string, Check>> = {
  url: 'string',
  title: 'string',
  branded_type: 'string',
  body: 'string',
  owner_id: 'string',
  third_party_id: 'string',
  relevance_score: 'number',
  uuid: 'string',
  index: 'string',
  transient: 'boolean',
  citation_type: 'string',
  retrieval_source: 'string',
  preview_url: 'string',
  inclusion_type: 'string',
  is_answerable: 'boolean',
  is_summarizable: 'boolean',
  source_model_serialized: 'string',
  connector_info: {
    connector_id: 'string',
    connector_type: 'number',
    display_name: 'string',
    platform: 'number',
    connector_name: 'string',
    connector_icon_url: 'string',
    icon,
  },
  file_type_info: { id: 'string', display_name: 'string', icon },
};

function checkDocument(json: unknown): DocumentJson {
  // Faults are collected before anything is thrown, so one error reports them all, the time's
  // included.
  const faults = faultsOf(json, documentChecks, []);
  let time: number | undefined;
  if (isRecord(json) && json.last_updated_ms !== undefined) {
    try {
      time = checkTime(json.last_updated_ms);
    } catch (error) {
      const { message } = ensureErrorObject(error);
      faults.push({ path: ['last_updated_ms'], message });
    }
  }
  if (!isRecord(json) || faults.length > 0) {
    throw new Error(`Validation failed: ${JSON.stringify(faults)}`);
  }
  // Puts the parsed time over the original, so '12345' becomes 12345. Unlisted keys are kept for
  // the mapper.
  return { ...json, ...(time !== undefined && { last_updated_ms: time }) } as DocumentJson;
}

interface Fault {
  path: string[];
  message: string;
}

/** Names keys and types only: values may be personal. */
function faultsOf(value: unknown, check: Check, path: string[]): Fault[] {
  if (typeof check === 'string') {
    return typeof value === check
      ? []
      : [{ path, message: `Expected ${check}, got ${typeof value}` }];
  }
  // For null the message says "got object", as typeof does.
  if (!isRecord(value)) return [{ path, message: `Expected object, got ${typeof value}` }];
  // Undefined keys pass, but null doesn't. A connector_type of 'x' within connector_info gives the
  // path ['connector_info', 'connector_type'] and "Expected number, got string".
  return Object.entries(check).flatMap(([key, inner]) =>
    value[key] === undefined ? [] : faultsOf(value[key], inner, [...path, key]),
  );
}

function checkTime(value: unknown): number {
  if (typeof value === 'number') return value;
  if (typeof value !== 'string') throw new Error(`Expected number, got ${typeof value}`);
  const time = readInteger(value);
  if (time === undefined) throw new Error(`Invalid timestamp: ${value}`);
  return time;
}

function readInteger(text: string): number | undefined {
  // Reads the leading integer and ignores what follows, so '12.9' gives 12. Text that doesn't
  // begin with a number gives undefined instead of NaN.
  const integer = Number.parseInt(text, 10);
  return Number.isNaN(integer) ? undefined : integer;
}
