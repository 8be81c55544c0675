/*
 * Turns a file's bytes into plain text. Workbooks go through readWorkbook, which is given a
 * SheetText that collects lines; every other file goes through readUploadedFile.
 */
import Papa from 'papaparse';
import { readUploadedFile } from '../assistant/uploads/read-uploaded-file.ts';
import { withoutStruck } from '../files/documents/looks-in-text.ts';
import { readWorkbook } from '../files/documents/tables/read-workbook.ts';
import { type Cell, TablePage } from '../files/documents/tables/table-page.ts';
import { extensionOf } from '../files/media-types.ts';

/** What a file says, in the form in which clients send it. */
export async function readFileText(name: string, bytes: Uint8Array): Promise<string> {
  if (extensionOf(name) === 'xlsx') return readSheets(bytes);
  const { text_content, document_content } = await readUploadedFile(name, Buffer.from(bytes));
  const items = document_content?.pages?.flatMap((page) => page.items ?? []) ?? [];
  const texts = items.map(({ content }) => (content?.['.tag'] === 'text' ? content.text : ''));
  // An empty text_content still counts, as only null and undefined lead on to the page items.
  // Items that are not text leave an empty entry between the blank lines.
  return text_content ?? texts.join('\n\n');
}

function readSheets(bytes: Uint8Array): string {
  const text = new SheetText();
  readWorkbook(bytes, text);
  return text.lines.join('\n');
}

/** Takes the rows as text instead. */
class SheetText extends TablePage {
  readonly lines: string[] = [];

  override beginTable(name = ''): void {
    // A blank line parts two tables; the first has none before it.
    this.lines.push(...(this.lines.length > 0 ? [''] : []), name);
  }

  override writeRow(cells: readonly Cell[]): boolean {
    // A cell three columns wide gives its text and two empty values, so that what follows stays in
    // its column. The width has to be at least 1.
    const values = cells.flatMap((cell) =>
      typeof cell === 'string' ? cell : [cell.text, ...Array(cell.columns - 1).fill('')],
    );
    this.lines.push(withoutStruck(Papa.unparse([values])));
    return true;
  }
}
