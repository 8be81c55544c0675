import type { Observable, Subscription } from 'rxjs';
import type { SearchFilter } from '#api/search-filter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type {
  CloudFailure,
  Mode,
  TypeaheadResult,
  TypeaheadSearchEmission,
} from '#typeahead/model.ts';
import { isSameData } from '#ui/page/is-same-data.ts';

/** What is searched for. */
export interface TypeaheadQuery {
  /** As it is typed, with all its blanks. */
  text: string;
  mode: Mode;
  filters: readonly SearchFilter[];
}

/** What the omnibox shows. Text and rows change together. */
export interface TypeaheadState extends TypeaheadQuery {
  rows: readonly TypeaheadResult[];
  /** The rows are an answer to this query, not what fits it of the rows before. */
  isAnswered: boolean;
  isOpen: boolean;
  /** Counts how often somebody has come back to a list that had stayed open, and has an answer since. */
  visit: number;
  /** Why the cloud hasn't answered this query: only what this machine knows was searched. */
  cloudFailure: CloudFailure | undefined;
  /** The query of the latest answer, without blanks around it. */
  lastEffectiveQuery: string;
}

export interface TypeaheadSearchOptions {
  search: (query: TypeaheadQuery) => Observable<TypeaheadSearchEmission>;
  /** What can be shown of the present rows until the answer comes. */
  narrow: (rows: readonly TypeaheadResult[], query: TypeaheadQuery) => readonly TypeaheadResult[];
  /** Called with each list of rows. */
  onRows?: (text: string, rows: readonly TypeaheadResult[]) => void;
  /** All rows that came while the query was searched for, some of them more than once. */
  onEnd?: (text: string, allRows: readonly TypeaheadResult[]) => void;
}

/** Milliseconds between the starts of two searches while somebody types. */
const searchIntervalMs = 300;
/** A search that starts at once mostly answers sooner. Rows that only flash up would disturb. */
const answerGraceMs = 40;
/** Whoever has pressed Enter doesn't wait longer for the first rows. */
const firstRowsLimitMs = 2000;

const log = tagged('typeahead-search');

/**
 * Searches while somebody types. It asks at most once in 300 ms, and in between it shows what fits of
 * the rows that it has. An answer to anything but the present query changes nothing.
 */
export class TypeaheadSearch {
  readonly #options: TypeaheadSearchOptions;
  readonly #listeners = new Set<() => void>();
  #state: TypeaheadState;
  /** What was there before anything was typed, for when everything is deleted again. */
  #restingRows: readonly TypeaheadResult[] = [];
  #running: Subscription | undefined;
  #lastStart = Number.NEGATIVE_INFINITY;
  #nextSearch: ReturnType<typeof setTimeout> | undefined;
  #narrowing: ReturnType<typeof setTimeout> | undefined;
  /** Somebody has pressed Enter: nothing else is searched for until it is known what that opens. */
  #awaited: { query: TypeaheadQuery; settle: (rows: Rows | undefined) => void } | undefined;
  /** The next answer is the first one of another visit. */
  #isVisitBeginning = false;

