/*
 * Draws a message and its buttons in a dialog page and reports the choice. The contents arrive on
 * the "dialog" channel; the page fills in the texts, answers with its height, which makes
 * runDialog size and show the panel, and later answers "done" with a button's index. The script
 * can't use anything from the module's scope, so its helpers stand inside it.
 */
import type { MessageBoxOptions } from '../../../host.ts';
import type { PageBridgeHost } from '../../../page-bridge.ts';
import { dialogStyle } from './dialog-style.ts';
import type { DialogMessage, DialogPage } from './run-dialog.ts';

export interface MessageContents {
  type: MessageBoxOptions['type'];
  message: string;
  detail: string;
  buttons: readonly string[];
  defaultId: number;
}

const size = { width: 420, height: 160 };

/** The result of the page is the index of the chosen button. */
export const messagePage: DialogPage = {
  size,
  body: `<main role="alertdialog" aria-labelledby="message" aria-describedby="detail">
<h1 id="message"></h1><p id="detail"></p><footer></footer></main>`,
  css: `${dialogStyle}
main { width: ${size.width}px; }
[data-type=error] #message { color: var(--error); }
#detail { max-height: 320px; overflow: auto; user-select: text; cursor: text; }
#detail:empty { display: none; }
`,
  script: runMessagePage,
};

/** Only the text of this function gets to the page. */
function runMessagePage(host: PageBridgeHost) {
  const answer = (message: DialogMessage) => host.send('dialog', message);
  const find = (selector: string) => document.querySelector<HTMLElement>(selector);

  host.receive('dialog', (value) => {
    const { type = 'none', message, detail, buttons, defaultId } = value as MessageContents;
    document.body.dataset.type = type;
    // Set as text, markup in a message shows literally; an empty detail matches `:empty` and takes
    // no room.
    for (const [selector, text] of [
      ['#message', message],
      ['#detail', detail],
    ] as const) {
      const element = find(selector);
      if (element) element.textContent = text;
    }
    const elements = buttons.map((label, index) => {
      const button = document.createElement('button');
      button.textContent = label;
      if (index === defaultId) button.className = 'primary';
      button.onclick = () => answer({ kind: 'done', result: index });
      return button;
    });
    // The one that is expected stands at the end, where the eye arrives.
    find('footer')?.replaceChildren(...elements.toReversed());
    // `toReversed` copied the list, so defaultId still fits this order. Focus works only now that
    // the buttons are in the document.
    elements[defaultId]?.focus();
    answer({
      kind: 'height',
      height: Math.ceil(find('main')?.getBoundingClientRect().height ?? 0),
    });
  });

  addEventListener('keydown', (event) => {
    if (event.key === 'Escape') answer({ kind: 'done', result: undefined });
    const buttons = [...document.querySelectorAll('button')];
    const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    const current = buttons.findIndex((button) => button.matches(':focus'));
    // The order is that on the screen. From the first of three, left gives -1 % 3 = -1, which `at`
    // reads as the last.
    if (step) buttons.at((current + step) % buttons.length)?.focus();
  });
}
