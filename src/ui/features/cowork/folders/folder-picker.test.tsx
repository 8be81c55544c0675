import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { FolderPicker } from './folder-picker.tsx';

/**
 * The name is what follows the last slash: '/Harbor/Buoy' gives 'Buoy'. Even a folder without
 * subfolders says it has some, so it can be opened.
 */
const toFolder = (path: string) => ({
  name: path.slice(path.lastIndexOf('/') + 1),
  path,
  hasChildren: true,
});

test('a folder is found by keyboard, made and chosen', async () => {
  using other = startTestProcess();
  const paths = ['/Sales', '/Harbor', '/Harbor/Buoy'];
  other.provide('cowork-agent', {
    async folderList(path, cursor) {
      // The parent is what precedes the last slash, so '/Sales' belongs to the empty path, the
      // root.
      const inside = paths.filter((it) => it.slice(0, it.lastIndexOf('/')) === path);
      // Each page has one.
      const place = Number(cursor ?? 0);
      // With two folders in the root, the first call has 0 + 1 < 2 and hands out cursor '1'; the
      // second has 1 + 1 < 2 false and ends the list.
      const hasMore = place + 1 < inside.length;
      return {
        folders: inside.slice(place, place + 1).map(toFolder),
        hasMore,
        ...(hasMore && { cursor: String(place + 1) }),
      };
    },
    async folderCreate(path) {
      if (paths.includes(path)) throw new Error('conflict');
      paths.push(path);
      return toFolder(path);
    },
    folderGetSharingStatus: async (path) => ({ mayHaveSharedContent: path === '/Harbor/Buoy' }),
  });
  const onSelectFolder = vi.fn();
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <FolderPicker
        initialPath="/harbor/buoy"
        onSelectFolder={onSelectFolder}
        onCancel={() => {}}
      />
    </QueryClientProvider>,
  );
  const folder = (name: string) => page.getByRole('treeitem', { name, exact: true });
  // The initial path is in small letters, and still matches the folder's own spelling.
  await expect.element(folder('Buoy')).toHaveAttribute('aria-selected', 'true');
  // Buoy is closed, so the left arrow goes to Harbor and the down arrow back. The chosen path now
  // has the capitals of the service, which the final expectation needs.
  await userEvent.keyboard('{ArrowLeft}{ArrowDown}');
  await expect.element(folder('Buoy')).toHaveAttribute('aria-selected', 'true');
  await expect.element(page.getByText('Buoy contains shared content')).toBeVisible();

  await page.getByRole('button', { name: 'New Folder' }).click();
  // The name is refused, and the text stays in the field to be replaced below.
  await userEvent.keyboard('a/b{Enter}');
  await expect.element(page.getByText('Folder name cannot contain slashes')).toBeVisible();
  await userEvent.keyboard('{Control>}a{/Control} Mast {Enter}');
  await expect.element(folder('Mast')).toHaveAttribute('aria-selected', 'true');
  const select = page.getByRole('button', { name: 'Select Folder' });
  // Enter in the tree does nothing while the sharing check runs, so the test waits for the button
  // first.
  await expect.element(select).toBeEnabled();
  await userEvent.keyboard('{Enter}');
  expect(onSelectFolder.mock.calls).toEqual([['/Harbor/Buoy/Mast']]);
});

test('who cancels the name of a folder keeps the one that was chosen', async () => {
  using other = startTestProcess();
  // Keeps the request pending until the test has closed the dialog.
  const creation = Promise.withResolvers<void>();
  const paths = ['/Sales'];
  other.provide('cowork-agent', {
    folderList: async (path) => ({ folders: path ? [] : paths.map(toFolder), hasMore: false }),
    async folderCreate(path) {
      await creation.promise;
      paths.push(path);
      return toFolder(path);
    },
    folderGetSharingStatus: async () => ({ mayHaveSharedContent: false }),
  });
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <FolderPicker initialPath="" onSelectFolder={() => {}} onCancel={() => {}} />
    </QueryClientProvider>,
  );
  const folder = (name: string) => page.getByRole('treeitem', { name, exact: true });
  await folder('Sales').click();
  await page.getByRole('button', { name: 'New Folder' }).click();
  await userEvent.keyboard('Late{Enter}{Escape}');
  await expect.element(page.getByLabelText('Folder name')).not.toBeInTheDocument();
  creation.resolve();
  // The list is read again although the dialog is gone, but the late folder doesn't take over the
  // choice.
  await expect.element(folder('Late')).toBeVisible();
  await expect.element(folder('Sales')).toHaveAttribute('aria-selected', 'true');
});
