export interface WordCell {
  text: string;
  /** How many columns it goes over. */
  columns: number;
}

/** Puts the cells of a table into their columns: its markup leaves out those that one above goes on over. */
export class RowBuilder {
  isHead = false;
  readonly #cells: WordCell[] = [];
  readonly #covered: number[];
  #column = 0;

  /** @param covered for how many rows a cell above goes on, by column. All rows of a table share it. */
  constructor(covered: number[]) {
    this.#covered = covered;
  }

  /** @param tag how the cell begins. */
  add(text: string, tag: string): void {
    this.#skipCovered();
    const [columns, rows] = [numberIn(tag, 'colspan'), numberIn(tag, 'rowspan')];
    this.#cells.push({ text, columns });
    for (let count = 0; count < columns; count++) this.#covered[this.#column++] = rows - 1;
  }

  finish(): WordCell[] {
    this.#skipCovered();
    return this.#cells;
  }

  #skipCovered(): void {
    for (let rows = this.#rows; rows > 0; rows = this.#rows) {
      this.#covered[this.#column++] = rows - 1;
      this.#cells.push({ text: '', columns: 1 });
    }
  }

  get #rows(): number {
    return this.#covered[this.#column] ?? 0;
  }
}

/** Damaged files may name any number. */
const numberIn = (tag: string, name: string) =>
  Math.min(1000, Math.max(1, Number(new RegExp(`${name}="(\\d+)"`).exec(tag)?.[1] ?? 1)));
