/*
 * Turns parts of a workflow process into text for display: how long it ran, what a value holds and
 * which documents it names. Input that is absent or of another kind gives a placeholder, an empty
 * text or an empty list, so callers need no checks of their own.
 */
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  type AnswersWorkflowProcess,
  AnswersWorkflowProcessName,
  type AnswersWorkflowProcessValue,
} from '#schemas/generated/context-engine/answer-workflow_pb.ts';

const log = tagged('chat-diagnostics');

/** In whole milliseconds. */
export function processDuration({
  executionStartTimestamp: start,
  executionEndTimestamp: end,
}: Pick<AnswersWorkflowProcess, 'executionStartTimestamp' | 'executionEndTimestamp'>): string {
  // A numeric zero counts as absent, as undefined does. A start of 1000 and an end of 1250 give
  // "250ms".
  return start && end ? `${Math.trunc(Number(end) - Number(start))}ms` : 'N/A';
}

export function processValueText({ value }: AnswersWorkflowProcessValue): string {
  const inner: unknown = value.value;
  // Strings go out as they are, since stringify would add quotes and escape their line breaks.
  if (typeof inner === 'string') return inner;
  // The cloud's large numbers have no JSON of their own.
  const toJson = (_key: string, part: unknown) => (typeof part === 'bigint' ? String(part) : part);
  // For undefined, stringify returns undefined and not a text, hence the fallback.
  return JSON.stringify(inner, toJson, 2) ?? '';
}

/** The documents that a process works on, where it names them. */
export function processTitles({ name, inputs }: AnswersWorkflowProcess): string[] {
  const names = AnswersWorkflowProcessName;
  switch (name) {
    case names.DOWNLOAD_DOCUMENTS_CONTENT:
    case names.LLM_INTERACTION:
      return inputs.flatMap(({ name: input, value }) =>
        (input === 'search_results' || input === 'documents') && value.case === 'valueStr'
          ? [value.value]
          : [],
      );
    // Here the titles lie within a JSON text, which has to be parsed first.
    case names.CONTEXT_SELECTION:
      return inputs.flatMap(({ name: input, value }) =>
        input === 'context_selection_config' && value.case === 'valueJsonStr'
          ? titlesOfConfiguration(value.value)
          : [],
      );
    default:
      return [];
  }
}

function titlesOfConfiguration(json: string): string[] {
  try {
    const configuration: unknown = JSON.parse(json);
    // The parsed value may have any shape; one without a list of documents gives no titles and
    // logs nothing.
    const documents = isRecord(configuration) ? configuration.documentInfos : undefined;
    if (!Array.isArray(documents)) return [];
    return documents.flatMap(({ title }) => (typeof title === 'string' ? [title] : []));
  } catch {
    log.errorRemoteNoPii('Context selection process config is not a valid JSON string');
    return [];
  }
}
