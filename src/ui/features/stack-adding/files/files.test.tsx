/*
 * Drives the add dialog with made-up drops and checks what is uploaded, what becomes a row and
 * when "Done" can be pressed. A drop is built from a tree of names and dispatched on the drop
 * zone; several tests hold the uploads, look at the state in between and then settle them. The
 * last test calls placesFor directly, with no dialog.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { openAddDialog } from '../testing/open-add-dialog.tsx';
import { placesFor } from './upload-files.ts';

const patiently = { timeout: 20_000 };
const zone = page.getByTestId('add-content-file-drop-zone');
const done = page.getByRole('button', { name: 'Done' });

/**
 * A File stands for itself and any other value for a folder, which may hold further ones.
 */
type Tree = { [name: string]: File | Tree };

const files = (...names: string[]): Tree =>
  Object.fromEntries(names.map((name) => [name, new File([name], name)]));

/** No folder is read before. */
let mayRead = Promise.resolve();

/** Browsers make such entries only of real drops. Folders tell a hundred entries at a time. */
function toEntry(name: string, content: File | Tree): object {
  if (content instanceof File) {
    return { name, isDirectory: false, file: (resolve: (file: File) => void) => resolve(content) };
  }
  return {
    name,
    isDirectory: true,
    // Reads share one list and take up to 100 entries off it, so a reader that is asked again gets
    // the rest and finally an empty list, which tells the end.
    createReader() {
      const entries = Object.entries(content).map((child) => toEntry(...child));
      return {
        readEntries: (resolve: (some: object[]) => void) =>
          void mayRead.then(() => resolve(entries.splice(0, 100))),
      };
    },
  };
}

function drop(tree: Tree) {
  const items = Object.entries(tree).map(([name, content]) => ({
    kind: 'file',
    webkitGetAsEntry: () => toEntry(name, content),
    // A folder yields an empty file here, so the code under test must go by the entry, or it would
    // send a file named like the folder.
    getAsFile: () => (content instanceof File ? content : new File([], name)),
  }));
  const event = new DragEvent('drop', { bubbles: true, cancelable: true });
  // A script can't put folder entries into a real DataTransfer, so a property on the event itself
  // hides the built-in one.
  Object.defineProperty(event, 'dataTransfer', { value: { items, files: [], types: ['Files'] } });
  zone.element().dispatchEvent(event);
}

test('a folder of many files is uploaded with what lies below it, each once', async () => {
  using dialog = await openAddDialog();
  const uploads = dialog.holdUploads();
  // With the folder Older these are 199 entries, read as 100, 99 and 0. The 2 files in Older make
  // 200 in all, so stopping after the first read would show.
  const names = Array.from({ length: 198 }, (_, index) => `${index}.md`);
  drop({ Plans: { ...files(...names), Older: files('a.md', 'b.md') } });
  await expect.element(page.getByRole('progressbar')).toBeVisible();
  await expect.element(done).toBeDisabled();
  uploads.resolve();
  await vi.waitFor(() => expect(page.getByRole('option').elements()).toHaveLength(200), patiently);
  const paths = dialog.uploadedPaths();
  expect(new Set(paths).size).toBe(200);
  // The first Plans is where loose files go too, as in '/Plans/a.md' below; the second is the
  // dropped folder.
  expect(paths).toContain('/Plans/Plans/Older/a.md');

  await done.click();
  await vi.waitFor(() => expect(dialog.added).toHaveLength(200), patiently);
  expect(new Set(dialog.urls()).size).toBe(200);
});

test('a file that is too large is left out, and said to be', async () => {
  using dialog = await openAddDialog();
  const film = new File(['film'], 'film.mp4');
  // Hides the real size of 4 bytes behind 600 MiB, so no such file has to be made.
  Object.defineProperty(film, 'size', { value: 600 * 2 ** 20 });
  // The size alone has to rule the file out, before its contents are read.
  const read = vi.spyOn(film, 'arrayBuffer');
  drop({ 'film.mp4': film, ...files('a.md') });
  await expect.element(page.getByText(/1 file is larger than 100 MB/)).toBeVisible();
  await vi.waitFor(() => expect(dialog.uploadedPaths()).toEqual(['/Plans/a.md']), patiently);
  expect(read).not.toHaveBeenCalled();
});

