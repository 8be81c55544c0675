/*
 * Checks both outcomes of copyText in a rendered page: the returned value, the notice that
 * appears, and that success leaves the focus where it was.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { copyText } from './copy-text.ts';

const services = startTestProcess();
// Any text but "locked" counts as copied; the real clipboard isn't touched.
services.provide('platform-actions', {
  async copyToClipboard(text) {
    if (text === 'locked') throw new Error('Another program has the clipboard');
  },
});

it('who has copied a link from a list can go on there with the keyboard', async () => {
  await renderInTheme(<a href="#row">Row</a>);
  const row = page.getByRole('link', { name: 'Row' });
  row.element().focus();
  // Only these two are replaced, so that the test can skip a second without waiting for it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  expect(await copyText('https://brightwater.example')).toBe(true);
  await expect.element(page.getByText('Link copied to clipboard')).toBeVisible();
  // Other notices take the keyboard a moment after they have appeared.
  vi.advanceTimersByTime(1000);
  // Checked after that second, when a delayed change of focus would have happened.
  expect(document.activeElement).toBe(row.element());
});

it('the user learns that a text could not be copied', async () => {
  await renderInTheme(<p>Page</p>);
  // The rejection is caught in hasCopied, so the caller gets false rather than an error.
  expect(await copyText('locked')).toBe(false);
  await expect.element(page.getByText('Couldn’t copy')).toBeVisible();
});
