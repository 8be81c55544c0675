/*
 * Checks `Modal` in a real browser: how it opens and closes, what it hides from assistive
 * technology and above all where the focus goes. Small components stand for typical pages, each
 * with its own state for what is open. Tests press real keys and buttons and then wait for the
 * focus, since it can move some time after the event. Several tests name the page's container as
 * the app element, a setting shared by all modals that is reset after each test.
 */
import { useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Menu } from '../menu/menu.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Tooltip } from '../tooltip/tooltip.tsx';
import { Modal, type ModalProps } from './modal.tsx';
import { focusBehindModals } from './open-modals.ts';

// The app element outlives the rendered tree, so the next test would otherwise begin with a
// container that has gone.
afterEach(() => Modal.setAppElement(null));

const dialog = (name: string) => page.getByRole('dialog', { name });
const button = (name: string) => page.getByRole('button', { name });

/**
 * Compares the whole text of the focused element, and tries again until it matches or 20 seconds
 * have passed.
 */
async function focusedText(text: string) {
  await vi.waitFor(() => expect(document.activeElement?.textContent).toBe(text), 20_000);
}

/**
 * The children are drawn inside the dialog, so an `Opener` within another gives nested dialogs.
 * `props` come last and can replace `open` and `onRequestClose`.
 */
function Opener({ title, children, ...props }: Partial<ModalProps> & { title: string }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>
        Open {title}
      </button>
      <Modal open={isOpen} onRequestClose={() => setIsOpen(false)} {...props}>
        <Modal.Title>{title}</Modal.Title>
        {children}
      </Modal>
    </>
  );
}

it('closes dialogs and menus one by one, each with its tooltip, and gives the focus back each time', async () => {
  const { container } = await renderInTheme(
    <Opener title="outer">
      <Opener title="inner">
        <Menu.Wrapper>
          {({ getTriggerProps, getContentProps }) => (
            <>
              <button type="button" {...getTriggerProps()}>
                Menu
              </button>
              <Menu.Content {...getContentProps()}>
                <Tooltip title="Hint">
                  <Menu.ActionItem>Row</Menu.ActionItem>
                </Tooltip>
              </Menu.Content>
            </>
          )}
        </Menu.Wrapper>
      </Opener>
    </Opener>,
  );
  Modal.setAppElement(container);
  await button('Open outer').click();
  await expect.element(dialog('outer')).toBeVisible();
  // While a dialog is open, the app element is hidden from assistive technology. The dialog can
  // still be found by its role, so it isn't drawn inside that element.
  expect(container).toHaveAttribute('aria-hidden', 'true');
  await button('Open inner').click();
  await expect.element(dialog('inner')).toBeVisible();
  // Only the upper one is left to assistive technology.
  expect(dialog('outer').query()).toBeNull();
  // Focused without a click, so that the arrow key is what opens the menu. The focus then lands on
  // the row, and that brings up its tooltip.
  (button('Menu').element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowDown}');
  await focusedText('Row');
  await expect.element(page.getByRole('tooltip')).toBeVisible();

  // Only then can it be pressed itself.
  await page.getByText('Row').hover();
  const tooltip = page.getByTestId('tvmTooltipContent');
  await expect.element(tooltip).toHaveStyle({ pointerEvents: 'auto' });
  const tooltipBox = tooltip.element().getBoundingClientRect();
  // Asks what lies on top at a point 4 pixels inside the tooltip's corner. It must be the tooltip,
  // not the menu or a dialog.
  const atTooltip = document.elementFromPoint(tooltipBox.left + 4, tooltipBox.top + 4);
  expect(atTooltip).toHaveClass('tvm-Tooltip-content');

  // The first Escape closes the menu together with its tooltip, the second the inner dialog, the
  // third the outer one. Each time the focus returns to the button that had opened the layer.
  await userEvent.keyboard('{Escape}');
  await focusedText('Menu');
  await vi.waitFor(() => expect(page.getByRole('tooltip').query()).toBeNull(), 20_000);
  await userEvent.keyboard('{Escape}');
  await focusedText('Open inner');
  await userEvent.keyboard('{Escape}');
  await focusedText('Open outer');
  // The page is given back only after the last dialog has closed, so both marks are checked at the
  // end.
  expect(container).not.toHaveAttribute('aria-hidden');
  expect(document.body).not.toHaveClass('tvm-Modal-body--open');
});

