import { catalogMark } from './message-catalog.ts';
import { unlocalizableString } from './text-classes.ts';

const markedClass = 'unlocalizedStringDebug';

/** How often the page is searched, in milliseconds. */
const searchEvery = 1000;

let running: { timer: ReturnType<typeof setInterval>; style: CSSStyleSheet } | undefined;

/**
 * Outlines every text on screen that didn't come from the catalog. Made for the pseudo-locale,
 * whose texts carry a mark. Does nothing in a process without a document.
 */
export function highlightUnlocalizedStrings(enabled: boolean): void {
  if (typeof document === 'undefined' || enabled === (running !== undefined)) return;
  if (running) {
    clearInterval(running.timer);
    document.adoptedStyleSheets = document.adoptedStyleSheets.filter(
      (sheet) => sheet !== running?.style,
    );
    running = undefined;
    for (const element of document.querySelectorAll(`.${markedClass}`))
      element.classList.remove(markedClass);
    return;
  }
  const style = new CSSStyleSheet();
  style.replaceSync(
    `.${markedClass}:not(.${unlocalizableString}, .${unlocalizableString} *) {
      outline: 2px dashed #d6336c;
      outline-offset: 1px;
    }`,
  );
  document.adoptedStyleSheets = [...document.adoptedStyleSheets, style];
  running = { timer: setInterval(markTexts, searchEvery), style };
}

function markTexts(): void {
  const candidates = document.querySelectorAll(`:not(script, noscript, style, .${markedClass})`);
  for (const element of candidates)
    if (element instanceof HTMLElement && isUnlocalized(ownText(element)))
      element.classList.add(markedClass);
}

/** Digits count as emoji here, so a text with a number in it is left alone. */
function isUnlocalized(text: string): boolean {
  return text !== '' && !/\p{Emoji}/u.test(text) && !text.includes(catalogMark);
}

/** The words that stand in the element itself, not in those inside it. */
function ownText(element: HTMLElement): string {
  return [...element.childNodes]
    .filter((node) => node.nodeType === Node.TEXT_NODE)
    .map((node) => node.textContent)
    .join('')
    .trim();
}
