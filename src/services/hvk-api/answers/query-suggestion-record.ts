import { v5 as nameBasedId } from 'uuid';
import { tagged } from '#runtime/logging/logger.ts';
import type { QuerySuggestion } from '#schemas/conversation.ts';

const log = tagged('hvk-api');
const namespace = '5c1d9b0e-7f64-4a2b-8e35-d20c6b7f1a98';

/** A question that the user may want to ask next. */
export interface QuerySuggestionRecord {
  /** An id that the same text always gets. */
  uuid: string;
  /** The request that brought it. */
  assistRequestId: string;
  /** Agents that should answer. */
  agentIds?: string[];
  text: string;
  docIds: string[];
  agent?: number;
  isStaticSuggestion: boolean;
  score: number;
  predictionId: string;
  /** Types of the documents that the question is about. */
  fileTypeIds?: string[];
}

/** Agents by the number that suggestions have for them. */
const agentIdsByNumber: Readonly<Record<number, string[]>> = {
  2: ['write'],
  3: ['conversations'],
  4: ['summarize'],
  8: ['catch_me_up'],
  10: ['sales'],
  11: ['onboarding'],
};

/** Undefined for one without a text. */
export function toQuerySuggestionRecord(
  assistRequestId: string,
  suggestion: QuerySuggestion,
): QuerySuggestionRecord | undefined {
  const { text, docIds, agent, isStaticSuggestion, score, predictionId } = suggestion;
  if (!text) {
    log.warnRemoteNoPii('querySuggestion.text is undefined');
    return undefined;
  }
  const agentIds = agentIdsByNumber[agent];
  const fileTypeIds = suggestion.documentInfo.flatMap(({ fileTypeInfo }) => fileTypeInfo?.id ?? []);
  return {
    uuid: nameBasedId(text, namespace),
    assistRequestId,
    ...(agentIds && { agentIds }),
    text,
    docIds,
    ...(agentIds && { agent }),
    isStaticSuggestion,
    score,
    predictionId,
    ...(fileTypeIds.length > 0 && { fileTypeIds }),
  };
}