it('only asks to be closed', async () => {
  const onRequestClose = vi.fn();
  const onAfterOpen = vi.fn();
  const onAfterClose = vi.fn();
  const props = { onRequestClose, onAfterOpen, onAfterClose, withCloseButton: 'Close' };
  const { rerender } = await renderInTheme(
    <Modal open {...props} aria-label="Dialog">
      text
    </Modal>,
  );
  await vi.waitFor(() => expect(onAfterOpen).toHaveBeenCalledOnce(), 20_000);
  // `onAfterOpen` is called with an object that holds the overlay's element. The clicks below need
  // it.
  const { overlayEl } = onAfterOpen.mock.calls[0]?.[0] ?? {};
  await button('Close').click();
  // The point is 5 pixels from the corner, on the overlay and beside the box. Together with the
  // close button this makes two requests.
  await userEvent.click(overlayEl, { position: { x: 5, y: 5 } });
  expect(onRequestClose).toHaveBeenCalledTimes(2);
  await rerender(
    <Modal open {...props} shouldCloseOnOverlayClick={false} aria-label="Dialog">
      text
    </Modal>,
  );
  await userEvent.click(overlayEl, { position: { x: 5, y: 5 } });
  // Still two: with `shouldCloseOnOverlayClick` off, the same click asks for nothing. As `open`
  // never changed, the dialog has been there all along.
  expect(onRequestClose).toHaveBeenCalledTimes(2);
  expect(document.body).toHaveClass('tvm-Modal-body--open');
  await rerender(<Modal open={false} {...props} />);
  // Checked without waiting: `onAfterClose` must have been called by the time the new render is
  // done.
  expect(onAfterClose).toHaveBeenCalledOnce();
});

it('stays open when the button that opens it is clicked twice', async () => {
  const { container } = await renderInTheme(<Opener title="outer">Text</Opener>);
  Modal.setAppElement(container);
  // The first click opens the dialog, so the second one meets the overlay at the same place. It
  // must not count as a click beside the box.
  await button('Open outer').dblClick({ force: true });
  await expect.element(dialog('outer')).toBeVisible();
  // A later, separate click on the overlay does close it, so only the second half of the double
  // click is ignored.
  await userEvent.click(document.querySelector('.tvm-Modal-overlay') as Element, {
    position: { x: 4, y: 4 },
  });
  await expect.element(dialog('outer')).not.toBeInTheDocument();
});

/**
 * The button below fills the window, so any click that gets past the closing dialog would hit it.
 */
function OverButton({ onClick }: { onClick: () => void }) {
  const [isOpen, setIsOpen] = useState(true);
  return (
    <>
      <button type="button" onClick={onClick} style={{ position: 'fixed', inset: 0 }}>
        Below
      </button>
      <Modal open={isOpen}>
        <button type="button" onClick={() => setIsOpen(false)}>
          Done
        </button>
      </Modal>
    </>
  );
}

it('closes by a double click that does nothing below it', async () => {
  const onClick = vi.fn();
  await renderInTheme(<OverButton onClick={onClick} />);
  await button('Done').dblClick({ force: true });
  // The first click closes the dialog and the second falls on the place where it was. The page
  // must not receive that one.
  expect(onClick).not.toHaveBeenCalled();
  // Shows that the page takes clicks again afterwards, and that the button would have counted one.
  await button('Below').click();
  expect(onClick).toHaveBeenCalledOnce();
});

it('keeps the Tab key inside', async () => {
  await renderInTheme(
    <>
      <Modal open>
        <Modal.Title>Dialog</Modal.Title>
        <button type="button">First</button>
        <button type="button">Last</button>
      </Modal>
      <button type="button">Outside</button>
    </>,
  );
  // The dialog itself has the focus at first. Pressing Tab before that could start from the page
  // instead.
  await vi.waitFor(() => expect(document.activeElement?.role).toBe('dialog'), 20_000);
  // From "Last" the Tab key goes round to "First", and with Shift from "First" back to "Last".
  // "Outside" is never reached.
  for (const [key, expected] of [
    ['{Tab}', 'First'],
    ['{Tab}', 'Last'],
    ['{Tab}', 'First'],
    ['{Shift>}{Tab}{/Shift}', 'Last'],
  ] as const) {
    await userEvent.keyboard(key);
    await focusedText(expected);
  }
});

/**
 * One number controls both dialogs: 1 opens the first, 2 also the second inside it, and 0 closes
 * both in the same render.
 */
function Steps() {
  const [step, setStep] = useState(0);
  return (
    <>
      <button type="button" onClick={() => setStep(1)}>
        Begin
      </button>
      <Modal open={step > 0}>
        <Modal.Title>First</Modal.Title>
        <button type="button" onClick={() => setStep(2)}>
          Next
        </button>
        <Modal open={step > 1}>
          <Modal.Title>Second</Modal.Title>
          <button type="button" onClick={() => setStep(0)}>
            Done
          </button>
        </Modal>
      </Modal>
    </>
  );
}

it('gives the focus back when a dialog goes together with the one it was opened from', async () => {
  const { container } = await renderInTheme(<Steps />);
  Modal.setAppElement(container);
  // "Done" removes both dialogs at once, and with them "Next", from which the second was opened.
  // The focus has to go back one step further, to "Begin".
  for (const name of ['Begin', 'Next', 'Done']) await button(name).click();
  await focusedText('Begin');
});

/**
 * Opens the same dialog from a plain button and from a menu row. The row vanishes with its menu,
 * while the field wants the focus as soon as it is mounted.
 */
