/*
 * Checks popovers in a real browser through what a user can notice: what is visible, where the
 * focus is, and where the panel stands. Most tests draw the same controlled example and read its
 * requests to open or close from one shared spy. As motion, focus and placing take effect later,
 * results are mostly waited for and not read at once.
 */
import { useState } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Modal } from '../modal/modal.tsx';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Tooltip } from '../tooltip/tooltip.tsx';
import { Popover, type PopoverProps } from './popover.tsx';
import { popoverMotion } from './popover-motion.ts';

const onToggle = vi.fn();
// Several tests count calls, so those of the test before must be gone.
beforeEach(() => onToggle.mockClear());

const dialog = page.getByRole('dialog');
const button = (name: string) => page.getByRole('button', { name });

/**
 * Passes each request to the spy and also obeys it, so the spy holds the whole sequence of opening
 * and closing. `height` makes the first button, and with it the panel, as tall as a test needs.
 */
function Example({ height, ...props }: Partial<PopoverProps> & { height?: number }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <div style={{ padding: 200, display: 'flex', gap: 300 }}>
      <Popover
        {...props}
        open={isOpen}
        onToggle={(open, trigger) => {
          onToggle(open, trigger);
          setIsOpen(open);
        }}
      >
        <Popover.Trigger asChild>
          <button type="button">Trigger</button>
        </Popover.Trigger>
        <Popover.Overlay>
          <Popover.Content aria-label="Panel">
            <button type="button" style={{ minHeight: height }}>
              First
            </button>
            <button type="button">Last</button>
          </Popover.Content>
        </Popover.Overlay>
      </Popover>
      <button type="button">Elsewhere</button>
    </div>
  );
}

/**
 * The dialog leaves the document only after its closing motion has ended, so a single look right
 * after closing could come too early.
 */
async function isGone() {
  await vi.waitFor(() => expect(dialog.query()).toBeNull(), 20_000);
}

async function hasFocus(name: string) {
  await vi.waitFor(() => expect(document.activeElement?.textContent).toBe(name), 20_000);
}

it('opens and closes by its trigger, and keeps the Tab key inside', async () => {
  await renderInTheme(<Example withMotion={popoverMotion} />);
  await button('Trigger').click();
  await vi.waitFor(() => expect(document.activeElement).toBe(dialog.element()), 20_000);
  // The focus starts on the dialog itself. The third Tab wraps round from Last to First, and Shift
  // with Tab then wraps the other way.
  for (const name of ['First', 'Last', 'First']) {
    await userEvent.keyboard('{Tab}');
    await hasFocus(name);
  }
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
  await hasFocus('Last');
  await userEvent.keyboard('{Escape}');
  await isGone();
  await hasFocus('Trigger');

  await button('Trigger').click();
  await expect.element(dialog).toBeVisible();
  await button('Trigger').click();
  await isGone();
  // One request for each step: click, Escape, click, click. Moving by Tab has made none.
  expect(onToggle.mock.calls.map(([open]) => open)).toEqual([true, false, true, false]);
});

// Each pair holds the setting and the number of closings that it must lead to.
it.each([
  [true, 1],
  [false, 0],
])('closes by a click elsewhere only when told to: %s', async (closeOnOutsideClick, closings) => {
  await renderInTheme(<Example closeOnOutsideClick={closeOnOutsideClick} />);
  await button('Trigger').click();
  // Outside clicks count only after the click that opened it has passed.
  await vi.waitFor(() => expect(document.activeElement).toBe(dialog.element()), 20_000);
  await new Promise((resolve) => setTimeout(resolve));
  await button('Elsewhere').click();
  // Where no closing is expected the check below would pass at once, so a late one first gets the
  // time to arrive.
  await new Promise((resolve) => setTimeout(resolve));
  await vi.waitFor(
    () => expect(onToggle.mock.calls.filter(([open]) => !open)).toHaveLength(closings),
    10_000,
  );
});

it('stays open after a double click on its trigger', async () => {
  await renderInTheme(<Example />);
  await button('Trigger').dblClick();
  await expect.element(dialog).toBeVisible();
  // The second click of the pair must not count as a request to close. The single click after it
  // does close.
  expect(onToggle).toHaveBeenCalledOnce();
  await button('Trigger').click();
  await isGone();
});

