/*
 * Drives the drawers in a real browser and checks focus, keys, events and measured places. Small
 * helper components hold the open flag or pass it in, and the tests then act as a user would or
 * render again with new props. Because slides and focus changes take time, many checks wait until
 * the state is reached; those without a wait rely on an earlier one having finished.
 */
import { type ReactNode, useState } from 'react';
import { describe, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Modal } from '../modal/modal.tsx';
import { MotionContext } from '../motion/motion-context.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Drawer } from './drawer.ts';
import type { DrawerAlignment, DrawerEvents } from './drawer-types.ts';
import type { ModalDrawerProps } from './modal-drawer.tsx';

const dialog = page.getByRole('dialog', { name: 'Details' });
const button = (name: string) => page.getByRole('button', { name });

/**
 * Compares the text of the focused element, which is enough because the focus targets here have
 * different texts. Tries again for up to 20 seconds.
 */
async function hasFocus(name: string) {
  await vi.waitFor(() => expect(document.activeElement?.textContent).toBe(name), 20_000);
}

/**
 * The callbacks add to one shared array, so a test sees the order of the events and also a call
 * too many.
 */
function recordEvents(): { report: string[]; events: DrawerEvents } {
  const report: string[] = [];
  return {
    report,
    events: {
      onWillOpen: () => report.push('will open'),
      onDidOpen: () => report.push('did open'),
      onWillClose: () => report.push('will close'),
      onDidClose: () => report.push('did close'),
    },
  };
}

const wholeReport = ['will open', 'did open', 'will close', 'did close'];

/**
 * The spread stands before isOpen and onRequestClose, so a test can change the other props but not
 * take over the state. A handler that the test passes is called first, then the drawer closes.
 */
function ModalExample({
  children,
  onRequestClose,
  ...props
}: Partial<ModalDrawerProps> & { children?: ReactNode }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>
        Show
      </button>
      <Drawer.ModalDrawer
        alignment="right"
        aria-label="Details"
        {...props}
        isOpen={isOpen}
        onRequestClose={(event) => {
          onRequestClose?.(event);
          setIsOpen(false);
        }}
      >
        <button type="button">First</button>
        {children}
        <button type="button">Last</button>
      </Drawer.ModalDrawer>
    </>
  );
}

function Passing() {
  const [isThere, setIsThere] = useState(true);
  if (!isThere) return <p>Done</p>;
  return (
    <button type="button" onClick={() => setIsThere(false)}>
      Finish
    </button>
  );
}

function Question() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>
        Ask
      </button>
      <Modal open={isOpen} onRequestClose={() => setIsOpen(false)} aria-label="Question">
        text
      </Modal>
    </>
  );
}

/**
 * Passes size as width and as height; the drawer uses the width when it stands left or right and
 * the height at the bottom.
 */
function InlineExample({
  alignment,
  isOpen,
  size = 200,
  ...events
}: DrawerEvents & { alignment: DrawerAlignment; isOpen: boolean; size?: number }) {
  return (
    <div style={{ position: 'absolute', left: 0, top: 0, width: 800, height: 600 }}>
      <Drawer.InlineDrawerFrame
        withDrawer={
          <Drawer.InlineDrawer
            {...events}
            alignment={alignment}
            isOpen={isOpen}
            width={size}
            height={size}
            data-testid="drawer"
          >
            drawer
          </Drawer.InlineDrawer>
        }
      >
        <div data-testid="page" style={{ height: '100%' }} />
      </Drawer.InlineDrawerFrame>
    </div>
  );
}

describe('ModalDrawer', () => {
  it.each([[true], [false]])(
    'takes the keyboard and gives it back, animated: %s',
    async (shouldAnimate) => {
      const { report, events } = recordEvents();
      const onPageKey = vi.fn();
      await renderInTheme(
        // biome-ignore lint/a11y/noStaticElementInteractions: it stands for the page around
        <div onKeyDown={onPageKey}>
          <ModalExample {...events} shouldAnimate={shouldAnimate} />
        </div>,
      );
      await button('Show').click();
      await hasFocus('First');
      // First and Last are the two ends of the tab order, so Shift+Tab from First has to wrap to
      // Last, and Tab from there back to First.
      await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
      await hasFocus('Last');
      await userEvent.keyboard('{Tab}');
      await hasFocus('First');
      await vi.waitFor(() => expect(report).toEqual(['will open', 'did open']), 20_000);
      const { right } = dialog.element().getBoundingClientRect();
      // Measured after the report of did open: a drawer that had not slid in fully would still
      // reach past the right side of the window.
      expect(right).toBe(window.innerWidth);
      await userEvent.keyboard('{Escape}');
      await hasFocus('Show');
      await vi.waitFor(() => expect(dialog.query()).toBeNull(), 20_000);
      expect(report).toEqual(wholeReport);
      // Keys pressed in the drawer must not reach handlers of the page around it, though React
      // would bubble them through the component tree.
      expect(onPageKey).not.toHaveBeenCalled();
    },
  );

  it('closes by a click beside it unless told otherwise', async () => {
    const onRequestClose = vi.fn();
    const { rerender } = await renderInTheme(
      <ModalExample onRequestClose={onRequestClose} shouldCloseOnScrimClick={false} />,
    );
    await button('Show').click();
    await hasFocus('First');
    const scrim = page.getByTestId('tvmModalDrawerScrim');
    await scrim.click({ position: { x: 5, y: 5 } });
    expect(onRequestClose).not.toHaveBeenCalled();
    // The click on the scrim must not take the focus either, or the drawer's own elements would
    // stop hearing the keys.
    await hasFocus('First');
    // The same component renders again, so its open state is kept, and the missing prop falls back
    // to true.
    await rerender(<ModalExample onRequestClose={onRequestClose} />);
    await scrim.click({ position: { x: 5, y: 5 } });
    await vi.waitFor(() => expect(dialog.query()).toBeNull(), 20_000);
    expect(onRequestClose).toHaveBeenCalledOnce();
  });

  it('hears the Escape key when what had the keyboard is gone', async () => {
    await renderInTheme(
      <ModalExample>
        <Passing />
      </ModalExample>,
    );
    await button('Show').click();
    await hasFocus('First');
    await button('Finish').click();
    await expect.element(page.getByText('Done')).toBeVisible();
    // With its focused button gone the browser falls back to the body, so the Escape below has no
    // element of the drawer to pass through.
    expect(document.activeElement).toBe(document.body);
    await userEvent.keyboard('{Escape}');
    await hasFocus('Show');
  });

  it('leaves the keys of a dialog above it alone', async () => {
    await renderInTheme(
      <ModalExample>
        <Question />
      </ModalExample>,
    );
    await button('Show').click();
    await hasFocus('First');
    await button('Ask').click();
    const question = page.getByRole('dialog', { name: 'Question' });
    await hasFocus('text');
    // The first Escape belongs to the question alone; the drawer has to stay until the second.
    await userEvent.keyboard('{Escape}');
    await vi.waitFor(() => expect(question.query()).toBeNull(), 20_000);
    await hasFocus('Ask');
    await expect.element(dialog).toBeVisible();
    await userEvent.keyboard('{Escape}');
    await hasFocus('Show');
  });
});

