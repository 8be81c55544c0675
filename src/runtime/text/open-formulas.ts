import { decodeReferences } from './decode-references.ts';

/** @returns "=SUM(A1:A3)", or "" for a cell whose value counts. */
export type ReadOpenFormula = (place: string, cell: string, value: string) => string;

/**
 * Reads the formulas of a sheet that nobody has calculated since a program wrote them. Many programs leave that to
 * whoever opens the workbook and write 0 until then, also for the total of an invoice.
 *
 * @param book the part that lists the sheets
 */
export function createFormulaReader(book: string): ReadOpenFormula {
  const isLeftToReader = /<(?:\w+:)?calcPr\s[^>]*?fullCalcOnLoad="(?:1|true)"/.test(book);
  /** Formulas that stand in one cell and hold for others. */
  const shared = new Map<string, { formula: string; place: string }>();
  return (place, cell, value) => {
    if (value && !(isLeftToReader && value === '0')) return '';
    const [, attributes = '', words = ''] =
      /<(?:\w+:)?f(\s[^>]*?)?(?:\/>|>([^<]*)<)/.exec(cell) ?? [];
    const formula = decodeReferences(words);
    const [, id] = /\ssi="(\d+)"/.exec(attributes) ?? [];
    if (formula && id) shared.set(id, { formula, place });
    const first = id ? shared.get(id) : undefined;
    const own = formula || (first ? moveFormula(first.formula, first.place, place) : '');
    return own && `=${own}`;
  };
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
        : toLetters(columnOf(letters) + end.column - start.column);
      return `${fixedColumn}${column}${fixedRow}${fixedRow ? row : Number(row) + end.row - start.row}`;
    },
  );
}

function placeOf(place: string) {
  const [, letters = '', row = ''] = /^([A-Z]*)(\d*)/.exec(place) ?? [];
  return { column: columnOf(letters), row: Number(row) };
}

/** From 1. */
const columnOf = (letters: string) =>
  Array.from(letters).reduce((column, letter) => column * 26 + letter.charCodeAt(0) - 64, 0);

function toLetters(column: number): string {
  if (column < 1) return '';
  return toLetters(Math.floor((column - 1) / 26)) + String.fromCharCode(65 + ((column - 1) % 26));
}
