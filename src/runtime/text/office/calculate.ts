/*
 * Reckons what most totals of invoices and journals need, and nothing of which it isn't sure: for everything else, the
 * caller shows the formula. A wrong figure would be worse.
 */

import { roundTo } from '#runtime/round-to.ts';

/** What stands in a cell. Undefined when it is empty. */
export type CellValue = number | string | boolean | undefined;

export interface Cells {
  /** @throws when nobody knows it */
  read(sheet: string | undefined, column: number, row: number): CellValue;
  /** The last row of a sheet that has cells. */
  lastRow(sheet: string | undefined): number;
}

type Value = CellValue | CellValue[];
type Term = () => Value;

const tokens =
  /\s*(?:(\d+\.?\d*(?:E[+-]?\d+)?)|"((?:[^"]|"")*)"|((?:'(?:[^']|'')+'|[\p{L}_][\p{L}\p{N}_.]*)!)?(\$?[A-Z]{1,3}\$?\d*(?::\$?[A-Z]{1,3}\$?\d*)?)(?![\p{L}\p{N}_.(![])|([A-Z]+)\(|(<>|<=|>=|[-+*/^%(),<>=]))/uy;

/** The number or text that a formula gives. Undefined when it isn't sure. */
export function calculate(formula: string, cells: Cells): number | string | undefined {
  try {
    const value = new Parser(formula, cells).parse()();
    return typeof value === 'string' ? value : finite(numberOf(value));
  } catch {
    return undefined;
  }
}

class Parser {
  readonly #formula: string;
  readonly #cells: Cells;
  #at = 0;
  #token: RegExpExecArray | undefined;

  constructor(formula: string, cells: Cells) {
    this.#formula = formula.trim();
    this.#cells = cells;
    this.#next();
  }

  parse(): Term {
    const term = this.#comparison();
    if (this.#token) throw new Error('There is more');
    return term;
  }

  #next(): void {
    if (this.#at >= this.#formula.length) {
      this.#token = undefined;
      return;
    }
    tokens.lastIndex = this.#at;
    const found = tokens.exec(this.#formula);
    if (!found) throw new Error('This is something else');
    this.#at = tokens.lastIndex;
    this.#token = found;
  }

  /** Goes on behind a sign, if it is there. */
  #take(...signs: string[]): string | undefined {
    const sign = this.#token?.[6];
    if (sign === undefined || !signs.includes(sign)) return undefined;
    this.#next();
    return sign;
  }

  #comparison(): Term {
    let left = this.#sum();
    for (let sign = this.#take(...comparisons); sign; sign = this.#take(...comparisons)) {
      const [a, b, by] = [left, this.#sum(), sign];
      left = () => compare(round(numberOf(a())), round(numberOf(b())), by);
    }
    return left;
  }

