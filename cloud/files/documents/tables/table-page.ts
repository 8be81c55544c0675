import { escapeHtml } from '../../../server/html-page.ts';

/** A cell that goes on over the columns beside it has a number of them. */
export type Cell = string | { text: string; columns: number };

/** Letters of a page: some hundred thousand rows. Clients wait for all of it. */
const lengthLimit = 30_000_000;

/** Few values have one. */
const special = /[&<>"']/;

/** Writes tables as a web page, row by row. */
export class TablePage {
  readonly #parts = ['<meta charset="utf-8">'];
  #length = 0;
  #head = -1;
  #isCut = false;

  get isFull(): boolean {
    return this.#length > lengthLimit;
  }

  beginTable(name?: string): void {
    this.#endTable();
    if (name) this.#write(`<h2>${escapeHtml(name)}</h2>`);
    this.#head = this.#parts.length;
    this.#write('');
  }

  /** @returns whether there was room. A table that lacks rows says so to clients. */
  writeRow(cells: readonly Cell[], isHead = false): boolean {
    this.#isCut ||= this.isFull;
    if (this.#isCut) return false;
    const tag = isHead ? '<th>' : '<td>';
    let row = '<tr>';
    for (const cell of cells) {
      row +=
        typeof cell === 'string'
          ? tag + (special.test(cell) ? escapeHtml(cell) : cell)
          : `<td colspan="${cell.columns}">${escapeHtml(cell.text)}`;
    }
    this.#write(row);
    return true;
  }

  toBytes(): Uint8Array<ArrayBuffer> {
    this.#endTable();
    return new TextEncoder().encode(this.#parts.join('\n'));
  }

  #endTable(): void {
    if (this.#head < 0) return;
    this.#parts[this.#head] = this.#isCut ? '<table data-is-cut>' : '<table>';
    this.#write('</table>');
    this.#head = -1;
  }

  #write(text: string): void {
    this.#parts.push(text);
    this.#length += text.length;
  }
}
