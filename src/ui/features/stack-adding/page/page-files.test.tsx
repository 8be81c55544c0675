/*
 * Checks in a browser what a stack page does with things that are pasted or dropped: pictures and
 * files are uploaded, links open a dialog that has them filled in. Each test renders a page over a
 * replaced cloud service that notes the paths of uploads, then dispatches events made by hand.
 * Whether the page took a paste or a drop shows in the prevented default of the event. The opened
 * page is bound with "using", so it is disposed of when the test ends, also when it fails.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { hideModal } from '#ui/design/modal/show-modal.ts';
import { openStackPage, StackPage, sampleStack } from '../../stacks/testing/stack-page.tsx';
import { useAddDialogs } from './use-add-dialogs.tsx';
import { useStackPageFileDrop, useStackPagePaste } from './use-page-files.ts';

/**
 * Milliseconds. An upload comes only after a search by name and a listing of the folder, so
 * waiting for it gets more time.
 */
const patiently = { timeout: 20_000 };
const edited = { stack: sampleStack };

/**
 * The drop handlers sit on the element around the text field, while the paste hook gets no
 * element: the tests paste on the body, outside of that element, and it still reacts.
 */
function Page({ mayEdit }: { mayEdit: boolean }) {
  const dialogs = useAddDialogs(edited);
  useStackPagePaste(dialogs, mayEdit);
  return (
    <>
      <div data-testid="page" {...useStackPageFileDrop(dialogs, mayEdit)}>
        <textarea aria-label="Note" />
      </div>
      <ModalHost />
    </>
  );
}

async function openPage(mayEdit = true) {
  // A dialog that is still open from an earlier test would otherwise be found by this one.
  hideModal();
  setCloudOrigin('http://127.0.0.1:9');
  const run = openStackPage(sampleStack, [], ['vesk_stacks_2026_05_01_paste_image_to_stack']);
  const uploads: string[] = [];
  run.main.provide('hvk-api', {
    callApiV2: (async (route: string, { path }: { path: string }) => {
      if (route === 'filesUpload') uploads.push(path);
      // For a listing, an empty object means no entries and no further page. So no name is taken,
      // and "Plan.md" is stored without a number.
      return {};
    }) as never,
    // Without results there are no copies to ask about, and files go straight to the upload.
    fetchSearchResults: async () => ({ results: [] }) as never,
  });
  await render(
    <StackPage>
      <Page mayEdit={mayEdit} />
    </StackPage>,
  );
  return { uploads, [Symbol.dispose]: () => run[Symbol.dispose]() };
}

function transfer(...contents: (string | File)[]): DataTransfer {
  const data = new DataTransfer();
  for (const content of contents) {
    // There is one value per type, so a second string would replace the first, while files add up.
    if (content instanceof File) data.items.add(content);
    else data.setData('text/plain', content);
  }
  return data;
}

function paste(element: Element, ...contents: (string | File)[]) {
  const clipboardData = transfer(...contents);
  const options = { clipboardData, bubbles: true, cancelable: true };
  // dispatchEvent gives false when a listener has prevented the default, which needs a cancelable
  // event. Negated, true means that the page took the paste.
  return !element.dispatchEvent(new ClipboardEvent('paste', options));
}

/**
 * The name has no ending, so the one in the uploaded path can come only from the type.
 */
const picture = (type: string) => new File(['x'], 'image', { type });
const note = page.getByLabelText('Note');
const linkDialog = page.getByTestId('AddLinkDialog');

test('a link that is pasted beside a text field is offered, one in a field is a text', async () => {
  using _ = await openPage();
  expect(paste(note.element(), 'https://example.com/typed')).toBe(false);
  expect(paste(document.body, 'no link')).toBe(false);
  // The browser would put it into the field of the dialog as well.
  expect(paste(document.body, 'example.com/a')).toBe(true);
  // One that comes too soon doesn't count.
  paste(document.body, 'example.com/b');
  const field = linkDialog.getByRole('textbox');
  await expect.element(field).toHaveValue('https://example.com/a');
  const done = linkDialog.getByRole('button', { name: 'Done' });
  // The field takes several links with spaces between them. A single part that is no web link
  // blocks the button, even beside a good one.
  for (const text of ['two words', 'example.com/a javascript:alert(1)']) {
    await field.fill(text);
    await expect.element(done).toBeDisabled();
  }
  await field.fill('example.com/a example.com/b');
  await expect.element(done).toBeEnabled();
});

test('pictures go into the stack, wherever they are pasted', async () => {
  using opened = await openPage();
  // Two pictures but one upload: image/tiff has no entry in the table of endings, so it is passed
  // over.
  paste(note.element(), picture('image/jpeg'), picture('image/tiff'));
  await expect.element(page.getByTestId('AddContentDialog')).toBeVisible();
  await vi.waitFor(() => expect(opened.uploads).toHaveLength(1), patiently);
  // The folder comes from the name of the stack. After "image-" stand the 36 characters of a
  // random UUID, and image/jpeg becomes "jpg".
  expect(opened.uploads[0]).toMatch(/^\/Plans\/image-[\da-f-]{36}\.jpg$/);
});

test('files are dropped anywhere on the page, by those who may add to it', async () => {
  const drop = () => {
    const dataTransfer = transfer(new File(['x'], 'Plan.md'));
    const options = { dataTransfer, bubbles: true, cancelable: true };
    const event = new DragEvent('drop', options);
    // Dispatched on the text field, so the handlers around it get the event by bubbling. Files are
    // taken even there, unlike links.
    note.element().dispatchEvent(event);
    return event.defaultPrevented;
  };
  using opened = await openPage();
  expect(drop()).toBe(true);
  await vi.waitFor(() => expect(opened.uploads).toEqual(['/Plans/Plan.md']), patiently);
});

test('a link is dragged in from a browser, but neither into a field nor from the stack itself', async () => {
  using _ = await openPage();
  const drop = (element: Element, ...types: string[]) => {
    const dataTransfer = new DataTransfer();
    for (const type of types) dataTransfer.setData(type, 'https://example.com/dragged');
    const event = new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true });
    return !element.dispatchEvent(event);
  };
  expect(drop(note.element(), 'text/uri-list')).toBe(false);
  const around = page.getByTestId('page').element();
  // The link is the same as in the next drop. Only the additional type, which marks a drag from
  // the stack itself, makes the page leave it alone.
  expect(drop(around, 'text/uri-list', 'application/vnd.pdnd')).toBe(false);
  expect(drop(around, 'text/uri-list')).toBe(true);
  await expect.element(linkDialog.getByRole('textbox')).toHaveValue('https://example.com/dragged');
});

test('visitors keep what they paste', async () => {
  // Without the right to edit, neither a link nor a picture may open a dialog.
  using _ = await openPage(false);
  paste(document.body, 'example.com/a');
  paste(document.body, picture('image/png'));
  await expect.element(note).toBeVisible();
  expect(page.getByRole('dialog').elements()).toEqual([]);
});
