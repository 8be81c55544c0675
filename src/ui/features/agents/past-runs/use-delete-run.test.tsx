/*
 * Checks that a slow deletion doesn't trigger navigation once the user has moved on to another
 * run. The deletion is held open by a promise, the component is redrawn with a different run, and
 * then the promise is resolved. `leave` stands for the navigation and must stay uncalled.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { MemoryRouter } from 'react-router';
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useDeleteRun } from './use-delete-run.ts';

const client = new QueryClient();

function Run({ shown, leave }: { shown: string; leave: () => void }) {
  // The callback leaves just when the deleted id is the one shown. After the redraw, '1' is
  // compared with '2'.
  const { askToDelete } = useDeleteRun('scout', 'test', (id) => id === shown && leave());
  return (
    <button type="button" onClick={() => askToDelete({ runId: '1', conversationId: '' })}>
      {shown}
    </button>
  );
}

it('a run that is gone late leads nobody away who has opened another one meanwhile', async () => {
  const { promise, resolve } = Promise.withResolvers<void>();
  const deleteAppRun = vi.fn(() => promise);
  startTestProcess().provide('agentic-apps', { deleteAppRun } as never);
  const leave = vi.fn();
  const draw = (shown: string) => (
    <QueryClientProvider client={client}>
      <MemoryRouter>
        <Run shown={shown} leave={leave} />
      </MemoryRouter>
      <ModalHost />
    </QueryClientProvider>
  );
  // `draw` yields the same tree for both runs, so the redraw updates the mounted component and its
  // pending deletion instead of starting afresh.
  const screen = await renderInTheme(draw('1'));
  await page.getByRole('button', { name: '1' }).click();
  await page.getByRole('button', { name: 'Delete' }).click();
  // The request must be under way before the redraw, or the test would not cover a late answer.
  await vi.waitFor(() => expect(deleteAppRun).toHaveBeenCalledWith('1'));
  await screen.rerender(draw('2'));
  resolve();
  // Waits for the mutation to settle; checked earlier, the next expectation would hold without
  // proving anything.
  await expect.poll(() => client.isMutating()).toBe(0);
  expect(leave).not.toHaveBeenCalled();
});