it('stays while the pointer goes from the trigger into the content', async () => {
  // No delay of the test machine may look like a pointer that has left.
  const props = { triggerStrategy: 'hover', hoverBufferTime: 60_000 } as const;
  const { rerender } = await renderInTheme(<Example {...props} />);
  await button('Trigger').hover();
  await expect.element(dialog).toBeVisible();
  await button('First').hover();
  // Without a buffer a wrongly queued close would now come at once, so the move between the two
  // buttons shows that the content does not count as left. The same setting makes the real leaving
  // quick.
  await rerender(<Example {...props} hoverBufferTime={0} />);
  await button('Last').hover();
  expect(onToggle.mock.calls.map(([open]) => open)).toEqual([true]);
  await button('Elsewhere').hover();
  await isGone();
});

it('takes the keyboard from a trigger that opened it by focus', async () => {
  // Without the trap the Tab key takes the way through `leadBack`, which is what the end of this
  // test needs.
  await renderInTheme(<Example triggerStrategy="hover" trapFocus={false} />);
  await userEvent.keyboard('{Tab}');
  await expect.element(dialog).toBeVisible();
  // The trigger's own key handler leads this Tab into the content.
  await userEvent.keyboard('{Tab}');
  await hasFocus('First');
  await expect.element(dialog).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await isGone();
  await hasFocus('Trigger');
  // It stands at the end of the document, but is left as if it stood beside the trigger.
  await userEvent.keyboard('{Tab}{Shift>}{Tab}{/Shift}');
  // The focus went on to Elsewhere and came back. Unlike the focus returned after Escape, this one
  // opens the popover again.
  await expect.element(dialog).toBeVisible();
  // Three different ways: the trigger leads to First, the browser goes on to Last, and `leadBack`
  // jumps to Elsewhere and closes.
  for (const name of ['First', 'Last', 'Elsewhere']) {
    await userEvent.keyboard('{Tab}');
    await hasFocus(name);
  }
  await isGone();
});

it('opens and closes by taps where nothing can hover', async () => {
  // Kept before the spy takes its place, as the replacement calls it. `not all` matches on no
  // device, and other queries get their true answer.
  const original = window.matchMedia;
  vi.spyOn(window, 'matchMedia').mockImplementation((query) =>
    original.call(window, query === '(hover: hover)' ? 'not all' : query),
  );
  await renderInTheme(<Example triggerStrategy="hover" closeOnOutsideClick />);
  await button('Trigger').click();
  await expect.element(dialog).toBeVisible();
  await button('Trigger').click();
  await isGone();
  expect(onToggle).toHaveBeenCalledTimes(2);
  vi.restoreAllMocks();
});

it('stands away from the anchor by its offset and the room of the arrow', async () => {
  await renderInTheme(<Example withArrow offsetDistance={8} />);
  await button('Trigger').click();
  await vi.waitFor(() => {
    const anchor = button('Trigger').element().getBoundingClientRect();
    // The offset of 8 and the 9 pixels for the arrow make 17.
    expect(Math.round(dialog.element().getBoundingClientRect().top - anchor.bottom)).toBe(17);
  }, 20_000);
});

it('stands above or below what leaves no room beside it', async () => {
  await renderInTheme(<Example placement="right-end" />);
  const trigger = button('Trigger').element() as HTMLElement;
  // Leaves 10 pixels on the left and right, too few for the panel, while there are 200 above.
  trigger.style.cssText = 'position: fixed; top: 200px; left: 10px; width: calc(100vw - 20px)';
  await button('Trigger').click();
  await vi.waitFor(() => {
    const { left, right, bottom } = dialog.element().getBoundingClientRect();
    expect(left).toBeGreaterThanOrEqual(0);
    expect(right).toBeLessThanOrEqual(window.innerWidth);
    // `flip` is told to try the start of the other axis first, which is above the trigger.
    expect(bottom).toBeLessThanOrEqual(trigger.getBoundingClientRect().top);
  }, 20_000);
});

