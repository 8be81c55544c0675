/** Where a paragraph of a list stands: "l0 level2 lfo1". */
const placePattern = /mso-list:\s*(l\d+)\s+level(\d+)/i;
const numberPattern = /^\(?(?:(\d+)|[a-z]{1,5})[.)]/i;

interface OpenList {
  list: HTMLElement;
  level: number;
  id: string;
}

/**
 * Office programs put lists on the clipboard as paragraphs that begin with a dot or a number. Gives the
 * page with real lists, or undefined when it has none of those.
 */
export function readOfficeLists(html: string): string | undefined {
  if (!placePattern.test(html)) return undefined;
  const page = new DOMParser().parseFromString(html, 'text/html');
  let open: OpenList[] = [];
  let last: Element | undefined;
  for (const paragraph of page.querySelectorAll('p[style*="mso-list"]')) {
    const [, id = '', digits] = placePattern.exec(paragraph.getAttribute('style') ?? '') ?? [];
    if (!id) continue;
    const level = Number(digits);
    const sign = paragraph.querySelector('[style*="mso-list:Ignore" i]');
    const [number, start] = numberPattern.exec(sign?.textContent?.trim() ?? '') ?? [];
    sign?.remove();
    const item = page.createElement('li');
    item.append(...paragraph.childNodes);

    const tagName = number ? 'ol' : 'ul';
    if (paragraph.previousElementSibling !== last) open = [];
    open = open.filter((list) => list.level <= level);
    const current = open.at(-1);
    const isSame =
      current?.level === level && current.id === id && current.list.localName === tagName;
    if (!isSame) {
      const list = page.createElement(tagName);
      if (start) list.setAttribute('start', start);
      open = open.filter((other) => other.level < level);
      const parent = open.at(-1)?.list.lastElementChild;
      if (parent) parent.append(list);
      else paragraph.before(list);
      open.push({ list, level, id });
    }
    open.at(-1)?.list.append(item);
    paragraph.remove();
    last = open[0]?.list;
  }
  return page.body.innerHTML;
}
