/*
 * Runs the guard, the menu, the hint and the confirmation dialog together in a browser, on a stack
 * whose section follows a folder. openSection provides fakes for the API, the items and the
 * settings, renders the page and returns the spies with isSynced. Each test binds the result with
 * `using`, so the page is disposed of at the end even when an expectation fails.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack, StackSection } from '#api/records/stack.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import {
  openStackPage,
  StackPage,
  sampleStack,
  shareId,
} from '../../stacks/testing/stack-page.tsx';
import { FolderSyncMenu } from './folder-sync-menu.tsx';
import { UnsyncSectionConfirmationModal } from './unsync-section-confirmation-modal.tsx';
import { useSyncedSectionGuard } from './use-synced-section-guard.ts';

const section: StackSection = {
  id: 'folder',
  title: 'Contracts',
  sort_key: 'a1',
  section_folder_sync_data: {
    folder_sync_enabled: true,
    sync_folder_url: 'https://files.example/contracts',
  },
};
const stack: Stack = {
  ...sampleStack,
  stack_data: { name: 'Plans', section_data: { sections: [section] } },
};

/**
 * Draws the synced section twice, as 'folder' and 'other', so that two hints compete. The stack
 * itself holds only 'folder'.
 */
function Section({ onRename }: { onRename: () => void }) {
  const guard = useSyncedSectionGuard();
  return (
    <>
      <button type="button" onClick={() => guard(section, onRename)}>
        Rename
      </button>
      <FolderSyncMenu section={section} />
      <FolderSyncMenu section={{ ...section, id: 'other' }} />
      <UnsyncSectionConfirmationModal />
    </>
  );
}

async function openSection(more: Partial<Stack> = {}) {
  const run = openStackPage({ ...stack, ...more });
  const stop = vi.fn(async (): Promise<unknown> => ({}));
  run.main.provide('hvk-api', { callApiV2: stop as never });
  run.main.provide('stacks', { listStackItems: async () => ({ items: [] }) });
  const set = vi.fn(async () => {});
  // No tooltip is dismissed at the start, which makes the hint due in each test; `set` catches
  // what the hint writes.
  run.main.provide('settings', {
    listenForSettings: () => of({ dismissedTooltips: {} }) as never,
    set,
  });
  const rename = vi.fn();
  await render(<Section onRename={rename} />, { wrapper: StackPage });
  // Reads the cached stack and not the screen, so a test sees whether the local copy has changed.
  const isSynced = () =>
    stackDetails.getStackPreviewCacheData(shareId)?.stack?.stack_data?.section_data?.sections?.[0]
      ?.section_folder_sync_data?.folder_sync_enabled;
  return { stop, set, rename, isSynced, [Symbol.dispose]: () => run[Symbol.dispose]() };
}

test('an edit by hand waits until the section no longer follows its folder', async () => {
  using open = await openSection();
  const ask = () => page.getByRole('button', { name: 'Rename' }).click();
  // Looked up inside the dialog because the hint has a 'Stop sync' button too.
  const agree = page.getByRole('dialog').getByRole('button', { name: 'Stop sync' });
  await ask();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await ask();
  // Only the next request fails. The dialog stays open after it, so the second click on the same
  // button reaches the default fake, which succeeds.
  open.stop.mockRejectedValueOnce(new Error('No'));
  await agree.click();
  await expect.element(page.getByText('Uhh ohh! Something went wrong.')).toBeVisible();
  expect(open.rename).not.toHaveBeenCalled();
  expect(open.isSynced()).toBe(true);
  await agree.click();
  // Once, although the edit was asked for twice: Cancel dropped the first pending action.
  await vi.waitFor(() => expect(open.rename).toHaveBeenCalledOnce(), 15_000);
  expect(open.isSynced()).toBe(false);
  expect(open.stop).toHaveBeenLastCalledWith('stacksStopStackSectionFolderSync', {
    stack_id: shareId,
    section_id: 'folder',
  });
});

test('one section tells once what it does', async () => {
  using open = await openSection();
  await expect.element(page.getByText('This folder syncs here')).toBeVisible();
  // One write for two synced sections, since the second hint returns before it reaches setSetting.
  expect(open.set).toHaveBeenCalledExactlyOnceWith('dismissedTooltips', {
    folderSyncTooltip: true,
  });
  await page.getByRole('button', { name: 'Got it' }).click();
  await expect.element(page.getByText('This folder syncs here')).not.toBeInTheDocument();
});

test('who may only read a stack is not offered to end what its sections follow', async () => {
  // Nothing is read from the binding, but it keeps the page in place until the test ends.
  using _open = await openSection({ permission: { '.tag': 'read' } });
  await expect.element(page.getByRole('button', { name: 'Stop sync' })).toBeDisabled();
  await page.getByRole('button', { name: 'Got it' }).click();
  await page.getByTestId('folder-sync-menu-trigger').first().click();
  const unsync = page.getByRole('menuitem', { name: 'Unsync section' });
  await expect.element(unsync).toHaveAttribute('aria-disabled', 'true');
});
