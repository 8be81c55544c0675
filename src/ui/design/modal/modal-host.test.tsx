/*
 * Checks modals that are shown by a function call instead of by a component's own state. Each test
 * renders a page, calls `showModal` or `showModalById` from outside it and looks at what a host
 * draws. The shown modal is shared by the whole module, so tests must clear it after themselves.
 * The last tests cover where the focus goes, including the first button of a `ConfirmationDialog`.
 */
import { type ComponentType, lazy, Suspense, useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Button } from '../button/button.tsx';
import { DropdownMenu } from '../menu/dropdown-menu.tsx';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { ConfirmationDialog } from './confirmation-dialog.tsx';
import { Modal } from './modal.tsx';
import { ModalHost } from './modal-host.tsx';
import { hideModal, hideModalById, showModal, showModalById } from './show-modal.ts';

// What is shown is held outside the rendered tree, so it would otherwise still be there for the
// next test.
afterEach(() => hideModal());

const dialog = (name: string) => page.getByRole('dialog', { name });
const button = (name: string) => page.getByRole('button', { name });

/**
 * The count tells whether a dialog was kept or mounted anew: a kept one still shows its presses, a
 * new one starts at 0.
 */
function Counter({ title }: { title: string }) {
  const [count, setCount] = useState(0);
  return (
    <Modal open>
      <Modal.Title>{title}</Modal.Title>
      <button type="button" onClick={() => setCount(count + 1)}>
        {`Pressed ${count}`}
      </button>
    </Modal>
  );
}

it('shows one modal at a time, and hides only the one that is meant', async () => {
  await renderInTheme(<p>Page</p>);
  showModalById(<Counter title="Offline" />, 'network');
  await expect.element(dialog('Offline')).toBeVisible();
  // A modal shown by an id is left alone both by `hideModal` and by a different id.
  hideModal();
  hideModalById('other');
  await expect.element(dialog('Offline')).toBeVisible();

  await button('Pressed 0').click();
  // The same question again: nothing begins anew.
  showModalById(<Counter title="Still offline" />, 'network');
  // The title is new but the count is still 1: the same id with the same component updates the
  // mounted dialog.
  await expect.element(dialog('Still offline')).toBeVisible();
  await expect.element(button('Pressed 1')).toBeVisible();

  showModal(<Counter title="Rename" />);
  await expect.element(dialog('Rename')).toBeVisible();
  expect(dialog('Still offline').query()).toBeNull();
  // `Rename` is drawn by the same component as the dialog before it, yet must not take over its
  // count of 1.
  await expect.element(button('Pressed 0')).toBeVisible();
  // This id belongs to the dialog that was replaced, so it must not close the one that took its
  // place.
  hideModalById('network');
  await expect.element(dialog('Rename')).toBeVisible();
  // With the count at 1 here, a 0 in the next dialog proves that it doesn't inherit state, though
  // hiding and showing follow without a render between them.
  await button('Pressed 0').click();
  // One dialog follows the other at once.
  hideModal();
  showModal(<Counter title="Next" />);
  await expect.element(dialog('Next')).toBeVisible();
  await expect.element(button('Pressed 0')).toBeVisible();
  hideModal();
  await vi.waitFor(() => expect(dialog('Next').query()).toBeNull(), 20_000);
});

it('a dialog that ends late closes only itself', async () => {
  await renderInTheme(<p>Page</p>);
  // Keeps the `close` function of each call in order: 0 for "Share", 1 for "Rename", 2 for the
  // second "Share" and 3 for "Share again".
  const ends: (() => void)[] = [];
  const show = (title: string, Kind: ComponentType<{ title: string }> = Counter) =>
    showModal((close) => {
      ends.push(close);
      return <Kind title={title} />;
    });
  show('Share');
  await expect.element(dialog('Share')).toBeVisible();
  // The inline function is a component type of its own, so this counts as another dialog than one
  // drawn by `Counter` directly.
  show('Rename', (props) => <Counter {...props} />);
  // The first "Share" has already been replaced, so its late end must leave "Rename" open.
  ends[0]?.();
  await expect.element(dialog('Rename')).toBeVisible();
  show('Share');
  // The same dialog with other properties is still itself.
  show('Share again');
  await expect.element(dialog('Share again')).toBeVisible();
  // Number 2 was handed out for "Share", but "Share again" only updated that dialog, so the
  // earlier function still closes it.
  ends[2]?.();
  await expect.element(dialog('Share again')).not.toBeInTheDocument();
});

it('draws in the innermost host, and goes with it', async () => {
  const part = (
    <section aria-label="Part">
      <ModalHost />
    </section>
  );
  const { rerender } = await renderInTheme(part);
  showModal(<b>Hello</b>);
  await expect.element(page.getByRole('region', { name: 'Part' }).getByText('Hello')).toBeVisible();
  // The inner host goes with its section. Its modal must disappear too, and not move to the host
  // further out.
  await rerender(<p>Signed out</p>);
  await vi.waitFor(() => expect(page.getByText('Hello').query()).toBeNull(), 20_000);
  showModal(<b>Outside</b>);
  await expect.element(page.getByText('Outside')).toBeVisible();
});

it('gives the focus back to the trigger of a menu that was gone before the dialog had come', async () => {
  // Holds back the lazy component, so that the test decides when the dialog appears.
  const code = Promise.withResolvers<{ default: ComponentType }>();
  const Feedback = lazy(() => code.promise);
  const open = () =>
    showModal(
      <Suspense fallback={null}>
        <Feedback />
      </Suspense>,
    );
  await renderInTheme(
    <DropdownMenu
      anchor={<Button variant="opacity">More</Button>}
      config={{ sections: [[{ key: 'feedback', title: 'Send feedback', onClick: open }]] }}
    />,
  );
  await button('More').click();
  const row = page.getByRole('menuitem', { name: 'Send feedback' });
  await row.click();
  // The row must be gone before the code arrives. Otherwise the dialog could still find the row
  // that had the focus.
  await expect.element(row).not.toBeInTheDocument();
  code.resolve({ default: () => <Counter title="Feedback" /> });
  await vi.waitFor(() => expect(document.body).toHaveClass('tvm-Modal-body--open'), 20_000);
  hideModal();
  // The clicked row no longer exists, so the focus has to go to the button that opened its menu.
  await expect.element(button('More')).toHaveFocus();
});

// Each row pairs a tone with the button that has the focus first: the one that acts for "neutral",
// the one that backs out for "destructive".
it.each([
  ['neutral', 'Delete'],
  ['destructive', 'Cancel'],
] as const)('a %s question starts at %s, and Escape means no', async (tone, focused) => {
  const onPrimaryButtonClick = vi.fn();
  const onSecondaryButtonClick = vi.fn();
  await renderInTheme(
    <ConfirmationDialog
      isOpen
      tone={tone}
      title="Delete this template?"
      description="It will be gone."
      primaryButtonText="Delete"
      secondaryButtonText="Cancel"
      onPrimaryButtonClick={onPrimaryButtonClick}
      onSecondaryButtonClick={onSecondaryButtonClick}
    />,
  );
  const question = page.getByRole('alertdialog', { name: 'Delete this template?' });
  await expect.element(question).toHaveAccessibleDescription('It will be gone.');
  await expect.element(button(focused)).toHaveFocus();
  // Escape only calls the secondary handler. `isOpen` stays true here, so the dialog remains and
  // "Delete" can still be clicked below.
  await userEvent.keyboard('{Escape}');
  expect(onSecondaryButtonClick).toHaveBeenCalledOnce();
  await button('Delete').click();
  expect(onPrimaryButtonClick).toHaveBeenCalledOnce();
});
