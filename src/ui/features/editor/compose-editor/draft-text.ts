/*
 * Parses HTML into a document of its own, rewrites breaks, links and raised text there, and then
 * writes each block as text with an empty line between. The rewriting has to come first, because
 * the blocks are read through their text content, which leaves out breaks and addresses.
 */
import { writeRaised } from '#runtime/text/write-raised.ts';

/** A draft for programs that know no formats: its lists and tables can still be told from the rest. */
export function toPlainText(html: string): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  for (const lineBreak of body.querySelectorAll('br')) lineBreak.replaceWith('\n');
  for (const link of body.querySelectorAll('a')) {
    const address = link.getAttribute('href') ?? '';
    if (/^https?:/.test(address) && !address.endsWith(link.textContent)) {
      link.append(` (${address})`);
    }
  }
  for (const raised of body.querySelectorAll('sup, sub')) {
    raised.replaceWith(writeRaised(raised.textContent, raised.localName === 'sup'));
  }
  // A part of a paragraph has no block around it.
  const blocks = body.querySelector(':scope > :is(p, h1, h2, h3, h4, h5, h6, ul, ol, table, pre)')
    ? [...body.children]
    : [body];
  return blocks
    .map(writeBlock)
    .filter((text) => text.trim())
    .join('\n\n');
}

function writeBlock(block: Element): string {
  if (block.matches('ul, ol')) return writeList(block, '').join('\n');
  if (block instanceof HTMLTableElement) {
    // Spreadsheets make columns of it.
    return [...block.rows].map(({ cells }) => [...cells].map(writeCell).join('\t')).join('\n');
  }
  return block.localName === 'hr' ? '---' : block.textContent;
}

function writeCell(cell: Element): string {
  // Two paragraphs "Lake" and "North" become "Lake North". Tabs and line breaks inside would split
  // the row, so they become spaces.
  const texts = cell.children.length > 0 ? [...cell.children] : [cell];
  return texts.map(({ textContent }) => textContent.replaceAll(/\s+/g, ' ')).join(' ');
}

function writeList(list: Element, indent: string): string[] {
  let number = Number(list.getAttribute('start') ?? 1) - 1;
  return [...list.children].flatMap((item) => {
    // With a start of 3, an item without a value is 3, one with value 7 is 7, and the next is 8.
    number = Number(item.getAttribute('value') ?? number + 1);
    const below = [...item.children].filter((child) => child.matches('ul, ol'));
    // Taken out before the text is read, or the inner items would run into this line.
    for (const inner of below) inner.remove();
    const text = item.textContent;
    const isTask = /^[☑☐] /.test(text);
    const sign = list.localName === 'ol' ? `${number}. ` : isTask ? '' : '• ';
    return [
      `${indent}${sign}${text}`,
      ...below.flatMap((inner) => writeList(inner, `${indent}   `)),
    ];
  });
}
