import type { SearchResult } from '#api/search-result.ts';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { EngineHit } from './engine/embedding-engine.ts';

const log = tagged('convert-wharl-results');

/** The results that were stored, without those that are damaged. */
export function toWharlSearchResults(hits: readonly EngineHit[]): SearchResult[] {
  return hits.flatMap((hit) => {
    try {
      return [toResult(hit)];
    } catch (error) {
      log.errorRemoteNoPii('skipping malformed wharl result', error);
      return [];
    }
  });
}

function toResult({ metadata, idx, score }: EngineHit): SearchResult & { score: number } {
  const { wharlIndexedMeta, ...stored }: StoredResult = JSON.parse(metadata);
  if (!stored.uuid) throw new Error('Wharl search results lacks a uuid!');
  if (!stored.title) throw new Error('Wharl search results lacks a title!');
  // What the matching part says of itself.
  const ofPart = Array.isArray(wharlIndexedMeta) ? wharlIndexedMeta[idx] : undefined;
  return { ...stored, ...(isRecord(ofPart) && ofPart), relevanceScore: score, score };
}

interface StoredResult extends SearchResult {
  /** Other values of some fields for each part of the content. */
  wharlIndexedMeta?: unknown;
}
