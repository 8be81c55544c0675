/*
 * Renders a command card in a browser to check that its label has lost a character that reverses
 * the direction of text.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { CommandCard } from './item-cards.tsx';

it('a file name in a command doesn’t turn around what follows', async () => {
  const item = {
    type: 'commandExecution',
    id: 'c',
    command: "mv 'Bill \u202efdp.txt' /Old",
    cwd: '/',
    status: 'completed',
    aggregatedOutput: '',
    exitCode: 0,
    durationMs: 1,
  } as const;
  await renderInTheme(<CommandCard item={item} />);
  await expect.element(page.getByText("$ mv 'Bill fdp.txt' /Old", { exact: true })).toBeVisible();
});
