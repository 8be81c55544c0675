import type { ClipboardEvent } from 'react';
import { toHtml } from './copy-answer.ts';

/** A copied part of an answer has its sentences, without the names of the sources between them. */
export function copySelection(event: ClipboardEvent<HTMLElement>): void {
  const selection = window.getSelection();
  if (!selection || selection.isCollapsed) return;
  const copy = document.createElement('div');
  copy.append(selection.getRangeAt(0).cloneContents());
  if (!copy.querySelector('.tvm-SourceTag')) return;
  copy.innerHTML = toHtml(copy);
  // Only what is laid out has its lines.
  Object.assign(copy.style, { position: 'fixed', insetInlineStart: '-9999px', width: '600px' });
  document.body.append(copy);
  // biome-ignore lint/performance/useDomNodeTextContent: paragraphs and items have lines of their own
  const text = copy.innerText.replace(/[ \u00a0]+(?=[\n.,;:!?]|$)/g, '').trim();
  copy.remove();
  event.clipboardData.setData('text/plain', text);
  event.clipboardData.setData('text/html', copy.innerHTML);
  event.preventDefault();
}
