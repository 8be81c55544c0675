import type { JsonCondition } from '#services/connectors/update-time-conditions.ts';

/** What the service needs of an index that finds texts by their meaning. */
export interface EmbeddingEngine {
  /** When the file of the index was made, in milliseconds since 1970. */
  beganAtMs(): number;
  /**
   * Notes a document, in place of an earlier one with its id. Only `index` lets it be found.
   *
   * @param updated ISO text, or "" when unknown
   * @param metadata JSON text that comes back with each hit
   * @param contentLengths characters of the parts that the content consists of, one after the other
   */
  add(
    id: string,
    updated: string,
    metadata: string,
    content: string,
    contentLengths: readonly number[],
  ): void;
  remove(id: string): void;
  /** Takes in what was added since the last time. Searches go on meanwhile. */
  index(): Promise<void>;
  /**
   * The best first.
   *
   * @param wordShare from 0 to 1: what a text is worth that has all the words, whatever it is about
   */
  search(query: string, wordShare: number, limit: number, filter: JsonCondition): EngineHit[];
  delete(filter: JsonCondition): void;
  /** No other method may be called afterwards. */
  shutdown(): void;
}

export interface EngineHit {
  /** How alike the text is, from 0 to 1. */
  score: number;
  metadata: string;
  /** The part of the content that matched. */
  idx: number;
}
