/*
 * Checks in a browser which rows a stack's menu offers to whom, and what the user is told when
 * copying the link works or fails. Both tests go through openMenu, which renders the button, opens
 * the menu and hands back a disposable run that lasts as long as the test.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack } from '#api/records/stack.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { hideSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { openStackPage, StackPage, sampleStack } from '../../stacks/testing/stack-page.tsx';
import { StackOptions } from './stack-options.tsx';

async function openMenu(stack: Stack) {
  setCloudOrigin('http://127.0.0.1:9');
  hideSnackbar();
  const run = openStackPage(stack);
  await render(<StackOptions stack={stack} />, { wrapper: StackPage });
  // The button is disabled until the account is known, so a click before that would open nothing.
  await expect.element(page.getByTestId('StackOptions')).toBeEnabled();
  await page.getByTestId('StackOptions').click();
  return run;
}

const common = ['Copy link to Stack', 'Pin Stack', 'Turn on notifications'];
const reader: Stack = { ...sampleStack, permission: { '.tag': 'read' } };

test.each<[string, Stack, string[]]>([
  ['the owner', sampleStack, [...common, 'Duplicate Stack', 'Archive Stack', 'Delete Stack']],
  ['a reader', reader, [...common, 'Duplicate Stack', 'Leave']],
  [
    'a reader of a container',
    { ...reader, sharing_type: { '.tag': 'reference_container' } },
    [...common, 'Leave'],
  ],
])('what %s can do', async (_, stack, expected) => {
  using _run = await openMenu(stack);
  // Polled because the rows come from a part that is imported on demand. The comparison includes
  // their order, so a row that merely moves fails the test.
  await expect
    .poll(() =>
      page
        .getByRole('menuitem')
        .elements()
        .map((row) => row.textContent),
    )
    .toEqual(expected);
});

test('the link is on the clipboard, or the user hears why not', async () => {
  const write = vi.spyOn(navigator.clipboard, 'writeText');
  const stack = {
    ...sampleStack,
    sharing_data: { shared_link: { url: 'https://vesk.example/s' } },
  };
  using _run = await openMenu(stack);
  // Only the next write is refused. The second attempt below is set to succeed, so one test sees
  // both messages.
  write.mockRejectedValueOnce(new Error('Not allowed'));
  await page.getByText('Copy link to Stack').click();
  await expect.element(page.getByText('Uhh ohh! Something went wrong.')).toBeVisible();
  write.mockResolvedValueOnce();
  await page.getByTestId('StackOptions').click();
  await page.getByText('Copy link to Stack').click();
  await expect.element(page.getByText('Link copied to clipboard')).toBeVisible();
  expect(write).toHaveBeenLastCalledWith('https://vesk.example/s');
  write.mockRestore();
});
