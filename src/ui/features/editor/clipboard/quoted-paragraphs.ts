const blocks = 'p, div, li, h1, h2, h3, h4, h5, h6, pre';

/**
 * The editor has quotes of one paragraph and would write several without anything between them. Gives
 * the page with empty lines there, or undefined when it has no such quotes.
 */
export function readQuotedParagraphs(html: string): string | undefined {
  if (!/<blockquote/i.test(html)) return undefined;
  const page = new DOMParser().parseFromString(html, 'text/html');
  let isChanged = false;
  for (const quote of page.querySelectorAll('blockquote')) {
    const paragraphs = [...quote.querySelectorAll(blocks)].filter(
      (block) => !block.querySelector(blocks),
    );
    if (paragraphs.length < 2) continue;
    isChanged = true;
    for (const [index, paragraph] of paragraphs.entries()) {
      const lineBreak = () => page.createElement('br');
      if (index > 0) paragraph.before(lineBreak());
      if (index > 0 && paragraph.localName !== 'li') paragraph.before(lineBreak());
      paragraph.replaceWith(...paragraph.childNodes);
    }
  }
  return isChanged ? page.body.innerHTML : undefined;
}