it('stands where more of it can be seen when it is too high for either side', async () => {
  // At 2000 pixels it fits neither above nor below. The trigger stands near the top, so the side
  // below has more room, although `top` was asked for.
  await renderInTheme(<Example placement="top" height={2000} />);
  await button('Trigger').click();
  const { bottom } = button('Trigger').element().getBoundingClientRect();
  await vi.waitFor(() => {
    const box = dialog.element().getBoundingClientRect();
    expect(box.top).toBeGreaterThanOrEqual(bottom);
    // Holds only because the surface is limited to the available height and scrolls.
    expect(box.bottom).toBeLessThanOrEqual(window.innerHeight);
  }, 20_000);
});

it('closes by the Escape key from anywhere, before a dialog that it stands in', async () => {
  const onRequestClose = vi.fn();
  await renderInTheme(
    <Modal open aria-label="Dialog" onRequestClose={onRequestClose}>
      <Example />
    </Modal>,
  );
  await button('Trigger').click();
  // The First button belongs to the popover alone, so it tells the popover from the modal around
  // it.
  await expect.element(button('First')).toBeVisible();
  // With the focus outside the content and the trigger, neither of their key handlers gets the
  // Escape key. `usePopoverEscape` has to see to it.
  (button('Elsewhere').element() as HTMLElement).focus();
  await userEvent.keyboard('{Escape}');
  await expect.element(button('First')).not.toBeInTheDocument();
  await hasFocus('Trigger');
  expect(onRequestClose).not.toHaveBeenCalled();
  // With the popover gone, the same key now reaches the modal.
  await userEvent.keyboard('{Escape}');
  expect(onRequestClose).toHaveBeenCalledOnce();
});

it('holds the page while it is open', async () => {
  await renderInTheme(<Example />);
  // `dispatchEvent` answers false when a listener has prevented the event, which needs
  // `cancelable`. So this is true where the wheel would not scroll.
  const isHeld = (element: Element) =>
    !element.dispatchEvent(new WheelEvent('wheel', { bubbles: true, cancelable: true }));
  expect(isHeld(button('Elsewhere').element())).toBe(false);
  await button('Trigger').click();
  await vi.waitFor(() => expect(isHeld(button('Elsewhere').element())).toBe(true), 20_000);
  // The hold is for the page around it: over the dialog the wheel still works.
  expect(isHeld(dialog.element())).toBe(false);
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(isHeld(button('Elsewhere').element())).toBe(false), 20_000);
});

it('shares its trigger with a tooltip around it', async () => {
  const onClick = vi.fn();
  // `open` stays false whatever is asked for, so only the request is checked and no panel gets in
  // the way of the tooltip.
  await renderInTheme(
    <div style={{ padding: 200 }}>
      <Popover open={false} onToggle={onToggle}>
        <Tooltip title="Hint" openHoverDelay={0}>
          <Popover.Trigger asChild onClick={onClick}>
            <button type="button">Trigger</button>
          </Popover.Trigger>
        </Tooltip>
      </Popover>
    </div>,
  );
  await button('Trigger').hover();
  await vi.waitFor(() => {
    const trigger = button('Trigger').element().getBoundingClientRect();
    const hint = page.getByTestId('tvmTooltipContent').element().getBoundingClientRect();
    // The sums compare twice the centres, so less than 4 means that these are less than 2 pixels
    // apart.
    expect(Math.abs(hint.left + hint.right - trigger.left - trigger.right)).toBeLessThan(4);
    expect(hint.bottom).toBeGreaterThan(trigger.top - 40);
  }, 20_000);
  // One click has to reach both the caller's handler and the popover's own, through the tooltip
  // that wraps them.
  await button('Trigger').click();
  expect(onClick).toHaveBeenCalledOnce();
  expect(onToggle.mock.calls.map(([open]) => open)).toEqual([true]);
});

it('leaves the keys to a word that is being written', async () => {
  await renderInTheme(<Example />);
  await button('Trigger').click();
  await expect.element(dialog).toBeVisible();
  const escapeKey = { key: 'Escape', bubbles: true, cancelable: true };
  // Dispatched by hand, as the composing state has to be set on the event. It must bubble for
  // React to hear it.
  const press = (isComposing: boolean) =>
    dialog.element().dispatchEvent(new KeyboardEvent('keydown', { ...escapeKey, isComposing }));
  press(true);
  expect(onToggle.mock.calls.map(([open]) => open)).toEqual([true]);
  press(false);
  // Only the second press counts, and it asks for a single close.
  expect(onToggle.mock.calls.map(([open]) => open)).toEqual([true, false]);
});
