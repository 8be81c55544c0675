import type { ClipboardEvent } from 'react';
import { writeRaised } from '#runtime/text/write-raised.ts';
import { toHtml } from './copy-answer.ts';

/**
 * A copied part of an answer has its sentences, without the names of the sources between them and without the
 * colours of the window: what is light on dark here stands on white paper there.
 */
export function copySelection(event: ClipboardEvent<HTMLElement>): void {
  const selection = window.getSelection();
  // Fields of cards have a selection of their own.
  const isInField = event.target instanceof Element && event.target.matches('input, textarea');
  if (!selection || selection.isCollapsed || isInField) return;
  const copy = document.createElement('div');
  copy.append(cloneWithStructure(selection.getRangeAt(0)));
  const isAsShown = copy.querySelector('.tvm-SourceTag, ol, sup, sub') === null;
  copy.innerHTML = toHtml(copy);
  event.clipboardData.setData('text/html', copy.innerHTML);
  event.clipboardData.setData('text/plain', isAsShown ? selection.toString() : readLines(copy));
  event.preventDefault();
}

/** Only what is laid out has its lines. */
function readLines(copy: HTMLElement): string {
  writeNumbers(copy);
  for (const raised of copy.querySelectorAll('sup, sub')) {
    raised.replaceWith(writeRaised(raised.textContent, raised.localName === 'sup'));
  }
  Object.assign(copy.style, { position: 'fixed', insetInlineStart: '-9999px', width: '600px' });
  document.body.append(copy);
  // biome-ignore lint/performance/useDomNodeTextContent: paragraphs and items have lines of their own
  const text = copy.innerText.replace(/[ \u00a0]+$/gm, '').trim();
  copy.remove();
  return text;
}

/** Those of items are drawn, and no part of a text. */
function writeNumbers(copy: HTMLElement): void {
  for (const list of copy.querySelectorAll('ol')) {
    let number = list.start;
    for (const item of list.querySelectorAll<HTMLLIElement>(':scope > li')) {
      number = item.value || number;
      const first = [...item.childNodes].find((node) => node.textContent?.trim());
      (first instanceof HTMLParagraphElement ? first : item).prepend(`${number}. `);
      number += 1;
    }
  }
}

const structure = 'table, thead, tbody, tr, ol, ul, pre, code';

/** Rows without their table would run together, as would lines of code. */
function cloneWithStructure(range: Range): Node {
  let copy: Node = range.cloneContents();
  const { commonAncestorContainer: common } = range;
  for (let outer = elementOf(common); outer; outer = outer.parentElement) {
    // Whoever copies from within a cell or an item wants no table and no list.
    if (outer.matches('td, th, li')) break;
    if (!outer.matches(structure)) continue;
    const shell = outer.cloneNode(false);
    shell.appendChild(copy);
    copy = shell;
  }
  const parts = document.createElement('div');
  parts.append(copy);
  const number = findFirstNumber(range);
  const list = parts.querySelector('ol');
  if (list && number !== undefined) list.start = number;
  return parts;
}

/** What stands before the first item, where the copy begins within a list. */
function findFirstNumber({ startContainer, commonAncestorContainer: common }: Range) {
  let number: number | undefined;
  let item = elementOf(startContainer)?.closest('li');
  for (
    ;
    item?.parentElement && common.contains(item.parentElement);
    item = item.parentElement.closest('li')
  ) {
    const list = item.parentElement;
    if (list instanceof HTMLOListElement) {
      number = item.value || list.start + [...list.children].indexOf(item);
    }
  }
  return number;
}

function elementOf(node: Node): Element | null {
  return node instanceof Element ? node : node.parentElement;
}