// The anchor covers 100 to 400 across and 50 to 250 down. A drawer of 100 by 100 pixels from the
// right thus starts at 400 - 100 = 300, and one from the bottom at 250 - 100 = 150.
it.each([
  ['left', { left: 100, top: 50 }],
  ['right', { left: 300, top: 50 }],
  ['bottom', { left: 100, top: 150 }],
] as const)('lays an overlay drawer over its anchor from the %s', async (alignment, expected) => {
  const anchorRef = { current: null as HTMLDivElement | null };
  await renderInTheme(
    <div
      ref={anchorRef}
      style={{ position: 'absolute', left: 100, top: 50, width: 300, height: 200 }}
    >
      <Drawer.OverlayDrawer
        anchorRef={anchorRef}
        alignment={alignment}
        isOpen
        width={100}
        height={100}
        data-testid="drawer"
      />
    </div>,
  );
  await vi.waitFor(() => {
    const { left, top } = page.getByTestId('drawer').element().getBoundingClientRect();
    expect({ left, top }).toEqual(expected);
  }, 20_000);
});

describe('InlineDrawer', () => {
  function rectOf(testId: string) {
    const { left, top, width, height } = page.getByTestId(testId).element().getBoundingClientRect();
    return [left, top, width, height].map(Math.round);
  }

  const whole = [0, 0, 800, 600];

  // Each row gives left, top, width and height of the page at size 200, of the drawer at size 200,
  // and of the page at size 300. From the left, 800 - 200 leaves 600 starting at 200, then 800 -
  // 300 leaves 500 starting at 300.
  it.each([
    ['left', [200, 0, 600, 600], [0, 0, 200, 600], [300, 0, 500, 600]],
    ['right', [0, 0, 600, 600], [600, 0, 200, 600], [0, 0, 500, 600]],
    ['bottom', [0, 0, 800, 400], [0, 400, 800, 200], [0, 0, 800, 300]],
  ] as const)('shares the frame with the page from the %s', async (alignment, ...expected) => {
    const [pageRect, drawerRect, smallerPageRect] = expected;
    const { report, events } = recordEvents();
    const { rerender } = await renderInTheme(
      <InlineExample alignment={alignment} isOpen={false} {...events} />,
    );
    expect(rectOf('page')).toEqual(whole);
    await rerender(<InlineExample alignment={alignment} isOpen {...events} />);
    await vi.waitFor(() => expect(report).toEqual(['will open', 'did open']), 20_000);
    expect(rectOf('page')).toEqual(pageRect);
    expect(rectOf('drawer')).toEqual(drawerRect);
    await rerender(<InlineExample alignment={alignment} isOpen size={300} {...events} />);
    await vi.waitFor(() => expect(rectOf('page')).toEqual(smallerPageRect), 20_000);
    await rerender(<InlineExample alignment={alignment} isOpen={false} size={300} {...events} />);
    await vi.waitFor(() => expect(report).toEqual(wholeReport), 20_000);
    await vi.waitFor(() => expect(page.getByTestId('drawer').query()).toBeNull(), 20_000);
    expect(rectOf('page')).toEqual(whole);
  });

  it('opens at once for users who prefer no motion, and never carries the animation class', async () => {
    await renderInTheme(
      <MotionContext value={{ hasReducedMotion: true }}>
        <InlineExample alignment="left" isOpen />
      </MotionContext>,
    );
    await vi.waitFor(() => expect(rectOf('page')[0]).toBe(200), 20_000);
    // shouldAnimate keeps its default of true here; the preference for reduced motion alone
    // removes the class.
    expect(page.getByTestId('drawer').element()).not.toHaveClass('tvm-Drawer--shouldAnimate');
    expect(rectOf('drawer')[0]).toBe(0);
  });

  it('refuses a second drawer in one frame', async () => {
    const silence = vi.spyOn(console, 'error').mockImplementation(() => {});
    const drawer = (name: string) => (
      <Drawer.InlineDrawer key={name} alignment="left" isOpen={false} />
    );
    // Both drawers are closed and still collide, as registering doesn't depend on isOpen.
    await expect(
      renderInTheme(<Drawer.InlineDrawerFrame withDrawer={[drawer('a'), drawer('b')]} />),
    ).rejects.toThrow('Inline Drawer was already created');
    silence.mockRestore();
  });
});
