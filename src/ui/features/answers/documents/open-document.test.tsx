import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { openSourceDocument } from './open-document.ts';

it('the user hears of a source that doesn’t open', async () => {
  await renderInTheme(<p>Answer</p>);
  startTestProcess().provide('result-actions', {
    async openResult() {
      throw new Error('No program for it');
    },
  });
  await openSourceDocument({ url: 'https://brightwater.example/plan' });
  await expect.element(page.getByText(/^We couldn’t open this/)).toBeVisible();
});
