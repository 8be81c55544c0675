/*
 * Checks that keys pressed faster than any timer can run still choose the right row. Key events
 * are dispatched by hand with only microtasks between them, and each case runs twice on the same
 * menu to cover a second opening.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { prepareOverlays } from '../overlay/late-overlays.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Menu } from './menu.ts';

/** As browsers have it when the page is slower than the fingers: key after key, and no timer in between. */
async function pressAtOnce(keys: readonly string[]) {
  for (const key of keys) {
    // Looked up anew for each key, since the key before may have moved the focus.
    const target = document.activeElement ?? document.body;
    const init = { key, bubbles: true, cancelable: true };
    // False when a handler has prevented the default.
    const isFree = target.dispatchEvent(new KeyboardEvent('keydown', init));
    await updates();
    // Dispatched key events do not press a button as real ones do, so the click is added by hand,
    // unless the keydown was prevented.
    if (isFree && key === 'Enter' && target instanceof HTMLButtonElement) target.click();
    await updates();
    // The keyup goes to the element that has the focus now, which may no longer be the one that
    // got the keydown.
    (document.activeElement ?? document.body).dispatchEvent(new KeyboardEvent('keyup', init));
    await updates();
  }
}

/**
 * Awaiting null lets pending microtasks run, but no timer.
 */
async function updates() {
  for (let turn = 0; turn < 5; turn += 1) await null;
}

// The first key opens the menu at one end: two times ArrowUp leads to size, then date, and Enter
// chooses date.
test.each([
  [false, ['Enter', 'Enter'], 'name'],
  [false, ['Enter', 'ArrowDown', 'Enter'], 'date'],
  [false, ['ArrowDown', 'ArrowDown', 'ArrowDown', 'Enter'], 'size'],
  [false, ['ArrowUp', 'ArrowUp', 'Enter'], 'date'],
  [true, ['ArrowDown', 'ArrowDown', 'Enter'], 'date'],
  [true, ['ArrowUp', 'Enter'], 'size'],
])(
  'slides: %s, quick %j chooses %s, also in a menu that was open before',
  async (slides, keys, chosen) => {
    // Loads the late parts first, so that the keys do not race against their loading.
    await prepareOverlays();
    const choose = vi.fn();
    await renderInTheme(
      <Menu.Wrapper slideSubmenu={slides} onSelection={choose}>
        {({ getTriggerProps, getContentProps }) => (
          <>
            <button type="button" {...getTriggerProps()}>
              Sort
            </button>
            <Menu.Content {...getContentProps()}>
              <Menu.ActionItem value="name">Name</Menu.ActionItem>
              <Menu.ActionItem value="date">Date</Menu.ActionItem>
              <Menu.ActionItem value="size">Size</Menu.ActionItem>
            </Menu.Content>
          </>
        )}
      </Menu.Wrapper>,
    );
    const trigger = page.getByRole('button', { name: 'Sort' });
    (trigger.element() as HTMLElement).focus();
    // The mock is not cleared between the rounds, so the second expects both choices.
    for (const choices of [[chosen], [chosen, chosen]]) {
      await pressAtOnce(keys);
      await expect.poll(() => choose.mock.calls.map(([value]) => value)).toEqual(choices);
      await expect.element(page.getByRole('menu')).not.toBeInTheDocument();
      await expect.element(trigger).toHaveFocus();
    }
  },
);
