import { isTextField } from '../element/is-text-field.ts';

/** Milliseconds that the focus has to move after what it goes to has come. */
const longestWait = 1000;

/** Milliseconds between two keys, as quick fingers leave them: what one sets off is done by then. */
const pause = 20;

let isHolding = false;

/**
 * Keeps what is typed for something that was opened and hasn't come: the page must not take it for its
 * own. It goes to what has the focus afterwards.
 */
export async function holdKeys(arrival: Promise<void>): Promise<void> {
  if (isHolding) return;
  isHolding = true;
  const opener = document.activeElement;
  const held: KeyboardEvent[] = [];
  const hold = (event: KeyboardEvent) => {
    // Keys that are given on come by here as well.
    if (!event.isTrusted) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    held.push(event);
  };
  addEventListener('keydown', hold, true);
  addEventListener('keyup', hold, true);
  try {
    await arrival;
    await focusMoved(opener);
    for (let next = held.shift(); next; next = held.shift()) {
      giveOn(next);
      await passed(pause);
    }
  } finally {
    removeEventListener('keydown', hold, true);
    removeEventListener('keyup', hold, true);
    isHolding = false;
  }
}

async function focusMoved(from: Element | null): Promise<void> {
  const end = performance.now() + longestWait;
  while (document.activeElement === from && performance.now() < end) await passed(pause);
}

function passed(time: number): Promise<void> {
  return new Promise((resolve) => {
    setTimeout(resolve, time);
  });
}

/** Browsers do nothing by themselves for a key that comes from a script. */
function giveOn(event: KeyboardEvent): void {
  const target = document.activeElement ?? document.body;
  const isFree = target.dispatchEvent(new KeyboardEvent(event.type, event));
  if (!isFree || !(target instanceof HTMLElement)) return;
  const { type, key } = event;
  if (isTextField(target)) {
    const isText = key.length === 1 && !event.ctrlKey && !event.metaKey && !event.altKey;
    if (type === 'keydown' && isText) document.execCommand('insertText', false, key);
    return;
  }
  const isPress = type === 'keydown' ? key === 'Enter' : key === ' ' && target.matches('button');
  if (isPress && target.matches('a[href], button')) target.click();
}
