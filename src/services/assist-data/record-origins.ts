import type { PageView } from './records.ts';

interface Origin<Item> {
  /** The step of the last change. */
  step: number;
  /** Whose change it was; undefined when no page knows all that stands there now. */
  page: string | undefined;
  /** Step of the last change that wasn't that page's. */
  othersStep: number;
  /** The last record that a page has handed in. */
  written?: { page: string | undefined; item: Item };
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
    const { written } = origin;
    return { former: written?.page === page ? written?.item : undefined };
  }

  /** @param isMixed with what the page hasn't seen. */
  noteWriting(
    id: string,
    { page, item, isMixed }: { page: string | undefined; item: Item; isMixed: boolean },
  ): void {
    this.#note(id, isMixed ? undefined : page, { page, item });
  }

  /** Something has come from elsewhere. */
  noteNews(id: string): void {
    this.#note(id, undefined, this.#origins.get(id)?.written);
  }

  clear(): void {
    this.#origins.clear();
  }

  #note(id: string, page: string | undefined, written: Origin<Item>['written']): void {
    const last = this.#origins.get(id);
    const isSamePage = page !== undefined && last?.page === page;
    this.#lastStep += 1;
    this.#origins.set(id, {
      step: this.#lastStep,
      page,
      othersStep: isSamePage ? last.othersStep : (last?.step ?? 0),
      ...(written && { written }),
    });
  }
}
