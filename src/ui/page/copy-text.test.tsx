import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { copyText } from './copy-text.ts';

it('the user learns whether a text was copied', async () => {
  await renderInTheme(<p>Page</p>);
  startTestProcess().provide('platform-actions', {
    async copyToClipboard(text) {
      if (text === 'locked') throw new Error('Another program has the clipboard');
    },
  });
  expect(await copyText('locked')).toBe(false);
  await expect.element(page.getByText('Couldn’t copy')).toBeVisible();
  expect(await copyText('https://brightwater.example')).toBe(true);
  await expect.element(page.getByText('Link copied to clipboard')).toBeVisible();
});