function Rename(props: Partial<ModalProps>) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Menu.Wrapper onSelection={() => setIsOpen(true)}>
        {({ getTriggerProps, getContentProps }) => (
          <>
            <button type="button" {...getTriggerProps()}>
              More
            </button>
            <Menu.Content {...getContentProps()}>
              <Menu.ActionItem>Rename</Menu.ActionItem>
            </Menu.Content>
          </>
        )}
      </Menu.Wrapper>
      <button type="button" onClick={() => setIsOpen(true)}>
        Rename at once
      </button>
      <Modal open={isOpen} onRequestClose={() => setIsOpen(false)} {...props}>
        <Modal.Title>Rename</Modal.Title>
        {/* biome-ignore lint/a11y/noAutofocus: what the dialog is for */}
        <input aria-label="Name" autoFocus />
      </Modal>
    </>
  );
}

it.each([true, false])(
  'leaves the focus to a field that takes it, also after a menu, and gives it back (the dialog wants it itself: %s)',
  async (shouldFocusAfterRender) => {
    await renderInTheme(<Rename shouldFocusAfterRender={shouldFocusAfterRender} />);
    const field = page.getByRole('textbox', { name: 'Name' });
    await button('Rename at once').click();
    await expect.element(field).toHaveFocus();
    // The class on the body shows that the dialog has finished opening, so Escape isn't pressed
    // too early.
    await vi.waitFor(() => expect(document.body).toHaveClass('tvm-Modal-body--open'), 20_000);
    await userEvent.keyboard('{Escape}');
    await focusedText('Rename at once');

    (button('More').element() as HTMLElement).focus();
    await userEvent.keyboard('{ArrowDown}');
    await focusedText('Rename');
    await userEvent.keyboard('{Enter}');
    await vi.waitFor(() => expect(document.body).toHaveClass('tvm-Modal-body--open'), 20_000);
    // Checked after the opening is complete: neither the closing menu nor the dialog may have
    // taken the focus from the field in the meantime.
    await expect.element(field).toHaveFocus();
    await userEvent.keyboard('{Escape}');
    // The row that opened the dialog is gone, so the menu's trigger gets the focus in its place.
    await focusedText('More');

    // A choice by the pointer leaves the focus on the row, which goes.
    await button('More').click();
    await page.getByRole('menuitem', { name: 'Rename' }).click();
    await expect.element(field).toHaveFocus();
    await vi.waitFor(() => expect(document.body).toHaveClass('tvm-Modal-body--open'), 20_000);
    await userEvent.keyboard('{Escape}');
    await focusedText('More');
  },
);

function Comments() {
  const [isAsked, setIsAsked] = useState(false);
  const [texts, setTexts] = useState(['One', 'Two']);
  return (
    <section>
      {texts.map((text) => (
        <p key={text}>
          <button
            type="button"
            onClick={() => {
              // Both changes land in one render, so the pressed button disappears just as the
              // dialog opens.
              setIsAsked(true);
              setTexts(['Two']);
            }}
          >
            Delete {text}
          </button>
        </p>
      ))}
      <Modal open={isAsked}>
        <Modal.Title>Delete?</Modal.Title>
        <button type="button" onClick={() => setIsAsked(false)}>
          Yes
        </button>
      </Modal>
    </section>
  );
}

it('gives the focus to what is nearest when the button that opened the dialog has gone', async () => {
  await renderInTheme(<Comments />);
  await button('Delete One').click();
  await button('Yes').click();
  // "Delete One" no longer exists. The focus goes to the button that is left beside its old place,
  // not to the body.
  await focusedText('Delete Two');
});

/**
 * The changing `key` makes React replace the button instead of updating it, so the element that
 * has the focus is removed at every step.
 */
function Views() {
  const [place, setPlace] = useState(1);
  return (
    <Modal open>
      <Modal.Title>Views</Modal.Title>
      <button key={place} type="button" onClick={() => setPlace(place + 1)}>
        Step {place}
      </button>
    </Modal>
  );
}

it('takes the focus of a view that gives way to the next one', async () => {
  await renderInTheme(<Views />);
  await button('Step 1').click();
  await expect.element(button('Step 2')).toBeVisible();
  // The browser would leave the focus on the body, outside the dialog. The dialog has to take it,
  // or the keyboard would lose its place.
  await expect.element(dialog('Views')).toHaveFocus();
});

it('gives the focus to a field that has come to the page behind it', async () => {
  const { container } = await renderInTheme(
    <>
      <input aria-label="Name" />
      <Opener title="search" />
    </>,
  );
  Modal.setAppElement(container);
  await button('Open search').click();
  await expect.element(dialog('search')).toBeVisible();
  const field = container.querySelector('input');
  // Called while the dialog is open, so the field is to have the focus once the dialog has gone,
  // ahead of the button that opened it.
  if (field) focusBehindModals(field);
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(field).toHaveFocus());
});
