import type { LexicalEditor } from 'lexical';
import { codeOfEditor } from '#ui/design/prose/prose.css.ts';
import * as editorStyles from '../markdown-editor/markdown-editor.css.ts';
import { toPlainText } from './draft-text.ts';

/** The draft as other programs take it: without controls, classes and the widths of columns. */
export function toHtml(editor: LexicalEditor): string {
  const copy = editor.getRootElement()?.cloneNode(true);
  if (!(copy instanceof Element)) return '';
  tidy(copy);
  return copy.innerHTML;
}

/** The part that the library has put on the clipboard, for programs that know no formats. */
export function toPlainCopy(html: string): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  for (const list of body.querySelectorAll('ol')) {
    // The selection may begin with a later item.
    list.start = list.querySelector('li')?.value || 1;
  }
  // Here, the library gives blocks of code a name of their own.
  for (const code of body.querySelectorAll('code')) code.removeAttribute('spellcheck');
  tidy(body);
  return toPlainText(body.innerHTML);
}

function tidy(copy: Element): void {
  for (const control of copy.querySelectorAll('[contenteditable="false"]:not(hr)')) {
    control.remove();
  }
  for (const table of copy.querySelectorAll('table')) {
    let frame: Element = table;
    while (frame.parentElement && frame.parentElement !== copy) frame = frame.parentElement;
    frame.replaceWith(table);
  }
  // The editor has lists below an item in one of their own, which others would give a dot.
  for (const list of copy.querySelectorAll('li > :is(ul, ol):only-child')) {
    const { parentElement: own } = list;
    own?.previousElementSibling?.append(list);
    if (!own?.hasChildNodes()) own?.remove();
  }
  for (const task of copy.querySelectorAll('li[role="checkbox"]')) {
    task.prepend(task.ariaChecked === 'true' ? '☑ ' : '☐ ');
  }
  for (const code of copy.querySelectorAll(codeOfEditor)) {
    for (const lineBreak of code.querySelectorAll('br')) lineBreak.replaceWith('\n');
    const block = document.createElement('pre');
    block.append(document.createElement('code'));
    block.firstElementChild?.append(code.textContent);
    code.replaceWith(block);
  }
  const ownNumbers = findOwnNumbers(copy);
  for (const element of copy.querySelectorAll('*')) {
    // Others know these formats by their elements alone.
    const lines = lineFormats.filter(([, names]) =>
      names.some((name) => element.classList.contains(name)),
    );
    for (const name of element.getAttributeNames()) {
      const isKept =
        name === 'value'
          ? ownNumbers.has(element)
          : ['href', 'colspan', 'rowspan', 'start'].includes(name);
      if (!isKept) element.removeAttribute(name);
    }
    for (const [format] of lines) {
      const line = document.createElement(format);
      line.append(...element.childNodes);
      element.append(line);
    }
  }
}

/** Items whose numbers nobody would get by counting. */
function findOwnNumbers(copy: Element): ReadonlySet<Element> {
  const found = [...copy.querySelectorAll('ol')].flatMap(({ children, start }) => {
    const items = [...children].filter((item) => item instanceof HTMLLIElement);
    return items.filter(({ value }, place) => {
      const before = items[place - 1];
      return value !== (before ? before.value + 1 : start);
    });
  });
  return new Set(found);
}

const { underline, strikethrough, underlineStrikethrough } = editorStyles;
const lineFormats = [
  ['u', [underline, underlineStrikethrough]],
  ['s', [strikethrough, underlineStrikethrough]],
] as const;
