import { decodeReferences } from '../decode-references.ts';
import { type Cells, type CellValue, calculate, placeOf } from './calculate.ts';
import { attributeOf } from './office-markup.ts';

/** What a cell shows whose value its program hasn't calculated. */
export interface OpenValue {
  value: string;
  /** A text or the formula itself, "=SUM(A1:A3)", and no number to be written as the cell says. */
  isText: boolean;
}

/** Undefined for a cell whose value counts. */
export type ReadOpenValue = (place: string, cell: string, value: string) => OpenValue | undefined;

interface Formula {
  formula: string;
}

type Entry = CellValue | Formula | typeof unknown;
const unknown = Symbol('unknown');

interface Sheet {
  /** By their row and column. */
  cells: Map<number, Entry>;
  lastRow: number;
}

/** Letters of a sheet beyond which its formulas stay as they are: all of its cells are needed at once. */
const sheetLimit = 20_000_000;
/** Cells of which each needs the one before, as balances of a journal do. */
const deepest = 200;
/** How many cells all formulas of a workbook may look at. Some have each sum begin at the first row. */
const readsLimit = 5_000_000;

/**
 * The formulas of a workbook that nobody has calculated since a program wrote them. Many programs leave that to whoever
 * opens it and write 0 until then, also for the total of an invoice.
 */
export class OpenFormulas {
  readonly #isLeftToReader: boolean;
  readonly #texts: readonly string[];
  readonly #markupOf: (sheet: string) => string | undefined;
  readonly #sheets = new Map<string, Sheet | undefined>();
  #reads = 0;
  #depth = 0;
  #isTooDeep = false;

  /**
   * @param book the part that lists the sheets
   * @param texts those that cells share
   * @param markupOf gives a sheet by its name
   */
  constructor(
    book: string,
    texts: readonly string[],
    markupOf: (sheet: string) => string | undefined,
  ) {
    this.#isLeftToReader = /<(?:\w+:)?calcPr\s[^>]*?fullCalcOnLoad="(?:1|true)"/.test(book);
    this.#texts = texts;
    this.#markupOf = markupOf;
  }

  readerOf(sheet: string): ReadOpenValue {
    /** Formulas that stand in one cell and hold for others. */
    const shared = new Map<string, Formula & { place: string }>();
    const cells = this.#cellsFor(sheet);
    return (place, cell, value) => {
      const formula = this.#isOpen(value) && readFormula(place, cell, shared);
      if (!formula) return undefined;
      this.#isTooDeep = false;
      const result = calculate(formula, cells);
      if (result === undefined) return { value: `=${formula}`, isText: true };
      return { value: String(result), isText: typeof result === 'string' };
    };
  }

  #isOpen(value: string): boolean {
    return !value || (this.#isLeftToReader && value === '0');
  }

  #cellsFor(own: string): Cells {
    return {
      read: (name = own, column, row) => {
        const sheet = this.#sheet(name);
        const key = keyOf(column, row);
        const entry = sheet.cells.get(key);
        this.#reads += 1;
        if (entry === unknown || this.#reads > readsLimit) throw new Error('Nobody knows this');
        if (typeof entry !== 'object') return entry;
        // Until it is known: one that needs itself never is.
        sheet.cells.set(key, unknown);
        this.#depth += 1;
        this.#isTooDeep ||= this.#depth > deepest;
        const value = this.#isTooDeep ? undefined : calculate(entry.formula, this.#cellsFor(name));
        this.#depth -= 1;
        // It is known once those before it are, which may come first from now on.
        if (value !== undefined || this.#isTooDeep) sheet.cells.set(key, value ?? entry);
        if (value === undefined) throw new Error('Nobody knows this');
        return value;
      },
      lastRow: (name = own) => this.#sheet(name).lastRow,
    };
  }

  #sheet(name: string): Sheet {
    if (!this.#sheets.has(name)) {
      // One that can't be read isn't tried again for each of its formulas.
      this.#sheets.set(name, undefined);
      this.#sheets.set(name, this.#readSheet(name));
    }
    const sheet = this.#sheets.get(name);
    if (!sheet) throw new Error('Nobody knows this');
    return sheet;
  }

  #readSheet(name: string): Sheet {
    const markup = this.#markupOf(name);
    if (markup === undefined || markup.length > sheetLimit) throw new Error('Nobody knows this');
    const sheet: Sheet = { cells: new Map(), lastRow: 0 };
    const shared = new Map<string, Formula & { place: string }>();
    for (const [, attributes = '', content = ''] of markup.matchAll(
      /<(?:\w+:)?c(?=[\s/>])([^>]*?)(?:\/>|>([\s\S]*?)<\/(?:\w+:)?c>)/g,
    )) {
      const place = attributeOf(attributes, 'r');
      const { column, row } = placeOf(place);
      // Where cells don't say where they stand, any of them could be meant.
      if (!row) throw new Error('Nobody knows this');
      const entry = this.#readEntry(attributes, content, (value) =>
        this.#isOpen(value) ? readFormula(place, content, shared) : '',
      );
      if (entry !== undefined) sheet.cells.set(keyOf(column, row), entry);
      sheet.lastRow = Math.max(sheet.lastRow, row);
    }
    return sheet;
  }

  #readEntry(attributes: string, content: string, formulaFor: (value: string) => string): Entry {
    const value = /<(?:\w+:)?v(?:\s[^>]*)?>([^<]*)</.exec(content)?.[1] ?? '';
    switch (attributeOf(attributes, 't') || 'n') {
      case 'n': {
        const formula = formulaFor(value);
        if (formula) return { formula };
        return value ? Number(value) : undefined;
      }
      case 's':
        return this.#texts[Number(value)] ?? unknown;
      case 'str':
        return decodeReferences(value);
      case 'b':
        return value === '1';
      case 'inlineStr':
        return Array.from(content.matchAll(/<(?:\w+:)?t(?:\s[^>]*)?>([^<]*)</g), ([, words = '']) =>
          decodeReferences(words),
        ).join('');
      default:
        return unknown;
    }
  }
}

const keyOf = (column: number, row: number) => row * 16_385 + column;

/** "" for a cell without one. */
function readFormula(
  place: string,
  cell: string,
  shared: Map<string, Formula & { place: string }>,
): string {
  const [, attributes = '', words = ''] =
    /<(?:\w+:)?f(\s[^>]*?)?(?:\/>|>([^<]*)<)/.exec(cell) ?? [];
  const formula = decodeReferences(words);
  const id = attributeOf(attributes, 'si');
  if (formula && id) shared.set(id, { formula, place });
  const first = id ? shared.get(id) : undefined;
  return formula || (first ? moveFormula(first.formula, first.place, place) : '');
}

/** "A1*$B$1" is A2*$B$1 one row below. */
function moveFormula(formula: string, from: string, to: string): string {
  const [start, end] = [placeOf(from), placeOf(to)];
  return formula.replace(
    /"[^"]*"|'[^']*'|(?<![\w.$])(\$?)([A-Z]{1,3})(\$?)(\d+)(?![\w.(])/g,
    (whole, fixedColumn, letters, fixedRow, row) => {
      if (!letters) return whole;
      const column = fixedColumn
        ? letters
        : toLetters(placeOf(letters).column + end.column - start.column);
      return `${fixedColumn}${column}${fixedRow}${fixedRow ? row : Number(row) + end.row - start.row}`;
    },
  );
}

function toLetters(column: number): string {
  if (column < 1) return '';
  return toLetters(Math.floor((column - 1) / 26)) + String.fromCharCode(65 + ((column - 1) % 26));
}
