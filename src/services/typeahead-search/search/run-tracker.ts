import { tagged } from '#runtime/logging/logger.ts';
import type { SourceId, TypeaheadResult } from '#typeahead/model.ts';
import type { RunRecord, RunSummary, SourceRecord } from '#typeahead/run-summary.ts';

const log = tagged('typeahead-debugger');

type Rows = readonly TypeaheadResult[];

/** What there was before a step that is under way. */
interface Capture {
  startTime: number;
  rows?: Rows;
}

/** Records for developers what became of each row of a search. Does nothing while it is off. */
export class RunTracker {
  readonly #summary: RunSummary;
  readonly #isActive: boolean;
  #run: RunRecord | undefined;
  readonly #sources = new Map<SourceId, Capture>();

  constructor(pipelineUuid: string, isActive = false) {
    this.#summary = { pipelineUuid, runs: [], sources: [] };
    this.#isActive = isActive;
  }

  isActive(): boolean {
    return this.#isActive;
  }

  /** Begins a run, which takes the rows through all stages. */
  startRun(): void {
    if (!this.#isActive) return;
    const startTime = performance.now();
    this.#run = { runUuid: crypto.randomUUID(), startTime, stages: [], emittedSources: [] };
  }

  endRun(): void {
    if (!this.#run) return;
    this.#summary.runs.push({ ...this.#run, endTime: performance.now() });
    this.#run = undefined;
  }

  /** What a stage has made of its rows. `startTime` is on the process's own clock. */
  captureStage(name: string, input: Rows, output: Rows, startTime: number): void {
    this.#run?.stages.push({ name, ...compare({ startTime, rows: input }, output) });
  }

  captureStageEmittedSource(id: SourceId): void {
    this.#run?.emittedSources.push(id);
  }

  captureSourceStart(id: SourceId): void {
    if (this.#isActive) this.#sources.set(id, { startTime: performance.now() });
  }

  /** Notes what the source chooses from. */
  captureSourceAllResults(id: SourceId, rows: Rows): void {
    if (!this.#isActive) return;
    const capture = this.#sources.get(id);
    if (capture) capture.rows = rows;
    else this.#warn(`captureSourceAllResults called for ${id} without captureSourceStart`);
  }

  captureSourceOutput(id: SourceId, rows: Rows): void {
    if (!this.#isActive) return;
    const capture = this.#sources.get(id);
    if (!capture) {
      this.#warn(`captureSourceOutput called for ${id} without captureSourceStart`);
      return;
    }
    const allResults = capture.rows ?? rows;
    const record: SourceRecord = {
      sourceId: id,
      allResults: [...allResults],
      ...compare({ ...capture, rows: allResults }, rows),
    };
    this.#summary.sources.push(record);
  }

  /** The summary as it is now: it goes on growing. */
  getSummary(): RunSummary {
    const { pipelineUuid, runs, sources } = this.#summary;
    return { pipelineUuid, runs: [...runs], sources: [...sources] };
  }

  #warn(text: string): void {
    log.warnLocal(text, { pipelineUuid: this.#summary.pipelineUuid });
  }
}

function compare({ startTime, rows: input = [] }: Capture, output: Rows) {
  const kept = new Set(output.map(({ uuid }) => uuid));
  return {
    inputCount: input.length,
    outputCount: output.length,
    duration: performance.now() - startTime,
    removed: input.flatMap(({ uuid }) => (kept.has(uuid) ? [] : uuid)),
  };
}
