/*
 * Checks in a real browser where a notice stands, when it closes and where the keyboard focus goes
 * before, during and after it. Most tests call `showSnackbar` and look for the result by role,
 * since the notice is drawn in a React root of its own, outside the tree that `renderInTheme`
 * makes. That root draws later than the call returns, so the checks poll or wait. The window's
 * host is shared by the tests: `afterEach` empties it, and a notice drawn elsewhere has to be
 * hidden by its own test.
 */
import { useRef } from 'react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Modal } from '../modal/modal.tsx';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { hideSnackbar, type SnackbarOptions, showSnackbar } from './show-snackbar.tsx';
import { Snackbar } from './snackbar.tsx';
import { useNoticesAbove } from './use-notices-above.ts';
import { useNoticesOver } from './use-notices-over.ts';

/**
 * A locator, not an element: it searches anew at each use and so also finds the notice that
 * replaces another.
 */
const notice = page.getByRole('alert');
/**
 * A dialog whose buttons can be taken away by drawing it again with fewer names. The names serve
 * as keys and must differ.
 */
function Members({ names }: { names: readonly string[] }) {
  return (
    <Modal open aria-label="Share">
      {names.map((name) => (
        <button key={name} type="button">
          {name}
        </button>
      ))}
    </Modal>
  );
}

const button = (name: string) => page.getByRole('button', { name });

/**
 * The spy still starts the real timers; it only notes the delays asked for.
 */
const setTimer = vi.spyOn(window, 'setTimeout');
beforeEach(() => void setTimer.mockClear());
afterEach(() => hideSnackbar());

/**
 * After a press the notice stays 300 ms for its closing motion, so its absence has to be waited
 * for.
 */
async function gone() {
  await vi.waitFor(() => expect(notice.query()).toBeNull(), 20_000);
}

/**
 * Its top is 8 + 90 = 98 px above the window's lower edge, higher than the 16 px at which a notice
 * would stand by itself.
 */
function FieldAtEdge() {
  const ref = useRef<HTMLDivElement>(null);
  useNoticesAbove(ref);
  return <div ref={ref} data-testid="field" style={{ position: 'fixed', bottom: 8, height: 90 }} />;
}

/**
 * The margin moves the middle by half its width: in a window of 800 px the page runs from 200 to
 * 800, with its middle at 500 and not at 400.
 */
function PageBesideColumn() {
  const ref = useRef<HTMLDivElement>(null);
  useNoticesOver(ref);
  return <div ref={ref} data-testid="page" style={{ marginLeft: 200, height: 50 }} />;
}

