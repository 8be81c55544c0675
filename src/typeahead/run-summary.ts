import type { SourceId, TypeaheadResult } from './model.ts';

/** What the typeahead's debugger saw of a search. Empty while it is off. Durations are milliseconds. */
export interface RunSummary {
  pipelineUuid: string;
  runs: RunRecord[];
  sources: SourceRecord[];
}

/** One way of the rows through all stages. Times are those of the process's own clock. */
export interface RunRecord {
  runUuid: string;
  startTime: number;
  endTime?: number | undefined;
  stages: StageRecord[];
  /** Sources that have brought something new since the run before. */
  emittedSources: SourceId[];
}

export interface StageRecord {
  name: string;
  inputCount: number;
  outputCount: number;
  duration: number;
  /** Ids of the rows that the stage took away. */
  removed: string[];
}

export interface SourceRecord {
  sourceId: SourceId;
  /** Everything that the source chose from. */
  allResults: TypeaheadResult[];
  inputCount: number;
  outputCount: number;
  duration: number;
  removed: string[];
}
