import type { PageView } from './records.ts';

/** How many states of a record are remembered. A page is some changes behind at most. */
const mostStates = 10;

interface Origin<Item> {
  /** The step of the last change. */
  step: number;
  /** Whose change it was; undefined when no page knows all that stands there now. */
  page: string | undefined;
  /** Step of the last change that wasn't that page's. */
  othersStep: number;
  /** The last record that a page has handed in. */
  written?: { page: string | undefined; item: Item; step: number };
  /** What the steps have made of the record, the last one at the end. The first is how it was before them. */
  states: readonly { step: number; item: Item | undefined }[];
}

/** What pages may have seen of the record. Undefined when nobody needs it. */
interface States<Item> {
  before: Item | undefined;
  after: Item | undefined;
}

/**
 * Knows who has changed a record last. Pages hand in whole records and go on before they have heard of other
 * changes, which they would write over.
 */
export class RecordOrigins<Item> {
  readonly #origins = new Map<string, Origin<Item>>();
  #lastStep = 0;

  stepOf(id: string): number {
    return this.#origins.get(id)?.step ?? 0;
  }

  /** Undefined when the page has seen everything that isn't its own. */
  findUnseen(id: string, { page, step }: PageView): { former: Item | undefined } | undefined {
    const origin = this.#origins.get(id);
    if (!origin || step >= (origin.page === page ? origin.othersStep : origin.step))
      return undefined;
    const { written, states } = origin;
    const isOwn = written?.page === page && written.step > step;
    return {
      former: isOwn ? written.item : states.find((state) => state.step === step)?.item,
    };
  }

  /**
   * @param written as the page has handed it in.
   * @param isMixed with what the page hasn't seen.
   */
  noteWriting(
    id: string,
    {
      page,
      written,
      isMixed,
      ...states
    }: { page: string | undefined; written: Item; isMixed: boolean } & States<Item>,
  ): void {
    const step = this.#lastStep + 1;
    this.#note(id, isMixed ? undefined : page, { page, item: written, step }, states);
  }

  /** Something has come from elsewhere. */
  noteNews(id: string, states: States<Item>): void {
    this.#note(id, undefined, this.#origins.get(id)?.written, states);
  }

  clear(): void {
    this.#origins.clear();
  }

  #note(
    id: string,
    page: string | undefined,
    written: Origin<Item>['written'],
    { before, after }: States<Item>,
  ): void {
    const last = this.#origins.get(id);
    const isSamePage = page !== undefined && last?.page === page;
    this.#lastStep += 1;
    const step = this.#lastStep;
    const states = last?.states ?? [{ step: 0, item: before }];
    this.#origins.set(id, {
      step,
      page,
      othersStep: isSamePage ? last.othersStep : (last?.step ?? 0),
      ...(written && { written }),
      states: [...states, { step, item: after }].slice(-mostStates),
    });
  }
}