describe('showSnackbar', () => {
  it('stands over the middle of the page, not of the window', async () => {
    const screen = await renderInTheme(<PageBesideColumn />);
    showSnackbar({ title: 'Stack created', timeoutMs: 0 });
    const middleOf = (element: Element) => {
      const { left, right } = element.getBoundingClientRect();
      return Math.round((left + right) / 2);
    };
    const middle = middleOf(screen.getByTestId('page').element());
    // Two roundings and a fractional width may make a pixel of difference.
    await expect.poll(() => Math.abs(middleOf(notice.element()) - middle)).toBeLessThan(2);
  });

  it('leaves the field at the lower edge free', async () => {
    const screen = await renderInTheme(<FieldAtEdge />);
    showSnackbar({ title: 'Stack created', timeoutMs: 0 });
    const lowerEdge = () => notice.element().getBoundingClientRect().bottom;
    const { top } = screen.getByTestId('field').element().getBoundingClientRect();
    // Coordinates grow downwards, so a smaller lower edge than the field's top means that the
    // notice is wholly above it.
    await expect.poll(lowerEdge).toBeLessThan(top);
    // With the field gone the notice has to come down again, which shows that the room isn't kept
    // for good.
    await screen.unmount();
    await expect.poll(lowerEdge).toBeGreaterThan(top);
  });

  // The third value is the one long delay that may be asked for. An empty list counts as no
  // buttons and gets the 5000 of the toast; a given time goes before the 20,000 for buttons, and 0
  // is kept as given, since `??` replaces only null and undefined.
  it.each<[string, Omit<SnackbarOptions, 'title'>, number | undefined]>([
    ['by itself', {}, 5000],
    ['with an empty list of buttons', { buttons: [] }, 5000],
    ['with buttons', { buttons: [{ label: 'Undo', onClick: () => {} }] }, 20_000],
    [
      'with a time of its own',
      { timeoutMs: 7000, buttons: [{ label: 'Undo', onClick: () => {} }] },
      7000,
    ],
    ['for good', { timeoutMs: 0 }, undefined],
  ])('closes in time: %s', async (_, options, expected) => {
    showSnackbar({ title: 'Archived', ...options });
    await vi.waitFor(() => {
      // On a slow machine it may be over already, but for the one that stays.
      if (expected === undefined) expect(notice.query()).not.toBeNull();
      const times = setTimer.mock.calls.map(([, time]) => time ?? 0);
      // From 3000 up, which leaves out the 300 of the closing motion and other short timers.
      // Comparing the whole list also fails when the time is started twice.
      expect(times.filter((time) => time >= 3000)).toEqual(
        expected === undefined ? [] : [expected],
      );
    }, 20_000);
  });

  it('shows nothing without a title, and hides nothing where nothing is', async () => {
    showSnackbar({ title: '' });
    hideSnackbar();
    // Gives a notice drawn by mistake a frame to appear; right after the call its absence would
    // prove little.
    await new Promise(requestAnimationFrame);
    expect(notice.query()).toBeNull();
  });

  it('tells who closed it and removes it when it has left', async () => {
    const onDismiss = vi.fn();
    showSnackbar({ title: 'One', onDismiss, timeoutMs: 0 });
    await button('Close').click();
    // Told at the start of the closing, so there is no wait here, while the removal below comes
    // later.
    expect(onDismiss.mock.calls).toEqual([[true]]);
    await gone();
    // The first has been removed with its host, so this one is drawn in a new root. It closes by
    // its time, hence `false`.
    showSnackbar({ title: 'Two', onDismiss, timeoutMs: 1 });
    await vi.waitFor(() => expect(onDismiss).toHaveBeenCalledTimes(2), 20_000);
    expect(onDismiss).toHaveBeenLastCalledWith(false);
    await gone();
  });

  // The two orders differ. `Undo` shows the next notice first and then closes the old number;
  // `Close` closes first, and the next notice has to cancel the removal that is already under way.
  it.each(['Undo', 'Close'])(
    'keeps a notice that comes while %s closes the last one',
    async (name) => {
      const onFirstDismiss = vi.fn();
      // 600 against the 300 of the removal: a timer left over from the old notice would take the
      // new one away halfway, and `onDismiss` would not be called.
      const onDismiss = vi.fn();
      // The next notice lives longer than the old one takes to be removed.
      const showNext = () => showSnackbar({ title: 'It is back', timeoutMs: 600, onDismiss });
      showSnackbar({
        title: 'Archived',
        timeoutMs: 0,
        onDismiss: onFirstDismiss,
        buttons: [{ label: 'Undo', onClick: showNext }],
      });
      await button(name).click();
      if (name === 'Close') showNext();
      // Pressing an action counts as `false`: only the close button tells of the user.
      expect(onFirstDismiss.mock.calls).toEqual([[name === 'Close']]);
      // The notice's own time is over; removed before, it would never say so.
      await vi.waitFor(() => expect(onDismiss.mock.calls).toEqual([[false]]), 20_000);
    },
  );

  it('leaves the focus to whoever is writing, else takes it and gives it back', async () => {
    await renderInTheme(
      <>
        <input aria-label="Text" />
        <button type="button">Before</button>
      </>,
    );
    await page.getByRole('textbox').click();
    showSnackbar({ title: 'Saved', timeoutMs: 0, buttons: [{ label: 'Undo', onClick: () => {} }] });
    await expect.element(button('Undo')).toBeVisible();
    // The space matters: with the focus on `Undo` it would press the button and not reach the
    // field.
    await userEvent.keyboard('a b');
    await expect.element(page.getByRole('textbox')).toHaveValue('a b');
    hideSnackbar();
    await gone();

    // A button isn't written in, so from here the notice may take the focus. `Undo` comes before
    // `Close` and gets it.
    await button('Before').click();
    showSnackbar({ title: 'Saved', timeoutMs: 0, buttons: [{ label: 'Undo', onClick: () => {} }] });
    await vi.waitFor(() => expect(document.activeElement?.textContent).toBe('Undo'), 20_000);
    await userEvent.keyboard('{Enter}');
    await vi.waitFor(() => expect(document.activeElement?.textContent).toBe('Before'), 20_000);
    await gone();

    // Also when what it told about is over.
    showSnackbar({ title: 'Saving', timeoutMs: 0 });
    await vi.waitFor(() => expect(document.activeElement?.ariaLabel).toBe('Close'), 20_000);
    // Removed from outside, without a press or a closing motion, and still the focus has to go
    // back.
    hideSnackbar();
    await vi.waitFor(() => expect(document.activeElement?.textContent).toBe('Before'), 20_000);
  });

  it('closes on Escape, which then does no more', async () => {
    await renderInTheme(<button type="button">Before</button>);
    const onEscape = vi.fn();
    // React listens at the notice's root, which is below `document`, so stopping the event there
    // keeps it from this listener.
    document.addEventListener('keydown', onEscape, { once: true });
    await button('Before').click();
    showSnackbar({ title: 'Saved', timeoutMs: 0 });
    await vi.waitFor(() => expect(document.activeElement?.ariaLabel).toBe('Close'), 20_000);
    await userEvent.keyboard('{Escape}');
    await gone();
    expect(document.activeElement?.textContent).toBe('Before');
    expect(onEscape).not.toHaveBeenCalled();
    // `once` removes a listener only after it has been called, which must not have happened here.
    document.removeEventListener('keydown', onEscape);
  });

  // The button that had the focus is replaced while the notice holds it, so there is nothing to
  // give it back to. However the notice ends, the next Tab has to lead into `main` and past the
  // link before it.
  it.each(['closes', 'is left', 'is taken away'])(
    'leads to the page when it %s after the page has changed',
    async (end) => {
      const screen = await renderInTheme(<button type="button">Before</button>);
      await button('Before').click();
      showSnackbar({ title: 'Saved', timeoutMs: 0 });
      await vi.waitFor(() => expect(document.activeElement?.ariaLabel).toBe('Close'), 20_000);
      await screen.rerender(
        <>
          <a href="#home">Home</a>
          <main>
            <input aria-label="Text" />
          </main>
        </>,
      );
      // The focus is on `Close`, so Enter presses it.
      if (end === 'closes') await userEvent.keyboard('{Enter}');
      if (end === 'is taken away') hideSnackbar();
      // A notice that is merely left is still open and focused here; the Tab below is what leaves
      // it.
      if (end !== 'is left') {
        await vi.waitFor(() => expect(document.activeElement).toBe(document.body), 20_000);
      }
      await userEvent.keyboard('{Tab}');
      expect(document.activeElement?.ariaLabel).toBe('Text');
      hideSnackbar();
      await gone();
    },
  );

  // The notice stands at the end of the document, where a plain Tab from its last button would
  // lead out of the page. It has to lead back to `Before`.
  it('is left by the Tab key for where the user was', async () => {
    await renderInTheme(
      <>
        <a href="#home">Home</a>
        <button type="button">Before</button>
      </>,
    );
    await button('Before').click();
    showSnackbar({
      title: 'Not saved',
      timeoutMs: 0,
      buttons: [{ label: 'Undo', onClick: vi.fn() }],
    });
    await vi.waitFor(() => expect(document.activeElement?.textContent).toBe('Undo'), 20_000);
    await userEvent.keyboard('{Tab}');
    expect(document.activeElement?.ariaLabel).toBe('Close');
    await userEvent.keyboard('{Tab}');
    expect(document.activeElement?.textContent).toBe('Before');
    // Who comes by themselves goes on as everywhere.
    await userEvent.keyboard('{Tab}{Tab}{Tab}');
    expect(document.activeElement?.textContent).not.toBe('Before');
  });

  it('leads to the open dialog when what was pressed there has gone', async () => {
    const screen = await renderInTheme(<Members names={['Oliver']} />);
    await button('Oliver').click();
    showSnackbar({ title: 'Access removed', timeoutMs: 0 });
    await vi.waitFor(() => expect(document.activeElement?.ariaLabel).toBe('Close'), 20_000);
    // Takes `Oliver` away while the notice has the focus. The dialog stays open, so closing has to
    // lead to the dialog itself and not to the page behind it.
    await screen.rerender(<Members names={[]} />);
    await userEvent.keyboard('{Enter}');
    await vi.waitFor(() => expect(document.activeElement?.ariaLabel).toBe('Share'), 20_000);
  });

  it('leaves the focus alone where it only tells how something goes', async () => {
    await renderInTheme(<button type="button">Before</button>);
    await button('Before').click();
    showSnackbar({ title: 'Adding', timeoutMs: 0, takesFocus: false });
    await expect.element(notice).toBeVisible();
    // Others have taken it long before they go.
    const onDismiss = vi.fn(() => expect(document.activeElement?.textContent).toBe('Before'));
    showSnackbar({ title: 'Added', timeoutMs: 300, takesFocus: false, onDismiss });
    // `toHaveReturned` counts calls that didn't throw, so a failed `expect` inside the callback
    // fails the test here.
    await vi.waitFor(() => expect(onDismiss).toHaveReturned(), 20_000);
  });

  it('leaves the focus to who has gone on since it came', async () => {
    await renderInTheme(<button type="button">Before</button>);
    await button('Before').click();
    const onDismiss = vi.fn(() => expect(document.activeElement?.textContent).toBe('Before'));
    // Waits for the notice to be in the page before the key is pressed; a key from before it came
    // would say nothing about going on since. Shift moves no focus by itself.
    new MutationObserver((_changes, observer) => {
      if (!notice.query()) return;
      observer.disconnect();
      // After the effects of what has just been drawn.
      setTimeout(() => window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Shift' })));
    }).observe(document.body, { childList: true, subtree: true });
    showSnackbar({ title: 'Added', timeoutMs: 300, onDismiss });
    await vi.waitFor(() => expect(onDismiss).toHaveReturned(), 20_000);
  });

  // The new notice is drawn in the same root, and the pressed button vanishes with the old one. A
  // time of 0 keeps the new one open, so the focus must come back through the replacement and not
  // through a closing.
  it('gives the focus back when its own button shows another notice', async () => {
    await renderInTheme(<button type="button">Before</button>);
    await button('Before').click();
    showSnackbar({
      title: 'Archived',
      timeoutMs: 0,
      buttons: [{ label: 'Undo', onClick: () => showSnackbar({ title: 'Back', timeoutMs: 0 }) }],
    });
    await vi.waitFor(() => expect(document.activeElement?.textContent).toBe('Undo'), 20_000);
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByText('Back')).toBeVisible();
    await vi.waitFor(() => expect(document.activeElement?.textContent).toBe('Before'), 20_000);
  });

  // Both a spinner and an accessory are given, to see that the spinner takes the place of the
  // other.
  it('draws in an element without touching what stands there', async () => {
    const { container } = await renderInTheme(<p>Row</p>);
    showSnackbar({
      title: 'Copied',
      parentElement: container,
      showSpinner: true,
      accessory: 'icon',
    });
    await expect.element(notice).toBeVisible();
    expect(container).toContainElement(notice.element() as HTMLElement);
    expect(container.textContent).toContain('Row');
    expect(notice.element().textContent).not.toContain('icon');
    // Takes the host element out before it returns, so the checks below need no wait. `afterEach`
    // hides only the notice of the window and wouldn't reach this one.
    hideSnackbar(container);
    expect(notice.query()).toBeNull();
    expect(container.textContent).toBe('Row');
  });
});

// The 16 px are the padding of `position`, not a margin of the snackbar.
it('stands in the lower part of its anchor, 16 px from the edge', async () => {
  // Made by hand, as there is no component here to call `useRef` in; React fills `current` when
  // the anchor is mounted.
  const anchorRef = { current: null as HTMLDivElement | null };
  await renderInTheme(
    <>
      <div ref={anchorRef} style={{ width: 500, height: 300 }} data-testid="anchor" />
      <Snackbar.Position anchorRef={anchorRef}>
        <Snackbar open timeout={0}>
          text
        </Snackbar>
      </Snackbar.Position>
    </>,
  );
  const anchor = page.getByTestId('anchor').element().getBoundingClientRect();
  await vi.waitFor(() => {
    const box = notice.element().getBoundingClientRect();
    expect(box.bottom).toBe(anchor.bottom - 16);
    // The sum of both edges is twice the middle, so equal sums mean the same middle. With 0 digits
    // they may differ by less than 0.5, that is the middles by less than a quarter of a pixel.
    expect(box.left + box.right).toBeCloseTo(anchor.left + anchor.right, 0);
  }, 20_000);
});
