import { concat, NEVER, of } from 'rxjs';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import { Surrounding } from './surrounding.tsx';

const main = startTestProcess();

test('all texts that were refused can be read and put away, the latest first', async () => {
  const texts = ['Buoys', 'Piers'].map((text) => ({ id: text, text }));
  const dismissed: string[] = [];
  main.provide('stack-refused-texts', {
    observeRefusedTexts: () => concat(of(texts), NEVER),
    dismissRefusedText: async (id) => void dismissed.push(id),
  });
  await render(<Surrounding />);
  await expect
    .element(page.getByRole('status'))
    .toHaveTextContent('PiersDismissCopyBuoysDismissCopy');
  await page.getByRole('button', { name: 'Dismiss' }).last().click();
  await expect.poll(() => dismissed).toEqual(['Buoys']);
});
