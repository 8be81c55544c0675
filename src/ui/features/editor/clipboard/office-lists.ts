/** Where a paragraph of a list stands: "l0 level2 lfo1". */
const placePattern = /mso-list:\s*(l\d+)\s+level(\d+)/i;
const numberPattern = /^\(?(?:(\d+)[.)]?|([a-z]{1,5})[.)])$/i;
const romanNumbers = ['i', 'ii', 'iii', 'iv', 'v', 'vi', 'vii', 'viii', 'ix', 'x'];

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
  const isFromWeb = html.includes(webList);
  if (!isFromWeb && !placePattern.test(html)) return undefined;
  const page = new DOMParser().parseFromString(html, 'text/html');
  if (isFromWeb) writeWebItems(page);
  let open: OpenList[] = [];
  let last: Element | undefined;
  for (const paragraph of page.querySelectorAll(
    '[style*="mso-list"]:is(p, h1, h2, h3, h4, h5, h6)',
  )) {
    const [, id = '', digits] = placePattern.exec(paragraph.getAttribute('style') ?? '') ?? [];
    if (!id) continue;
    const level = Number(digits);
    const sign = paragraph.querySelector('[style*="mso-list:Ignore" i]');
    const text = sign?.textContent?.trim() ?? '';
    const [number, figures, letters] = numberPattern.exec(text) ?? [];
    // Fonts of signs draw dots and ticks for single letters.
    const isName = !number && /\p{N}|\p{L}.|.\p{L}/u.test(text);
    if (paragraph.localName !== 'p' || isName) {
      // "2.1" and "§ 4" are names that others refer to, and no list here would count like that.
      sign?.replaceWith(text && `${text} `);
      paragraph.removeAttribute('style');
      continue;
    }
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
      if (number) list.setAttribute('start', figures ?? String(toNumber(letters ?? '')));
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

const webList = 'ListContainerWrapper';

/** On the web, these programs give each item a list of its own. Writes them as they do elsewhere. */
function writeWebItems(page: Document): void {
  const lists = page.querySelectorAll(`.${webList}`);
  for (const list of lists) {
    for (const item of list.querySelectorAll('li')) {
      const { listid = '0', ariaLevel = '1', ariaPosinset = '1' } = item.dataset;
      const paragraph = page.createElement('p');
      paragraph.setAttribute('style', `mso-list:l${listid} level${ariaLevel}`);
      const sign = page.createElement('span');
      sign.setAttribute('style', 'mso-list:Ignore');
      sign.textContent = item.closest('ol') ? `${ariaPosinset}.` : '·';
      paragraph.append(sign, ...(item.querySelector('p') ?? item).childNodes);
      list.before(paragraph);
    }
  }
  for (const list of lists) list.remove();
}

function toNumber(letters: string): number {
  const small = letters.toLowerCase();
  const roman = romanNumbers.indexOf(small) + 1;
  return roman || (small.length === 1 ? Number.parseInt(small, 36) - 9 : 1);
}