  #sum(): Term {
    const power = () => this.#row(() => this.#signed(), ['^']);
    return this.#row(() => this.#row(power, ['*', '/']), ['+', '-']);
  }

  /** Signs of the same rank, from left to right. */
  #row(readTerm: () => Term, signs: string[]): Term {
    let left = readTerm();
    for (let sign = this.#take(...signs); sign; sign = this.#take(...signs)) {
      const [a, b, by] = [left, readTerm(), sign];
      left = () => reckon(numberOf(a()), numberOf(b()), by);
    }
    return left;
  }

  #signed(): Term {
    const sign = this.#take('-', '+');
    if (sign) {
      const term = this.#signed();
      return () => (sign === '-' ? -numberOf(term()) : numberOf(term()));
    }
    let term = this.#single();
    while (this.#take('%')) {
      const whole = term;
      term = () => numberOf(whole()) / 100;
    }
    return term;
  }

  #single(): Term {
    if (this.#take('(')) {
      const term = this.#comparison();
      if (!this.#take(')')) throw new Error('A bracket is open');
      return term;
    }
    const [, number, text, sheet, place, name] = this.#token ?? [];
    this.#next();
    if (number !== undefined) return () => Number(number);
    if (text !== undefined) return () => text.replaceAll('""', '"');
    if (place !== undefined) return this.#cell(sheet, place);
    const run = name && functions[name];
    if (!run) throw new Error('This is unknown');
    const terms: Term[] = [];
    while (!this.#take(')')) {
      if (terms.length > 0 && !this.#take(',')) throw new Error('A bracket is open');
      terms.push(this.#comparison());
    }
    return () => run(terms);
  }

  #cell(sheetPart: string | undefined, place: string): Term {
    const sheet = sheetPart?.slice(0, -1).replace(/^'|'$/g, '').replaceAll("''", "'");
    const [from = '', to] = place.replaceAll('$', '').split(':');
    const [start, end] = [placeOf(from), placeOf(to ?? from)];
    if (Math.max(start.column, end.column) > lastColumn) throw new Error('This is a name');
    if (to === undefined) {
      if (!start.row) throw new Error('This is a name');
      return () => this.#cells.read(sheet, start.column, start.row);
    }
    return () => {
      const values: CellValue[] = [];
      // Whole columns have no rows.
      const last = Math.min(end.row || Infinity, this.#cells.lastRow(sheet));
      for (let row = start.row || 1; row <= last; row++) {
        for (let column = start.column; column <= end.column; column++) {
          values.push(this.#cells.read(sheet, column, row));
        }
      }
      return values;
    };
  }
}

/** "XFD". */
const lastColumn = 16_384;

const comparisons = ['=', '<>', '<', '>', '<=', '>='];

/** Workbooks have no more digits: 0.1 + 0.2 is 0.3. */
const round = (value: number) => Number(value.toPrecision(15));

function compare(a: number, b: number, sign: string): boolean {
  switch (sign) {
    case '=':
      return a === b;
    case '<>':
      return a !== b;
    case '<':
      return a < b;
    case '>':
      return a > b;
    case '<=':
      return a <= b;
    default:
      return a >= b;
  }
}

/** What can't be reckoned is an error there, whatever becomes of it. */
function finite(value: number): number {
  if (!Number.isFinite(value)) throw new Error('This is no number');
  return value;
}

function reckon(a: number, b: number, sign: string): number {
  switch (sign) {
    case '+':
      return a + b;
    case '-':
      return a - b;
    case '*':
      return a * b;
    case '/':
      return finite(a / b);
    default: {
      // Neither 0⁰ nor what is too small to be kept is a number there.
      const isLost = a === 0 ? b === 0 : a ** b === 0;
      return finite(isLost ? Number.NaN : a ** b);
    }
  }
}

function numberOf(value: Value): number {
  if (value === undefined) return 0;
  if (typeof value !== 'number') throw new Error('This is no number');
  return value;
}

/** Of cells, only those with numbers count. Empty ones are no zeros. */
const numbersOf = (terms: readonly Term[]) =>
  terms.flatMap((term) => {
    const value = term();
    if (value === undefined) return [];
    return Array.isArray(value)
      ? value.filter((one) => typeof one === 'number')
      : [numberOf(value)];
  });

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

const functions: Readonly<Record<string, (terms: readonly Term[]) => Value>> = {
  SUM: (terms) => sum(numbersOf(terms)),
  AVERAGE(terms) {
    const values = numbersOf(terms);
    return finite(sum(values) / values.length);
  },
  MIN: (terms) => finite(Math.min(...numbersOf(terms))),
  MAX: (terms) => finite(Math.max(...numbersOf(terms))),
  ABS: ([term]) => Math.abs(numberOf(term?.())),
  ROUND([term, digits]) {
    const [value, count] = [numberOf(term?.()), numberOf(digits?.())];
    return roundTo(round(value), count);
  },
  IF([condition, then, otherwise]) {
    const isTrue = condition?.();
    if (typeof isTrue !== 'boolean' || !then || !otherwise) throw new Error('This is unclear');
    return isTrue ? then() : otherwise();
  },
};

/** Both from 1. The row is 0 when there is none. */
export function placeOf(place: string): { column: number; row: number } {
  const [, letters = '', row = ''] = /^([A-Z]*)(\d*)/.exec(place) ?? [];
  const column = Array.from(letters).reduce(
    (number, letter) => number * 26 + letter.charCodeAt(0) - 64,
    0,
  );
  return { column, row: Number(row) };
}
