/*
 * Drives the whole dialog in a browser through openAddDialog, which takes the things to be found,
 * the files of a folder and their previews. The tests act by roles and keys, as a user would, and
 * then look at what the returned object has recorded: added links, calls, closing and writes of
 * stack data. Much of this comes after a wait, so such expectations are polled. `using` disposes
 * of each dialog at the end of its test, even when that fails.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { FileEntry } from '#api/records/file.ts';
import { folderLink, openAddDialog } from '../testing/open-add-dialog.tsx';

/**
 * In milliseconds, for polls that wait until several steps have followed one another.
 */
const patiently = { timeout: 20_000 };
/**
 * Locators look for their element anew at each use, so these can be made before a dialog is open.
 */
const field = page.getByRole('combobox');
const done = page.getByRole('button', { name: 'Done' });

test('a typed link and found things are added at once, by keyboard alone', async () => {
  using dialog = await openAddDialog([
    { id: 'a', title: 'Cold water' },
    { id: 'b', title: 'Mei Tanaka', text: 'Cold <em>air</em>' },
  ]);
  await expect.element(field).toHaveFocus();
  await expect.element(done).toBeDisabled();
  await userEvent.keyboard('example.org/page');
  await expect.element(page.getByRole('option', { name: /Example/ })).toBeVisible();
  // Enter on a row that isn't chosen yet only chooses it; the dialog stays open.
  await userEvent.keyboard('{Enter}');
  await userEvent.fill(field, 'cold');
  await expect.element(page.getByRole('option', { name: /Cold air/ })).toBeVisible();
  // The first row is active after new text, so one step down reaches "Mei Tanaka", whose address
  // ends in b.
  await userEvent.keyboard('{ArrowDown}{Enter}');
  const chosen = page.getByRole('option', { selected: true });
  await expect.element(chosen.getByText('air')).toBeVisible();
  // What was chosen before shows when nothing is looked for.
  await userEvent.fill(field, '');
  await vi.waitFor(() => expect(chosen.elements()).toHaveLength(2), patiently);

  // The active row is chosen already, so this Enter adds everything instead of toggling the row.
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(dialog.onClose).toHaveBeenCalled(), patiently);
  await expect.element(page.getByText('Added 2 items!')).toBeVisible();
  expect(dialog.urls()).toEqual(['https://example.org/page', 'https://example.com/b']);
  const keys = dialog.added.map(({ sort_key = '' }) => sort_key);
  // New keys must sort behind a0-aold, and the next check wants them to rise in the order of
  // choice.
  expect(keys.every((key) => key.startsWith('a0-') && key > 'a0-aold')).toBe(true);
  expect(keys).toEqual(keys.toSorted());
});

test('what the stack has already is added only when the user says so', async () => {
  using dialog = await openAddDialog([{ id: 'old', title: 'Known' }]);
  await userEvent.fill(field, 'known');
  await page.getByRole('option', { name: /Known/ }).click();
  await done.click();
  await expect
    .element(page.getByRole('alertdialog').getByText('https://example.com/old'))
    .toBeVisible();
  // Cancel must leave the choice as it was: nothing is stored, and "Done" can be pressed again.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
  await expect.element(done).toBeEnabled();
  expect(dialog.urls()).toEqual([]);
  expect(dialog.onClose).not.toHaveBeenCalled();

  await done.click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Add' }).click();
  await vi.waitFor(() => expect(dialog.urls()).toEqual(['https://example.com/old']), patiently);
});

