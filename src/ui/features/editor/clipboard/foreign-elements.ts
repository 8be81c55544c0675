/** What pages and office programs don't show, or show only beside the text: also comments on it, and ends of lines. */
const unseen = [
  'script, style, template, noscript, svg, [hidden], .EOP',
  '.MsoCommentReference, a.msocomanchor, [style*="mso-element:comment-list"]',
].join();
/** Elements that the editor knows. Within a line, it drops the spaces beside all others. */
const inLine =
  /^(?:a|abbr|acronym|b|br|cite|code|em|i|ins|kbd|label|mark|output|q|ruby|s|samp|span|strong|sub|sup|time|u|tt|var)$/;
const blocks =
  /^(?:address|article|aside|blockquote|dd|div|dl|dt|fieldset|figcaption|figure|footer|form|h[1-6]|header|hr|input|li|main|nav|ol|p|pre|section|table|thead|tbody|tfoot|tr|t[dh]|col|colgroup|ul)$/;
const unknownBlocks = /^(?:caption|center|details|legend|summary)$/;

/**
 * Pages have elements that the editor doesn't know: it would make one word of those beside them, and one figure of a
 * deleted one and its successor. Gives the page with others that mean the same, or undefined when it has none.
 */
export function readForeignElements(html: string): string | undefined {
  const page = new DOMParser().parseFromString(html, 'text/html');
  const { body } = page;
  const before = body.innerHTML;
  for (const element of body.querySelectorAll(unseen)) element.remove();
  for (const link of body.querySelectorAll('a[href^="#"]')) leaveNumber(link);
  for (const table of body.querySelectorAll<HTMLTableElement>('table:has(table), li table'))
    takeApart(table);
  for (const block of body.querySelectorAll(blocksOfItems))
    block.replaceWith(...toParagraphs(block));
  for (const element of body.querySelectorAll<HTMLElement>('*')) {
    const name = element.localName;
    const display = element.style?.display ?? '';
    const replaceBy = (other: string) => {
      const replacement = page.createElement(other);
      replacement.append(...element.childNodes);
      element.replaceWith(replacement);
    };
    if (display === 'none') element.remove();
    else if (name === 'img') element.replaceWith(signOf(element));
    else if (name === 'del' || name === 'strike') replaceBy('s');
    else if (name === 'caption') {
      // Within the table it would be lost.
      element.closest('table')?.before(element);
      replaceBy('p');
    } else if (unknownBlocks.test(name)) replaceBy('div');
    else if (!blocks.test(name)) {
      if (/^(?:block|flex|grid|table|list-item)/.test(display)) giveOwnLine(element);
      if (!inLine.test(name)) element.replaceWith(...element.childNodes);
    }
  }
  return body.innerHTML === before ? undefined : body.innerHTML;
}

/** Items have only paragraphs here: other blocks would be one word with what stands before them. */
const blocksOfItems = ['pre', 'blockquote', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6']
  .map((name) => `li ${name}`)
  .join();

function toParagraphs(block: Element): Node[] {
  const create = (name: string, ...content: (string | Node)[]) => {
    const element = block.ownerDocument.createElement(name);
    element.append(...content);
    return element;
  };
  if (block.localName === 'pre') {
    const lines = block.textContent.replace(/\n$/, '').split('\n');
    return lines.map((line) => {
      const code = create('code', line);
      code.style.whiteSpace = 'pre';
      return create('p', code);
    });
  }
  if (block.querySelector('p, div, ul, ol, pre')) return [...block.childNodes];
  return [create('p', ...block.childNodes)];
}

/** Whether a page has pictures of which nothing stays. Mails have some that nobody sees. */
export function hasPictures(html: string): boolean {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  for (const element of body.querySelectorAll(unseen)) element.remove();
  const pictures = body.querySelectorAll<HTMLElement>('img:not([width="1"], [height="1"])');
  return [...pictures].some((picture) => picture.style.display !== 'none' && !signOf(picture));
}

/**
 * No table can stand within an item or another one here: its cells would become one word. Most tables that have others
 * only arrange a page or a mail.
 */
function takeApart(table: HTMLTableElement): void {
  const isFrame = [...table.rows].every(({ cells }) => cells.length < 2);
  for (const part of isFrame || table.closest('li') ? [table] : table.querySelectorAll('table')) {
    const rows = [...part.rows].map((row) => {
      const line = table.ownerDocument.createElement('div');
      for (const cell of row.cells) line.append(...cell.childNodes, ' ');
      return line;
    });
    part.replaceWith(...rows);
  }
}

/** Links within the other text, such as those of footnotes, lead nowhere here. The number before a note keeps apart. */
function leaveNumber(link: Element): void {
  const isBeforeNote = !link.previousSibling && /^\w/.test(link.nextSibling?.textContent ?? '');
  link.replaceWith(...link.childNodes, ...(isBeforeNote ? [' '] : []));
}

/** Many pages draw emojis and other signs as pictures. */
function signOf(picture: Element): string {
  const text = picture.getAttribute('alt') ?? '';
  return /[\p{L}\p{N}]/u.test(text) ? '' : text;
}

function giveOwnLine(element: Element): void {
  const { previousSibling, nextSibling } = element;
  const lineBreak = () => element.ownerDocument.createElement('br');
  if (isWithinLine(previousSibling)) element.before(lineBreak());
  if (isWithinLine(nextSibling)) element.after(lineBreak());
}

function isWithinLine(node: Node | null): boolean {
  if (!node?.textContent?.trim()) return false;
  return !(node instanceof Element) || inLine.test(node.localName);
}