test('what is under way can be cancelled, and closing asks first', async () => {
  using dialog = await openAddDialog();
  const uploads = dialog.holdUploads();
  const names = Array.from({ length: 50 }, (_, index) => `${index}.md`);
  drop(files(...names));
  await expect.element(page.getByText('0 / 50')).toBeVisible();
  await page.getByTestId('AddContentDialog').getByRole('button', { name: 'Close' }).click();
  await expect.element(page.getByText('Close while processing?')).toBeVisible();
  // This Cancel keeps the dialog open; the one in the zone below stops the uploads.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
  expect(dialog.onClose).not.toHaveBeenCalled();

  await zone.getByRole('button', { name: 'Cancel' }).click();
  await expect.element(page.getByText('Search for something to add')).toBeVisible();
  // Counted while the uploads are held: those under way still finish and get rows.
  const begun = dialog.uploadedPaths().length;
  uploads.resolve();
  // Files that had begun are there; no others follow.
  await vi.waitFor(
    () => expect(page.getByRole('option').elements()).toHaveLength(begun),
    patiently,
  );
  expect(dialog.uploadedPaths()).toHaveLength(begun);
  // Shows that just a few of the 50 are sent at a time.
  expect(begun).toBeLessThan(10);
});

test('a folder that is still read is not lost by "Done"', async () => {
  using dialog = await openAddDialog();
  // The typed address enables "Done" by itself, so its being disabled after the drop comes from
  // the folder.
  await userEvent.fill(page.getByRole('combobox'), 'example.org');
  await expect.element(done).toBeEnabled();
  const reading = Promise.withResolvers<void>();
  // Shared by the tests here. Once resolved, it lets the drops of later tests be read at once.
  mayRead = reading.promise;
  drop({ Plans: files('1.md') });
  await expect.element(done).toBeDisabled();
  reading.resolve();
  await expect.element(page.getByRole('option', { name: /1.md/, selected: true })).toBeVisible();
  expect(dialog.uploadedPaths()).toEqual(['/Plans/Plans/1.md']);
});

test('a file is sent again when the cloud didn’t take it for once', async () => {
  using dialog = await openAddDialog();
  const first = dialog.holdUploads();
  drop(files('1.md'));
  await vi.waitFor(() => expect(dialog.uploadedPaths()).toHaveLength(1), patiently);
  // The second hold is set and released before the first fails, so the repeated upload finds
  // nothing to wait for.
  dialog.holdUploads().resolve();
  first.reject(new Error('busy'));
  await expect.element(page.getByRole('option', { name: /1.md/ })).toBeVisible();
  expect(dialog.uploadedPaths()).toEqual(['/Plans/1.md', '/Plans/1.md']);
});

test('an existing folder takes the place of its files alone', async () => {
  using dialog = await openAddDialog([
    { title: 'Plans', isFolder: true },
    { title: 'Known.md' },
    { title: 'Other.md' },
  ]);
  // Plans and Known.md have namesakes in the cloud, which makes 2 questions; More and New.md have
  // none. Taking the existing Plans spares the uploads of 1.md and 2.md, so the 4 rows are that
  // folder and 3 uploaded files.
  drop({ Plans: files('1.md', '2.md'), More: files('3.md'), ...files('Known.md', 'New.md') });
  const picker = page.getByRole('dialog').last();
  await expect.element(picker.getByText('Reviewing item 1 of 2.')).toBeVisible();
  await expect.element(page.getByTestId('duplicate-picker-done')).toBeDisabled();
  await picker.getByRole('option', { name: /Plans/ }).click();
  await page.getByRole('button', { name: 'Review next item' }).click();
  await expect.element(picker.getByText('Reviewing item 2 of 2.')).toBeVisible();
  await page.getByTestId('duplicate-picker-upload-as-new').click();
  await vi.waitFor(() => expect(page.getByRole('option').elements()).toHaveLength(4), patiently);
  expect(dialog.uploadedPaths().toSorted()).toEqual([
    '/Plans/Known.md',
    '/Plans/More/3.md',
    '/Plans/New.md',
  ]);
});

test('nothing in the cloud storage is replaced', () => {
  const local = (...paths: string[]) => paths.map((path) => ({ path, file: new File([], path) }));
  // 'A.md' collides with 'a.md' as case doesn't count, and the second one also with the first,
  // hence (1) and (2). Plans gets one new name for both its files. The colon and each '..' become
  // '-', so the last path can't climb out of its folder.
  const places = placesFor(
    local('A.md', 'A.md', 'Plans/1.md', 'Plans/Sub/2.md', 'x:y', '../../etc/passwd'),
    new Set(['a.md', 'Plans']),
  );
  expect(places).toEqual([
    ...['A (1).md', 'A (2).md', 'Plans (1)/1.md', 'Plans (1)/Sub/2.md'],
    ...['x-y', '-/-/etc/passwd'],
  ]);
});
