import Papa from 'papaparse';

export interface Sheet {
  name: string;
  /** The cells of each row. There may be gaps. */
  rows: readonly (readonly string[])[];
}

/** Sheets as lines of values between commas, each below its name. */
export function toTableText(sheets: readonly Sheet[]): string {
  return sheets
    .map(({ name, rows }) => {
      const lines = rows.map((row) => Array.from(row, (value) => value ?? ''));
      return `${name}\n${Papa.unparse(lines, { newline: '\n' })}`;
    })
    .join('\n\n');
}