  constructor(options: TypeaheadSearchOptions, initial: TypeaheadQuery & { isOpen: boolean }) {
    this.#options = options;
    this.#state = {
      ...initial,
      rows: [],
      isAnswered: false,
      visit: 0,
      cloudFailure: undefined,
      lastEffectiveQuery: '',
    };
  }

  readonly getState = (): TypeaheadState => this.#state;

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  /** Begins, or begins again after `stop`. */
  start(): void {
    this.#schedule();
  }

  stop(): void {
    this.#cancel();
    this.#awaited?.settle(undefined);
  }

  change(change: Partial<TypeaheadQuery>): void {
    const { text, mode, filters } = { ...this.#state, ...change };
    const isSame =
      text === this.#state.text &&
      mode === this.#state.mode &&
      isSameData(filters, this.#state.filters);
    if (isSame) return;
    this.#put({ text, mode, filters, isAnswered: false, cloudFailure: undefined });
    this.#schedule();
  }

  setIsOpen(isOpen: boolean): void {
    if (isOpen === this.#state.isOpen) return;
    if (isOpen) {
      this.#put({ isOpen });
      this.#schedule();
    } else {
      if (!this.#awaited) this.#cancel();
      this.#put({ isOpen, rows: [], isAnswered: false });
    }
  }

  /** Searches for the same again, at once. */
  reload({ isNewVisit = false } = {}): void {
    if (!this.#state.isOpen || this.#awaited) return;
    this.#isVisitBeginning ||= isNewVisit;
    this.#search();
  }

  /**
   * The first rows for what is typed now, which later answers only add to. Undefined when there is no
   * answer.
   */
  async firstRows(): Promise<Rows | undefined> {
    const { isAnswered, isOpen, rows } = this.#state;
    if (isAnswered || !isOpen) return rows;
    const { promise, resolve } = Promise.withResolvers<Rows | undefined>();
    const query = this.#state;
    const timer = setTimeout(() => resolve(undefined), firstRowsLimitMs);
    this.#awaited = { query, settle: resolve };
    this.#search();
    const found = await promise;
    clearTimeout(timer);
    this.#awaited = undefined;
    if (!isSameQuery(this.#state, query)) this.#schedule();
    return found;
  }

  #schedule(): void {
    if (!this.#state.isOpen || this.#awaited) return;
    clearTimeout(this.#narrowing);
    const waitMs = this.#lastStart + searchIntervalMs - performance.now();
    if (waitMs <= 0) {
      this.#search();
      if (!this.#state.isAnswered)
        this.#narrowing = setTimeout(() => this.#narrow(), answerGraceMs);
      return;
    }
    this.#narrow();
    this.#nextSearch ??= setTimeout(() => this.#search(), waitMs);
  }

  #search(): void {
    this.#cancel();
    this.#lastStart = performance.now();
    const { text, mode, filters } = this.#state;
    const query = { text, mode, filters };
    const allRows: TypeaheadResult[] = [];
    const running = this.#options.search(query).subscribe({
      next: ({ effectiveQuery, results, cloudFailure }) => {
        if (this.#awaited && isSameQuery(this.#awaited.query, query)) this.#awaited.settle(results);
        if (!this.#state.isOpen || !isSameQuery(this.#state, query)) return;
        clearTimeout(this.#narrowing);
        if (!text) this.#restingRows = results;
        allRows.push(...results);
        const visit = this.#state.visit + Number(this.#isVisitBeginning);
        this.#isVisitBeginning = false;
        this.#put({
          visit,
          rows: results,
          isAnswered: true,
          cloudFailure,
          lastEffectiveQuery: effectiveQuery,
        });
        this.#options.onRows?.(text, results);
      },
      error: (error: unknown) => {
        log.errorRemoteNoPii('typeahead search error', error);
        this.#awaited?.settle(undefined);
        if (isSameQuery(this.#state, query)) this.#put({ rows: [] });
      },
      complete: () => {
        this.#awaited?.settle(undefined);
        if (isSameQuery(this.#state, query)) this.#options.onEnd?.(text, allRows);
      },
    });
    if (!running.closed) this.#running = running;
  }

  #narrow(): void {
    const { text, rows } = this.#state;
    const known = text ? rows : this.#restingRows;
    this.#put({ rows: this.#options.narrow(known, this.#state) });
  }

  #cancel(): void {
    clearTimeout(this.#narrowing);
    clearTimeout(this.#nextSearch);
    this.#nextSearch = undefined;
    this.#running?.unsubscribe();
    this.#running = undefined;
  }

  #put(change: Partial<TypeaheadState>): void {
    this.#state = { ...this.#state, ...change };
    for (const listener of this.#listeners) listener();
  }
}

type Rows = readonly TypeaheadResult[];

function isSameQuery(a: TypeaheadQuery, b: TypeaheadQuery): boolean {
  return a.text === b.text && a.mode === b.mode && a.filters === b.filters;
}