test('of a folder, the chosen files get a section of its name; a whole one is followed', async () => {
  const files: FileEntry[] = [
    { '.tag': 'file', id: 'id:1', name: 'One.md', preview_url: 'https://example.com/one' },
    { '.tag': 'folder', id: 'id:2', name: 'Older' },
  ];
  using dialog = await openAddDialog([{ id: 'plans', title: 'Plans', isFolder: true }], files);
  await userEvent.fill(field, 'plans');
  await page.getByRole('option', { name: /Plans/ }).click();
  await page.getByTestId('explore-folder').click();
  // What is typed there narrows it.
  await userEvent.fill(field, 'one');
  await expect.element(page.getByRole('option', { name: /Older/ })).not.toBeInTheDocument();
  await page.getByRole('option', { name: /One.md/ }).click();
  // A choice outlives the failure to store its section.
  dialog.updateStackData.mockRejectedValueOnce(new Error('No'));
  await done.click();
  await expect.element(done).toBeEnabled();
  // The write was tried once and refused, so the dialog must still be open for a second try.
  await vi.waitFor(() => expect(dialog.updateStackData).toHaveBeenCalledOnce(), patiently);
  expect(dialog.onClose).not.toHaveBeenCalled();
  await done.click();
  await vi.waitFor(() => expect(dialog.added).toHaveLength(1), patiently);
  // The last call is the second write, the one that worked. Its changes hold the full list of
  // sections, with the new one at the end.
  const sections = dialog.updateStackData.mock.lastCall?.[1] as [{ field: { sections: object[] } }];
  const made = sections[0].field.sections.at(-1) as { id: string };
  expect(made).toMatchObject({ title: 'Plans' });
  // Nobody's section is lost.
  expect(sections[0].field.sections).toContainEqual(expect.objectContaining({ id: 'theirs' }));
  // The link refers to the section by the very id that the section was stored with.
  expect(dialog.added[0]).toMatchObject({ section_id: made.id, url: 'https://example.com/one' });
  await expect.element(page.getByText('Added 1 folder and 1 item!')).toBeVisible();
});

test('files of a folder show what they look like, as far as that can be loaded', async () => {
  // The id is also the key in the previews below, where "unknown" has no entry.
  const file = (id: string): FileEntry => ({
    '.tag': 'file',
    id,
    name: `${id}.pdf`,
    preview_url: `https://example.com/${id}`,
  });
  // A data address loads without a network. The placeholders stand behind "#", so filling them in
  // leaves the picture as it is, and the test can read the values from src.
  const pixel =
    'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7#{page}-{width}';
  using _dialog = await openAddDialog(
    [{ id: 'plans', title: 'Plans', isFolder: true }],
    [file('unknown'), file('drawn'), file('gone')],
    {
      drawn: {
        content: { '.tag': 'ssr_doc', image_url_tmpl: pixel, supported_widths: [1600, 256, 32] },
      },
      gone: { content: { '.tag': 'image', default_src: 'data:,' } },
    },
  );
  await userEvent.fill(field, 'plans');
  await page.getByRole('option', { name: /Plans/ }).click();
  await page.getByTestId('explore-folder').click();
  // Only "drawn" loads, as page 0 in width 256 out of the three on offer. "unknown" has no preview
  // and the address of "gone" holds no picture, so neither row gets a loaded image.
  await expect
    .poll(
      () =>
        page
          .getByRole('option')
          .elements()
          .map(
            (row) => row.querySelector<HTMLImageElement>('img[data-is-loaded]')?.src.split('#')[1],
          ),
      patiently,
    )
    .toEqual([undefined, '0-256', undefined]);
});

test('a typed link needs no more than "Done"', async () => {
  using dialog = await openAddDialog();
  await userEvent.fill(field, 'example.org');
  // No row was chosen: while the choice is empty, the typed address itself is what gets added.
  await done.click();
  await vi.waitFor(() => expect(dialog.urls()).toEqual(['https://example.org/']), patiently);
});

test('a list of links that is pasted is added as a whole', async () => {
  using dialog = await openAddDialog([]);
  await expect.element(field).toHaveFocus();
  const data = new DataTransfer();
  // Mixed line ends, an empty line and one link both with and without its scheme: two items have
  // to remain.
  data.setData('text/plain', 'example.org/a\nhttps://example.org/b\r\n\nhttps://example.org/a\n');
  const options = { clipboardData: data, bubbles: true, cancelable: true };
  // dispatchEvent gives false once a handler has called preventDefault, which the dialog does for
  // more than one link so that the list doesn't land in the field.
  const isLeftToBrowser = field.element().dispatchEvent(new ClipboardEvent('paste', options));
  expect(isLeftToBrowser).toBe(false);
  await done.click();
  const added = ['https://example.org/a', 'https://example.org/b'];
  await vi.waitFor(() => expect(dialog.urls()).toEqual(added), patiently);
});

test('a folder becomes a section that follows it', async () => {
  using dialog = await openAddDialog([{ id: 'plans', title: 'Plans', isFolder: true }]);
  await userEvent.fill(field, 'plans');
  await page.getByRole('option', { name: /Plans/ }).click();
  await done.click();
  await expect.element(page.getByText('1 folder added!')).toBeVisible();
  // A whole folder goes to a route of its own by its address, and no single link is added for it.
  expect(dialog.calls).toContainEqual([
    'stacksAddFolderSection',
    expect.objectContaining({ folder_url: folderLink('plans') }),
  ]);
  expect(dialog.added).toEqual([]);
});
