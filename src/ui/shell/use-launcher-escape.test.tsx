/*
 * Renders an open dialog together with the Escape hook and presses the key twice. The first press
 * may only close the dialog; the second has to reach the mocked `hide` of the window service.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useLauncherEscape } from './use-launcher-escape.ts';

function Launcher() {
  useLauncherEscape();
  const [isOpen, setIsOpen] = useState(true);
  return (
    <Modal open={isOpen} onRequestClose={() => setIsOpen(false)}>
      <Modal.Title>Question</Modal.Title>
    </Modal>
  );
}

test('Escape closes the dialog in the launcher first, then the launcher', async () => {
  const hide = vi.fn(async () => {});
  startTestProcess().provide('pelloc-window', { hide });
  await renderInTheme(<Launcher />);
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  // The second press has to wait for this: the hook ignores Escape as long as the body carries the
  // class of an open dialog.
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(hide).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(hide).toHaveBeenCalledOnce(), { timeout: 20_000 });
});
