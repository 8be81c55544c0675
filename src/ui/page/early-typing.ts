import { takeEarlyKeys } from '#runtime/early-keys.ts';

/** Milliseconds. Keys that were typed longer ago were meant for something else. */
const longestWaitMs = 10_000;

let typed = '';
let lastKeyAt = 0;

/**
 * Whoever opens a chat writes at once, also where its page takes a while to come. Until its field has the
 * keyboard, the keys are kept here. A click or any other key says that they weren't meant for a field.
 */
export function collectEarlyTyping(): void {
  for (const event of takeEarlyKeys()) collectKey(event);
  addEventListener('pointerdown', forget, { capture: true });
  // After all others: they may use the key, or give the keyboard to a field that gets it then.
  addEventListener('keydown', collectKey);
}

/** What has been typed while nothing had the keyboard, for the field that gets it now. */
export function takeEarlyTyping(): string {
  forgetOld();
  const text = typed;
  forget();
  return text;
}

function forgetOld(): void {
  if (performance.now() - lastKeyAt >= longestWaitMs) forget();
}

function forget(): void {
  typed = '';
}

function collectKey(event: KeyboardEvent): void {
  const { key, ctrlKey, metaKey, altKey } = event;
  if (key === 'Shift') return;
  forgetOld();
  const isPlain = !ctrlKey && !metaKey && !altKey;
  const isText = (/^.$/u.test(key) || (key === 'Enter' && typed)) && isPlain;
  if (!isText || event.defaultPrevented || !isNowhere(document.activeElement)) {
    forget();
    return;
  }
  if (key === 'Enter') {
    // Whoever was quicker than the page finds the question in the field. The button would be pressed once more.
    event.preventDefault();
    return;
  }
  if (key === ' ') {
    // By itself it scrolls, or presses the button once more.
    if (!typed) return;
    event.preventDefault();
  }
  typed += key;
  lastKeyAt = performance.now();
}

/** The link or button that was clicked keeps the keyboard. In a dialog, the keys are for that one's own buttons. */
function isNowhere(element: Element | null): boolean {
  if (!element || element === document.body) return true;
  return element.matches(':is(a, button):not([role])') && !element.closest('[aria-modal="true"]');
}
