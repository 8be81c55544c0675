/*
 * Tests the file preview pane in a browser, together with the hook that remembers which file is
 * open. Services of a test process play a cloud with one file, which tests change directly to act
 * as other people: they move it, delete it, or raise its revision. Each test first calls the
 * helper that sets up these services, draws the pane beside a chat field and opens the file. After
 * that it works with buttons and keys, and compares the screen with the state of the pretended
 * cloud. Texts that aren't saved live in a map that all tests share.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { createMemoryRouter, RouterProvider } from 'react-router';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ApiResponseError } from '#api/api-response-error.ts';
import { startTestProcess, type TestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { CoworkFileTarget } from '../page/open-session.ts';
import { useOpenedFile } from '../page/use-opened-file.ts';
import type { SelectedLines } from './active-file.ts';
import { FilePreviewPane } from './file-preview-pane.tsx';

/** What is on the disk of texts that aren't saved. */
const stored = new Map<string, string>();

/** The pane as the page has it. The chat says which file its prompts are about. */
function PaneBesideChat({
  target,
  onSelectLines,
}: {
  target: CoworkFileTarget;
  onSelectLines: (lines: SelectedLines | undefined) => void;
}) {
  // The real hook is used, so that questions before leaving and changes of place are tested with
  // the pane. The placeholder of the chat field shows the path the hook has at the moment; tests
  // read there whether a move was noticed.
  const { file, activeFile, leaveRef, notePlace, openFile, close } = useOpenedFile();
  return (
    <div style={{ display: 'flex', height: 600 }}>
      {file && (
        <FilePreviewPane
          key={file.key}
          file={file}
          path={activeFile?.filePath ?? ''}
          onFind={notePlace}
          onSelectLines={onSelectLines}
          onClose={close}
          leaveRef={leaveRef}
        />
      )}
      <input aria-label="Chat" placeholder={activeFile?.filePath} />
      <button type="button" onClick={() => openFile(target)}>
        Open
      </button>
    </div>
  );
}

/**
 * What the cloud answers for a place where nothing lies. After a move the old path gets this,
 * while the id still leads to the file.
 */
const notFound = { '.tag': 'path', path: { '.tag': 'not_found' } };

/** A file in the cloud, of which the pane is told; and the pane. */
async function openFile(other: TestProcess, fileName: string, text: string, isUtf8 = true) {
  // Stays the path under which the file is opened; tests move the file by changing `file.path`.
  const filePath = `/Harbor/${fileName}`;
  /** A newcomer is what lies where the file was. */
  const file = { text, rev: 1, id: 'id:1', path: filePath, newcomer: '', isDeleted: false };
  // A function, so that each request sees what a test has changed in the file by then.
  const metadata = () => ({
    id: file.id,
    name: fileName,
    filePath,
    pathDisplay: file.path,
    size: 10,
    serverModified: '',
    rev: String(file.rev),
  });
  /** Until it resolves, saving isn't over. */
  const saving = { end: Promise.resolve(), isAnswerLost: false };
  // Takes an id or a path. The newcomer comes first, because it owns the original path once it has
  // a text. After a move to /Harbor/Documents with a newcomer, /Harbor/notes.txt gives id:2, and
  // id:1 still gives the moved file.
  const find = async (place: string) => {
    const isNewcomer = place === 'id:2' || (place === filePath && file.newcomer !== '');
    if (isNewcomer) return { ...metadata(), id: 'id:2', pathDisplay: filePath, rev: 'new' };
    if (file.isDeleted || (place !== file.id && place !== file.path))
      throw new ApiResponseError('', 409, { error: notFound });
    return metadata();
  };
  other.provide('cowork-agent', {
    fileGetMetadata: find,
    fileListRevisions: async (place) => [{ ...(await find(place)), clientModified: '' }],
    // The same text for whatever revision is asked for, also when a test has changed `file.text`.
    fileReadText: async () => 'mine',
    async fileReadWithMetadata(place) {
      // One lookup serves text and metadata, so both are about the same file.
      const found = await find(place);
      return { text: found.id === 'id:2' ? file.newcomer : file.text, metadata: found, isUtf8 };
    },
    async fileWriteText(path, written, revision) {
      // A deleted file has no revision: only a write that names none can bring it back.
      const present = file.isDeleted ? undefined : String(file.rev);
      if (path !== file.path || revision !== present) throw new Error('conflict');
      // The check is over before this wait, and the text changes after it. Meanwhile a test can go
      // on typing into a file that is being saved.
      await saving.end;
      file.text = written;
      file.rev += 1;
      // What is written after a deletion is another file, with an id of its own.
      if (file.isDeleted) Object.assign(file, { id: 'id:3', isDeleted: false });
      // Thrown after the text was stored: the cloud has the new revision, but the writer sees a
      // failure.
      if (saving.isAnswerLost) throw new Error('offline');
      return metadata();
    },
  });
  other.provide('unsent-texts', {
    findTexts: async () =>
      [...stored].map(([fieldId, written]) => ({ fieldId, written, sent: '' })),
    // An emptied text keeps its entry, with an empty string as its value. The map outlives a test,
    // so whatever one leaves there the next one finds.
    keepText: async (id, { written }) => void stored.set(id, written),
  });
  const onSelectLines = vi.fn();
  const pane = (
    <PaneBesideChat
      target={{ fileName, filePath, isDirectory: false }}
      onSelectLines={onSelectLines}
    />
  );
  // The second route gives tests a place to go, which makes the pane ask about edits.
  const router = createMemoryRouter([
    { path: '/', element: pane },
    { path: '/elsewhere', element: 'Elsewhere' },
  ]);
  // A client for each call, so that no answer cached in one test reaches another.
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <RouterProvider router={router} />
    </QueryClientProvider>,
  );
  await button('Open').click();
  return { file, saving, router, onSelectLines };
}

/**
 * Without `exact`, a name is also found inside longer ones: "Edit" would match "Keep editing",
 * too.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

test('only what was edited changes in a file; who writes while it is saved has more to save', async () => {
  using other = startTestProcess();
  // A byte order mark, Windows line ends, several empty lines and a table without spaces: writing
  // the whole document anew from its parsed form could easily alter these. The comparisons below
  // allow a difference only in the last paragraph.
  const text = '\uFEFF# Plan\r\n\r\n\r\n|a|b|\r\n|-|:-:|\r\n|1|2|\r\n\r\nOne\r\n';
  const { file, saving } = await openFile(other, 'Plan.md', text);
  await button('Edit').click();
  await expect.element(button('Save')).toBeDisabled();
  await userEvent.keyboard('{Control>}{End}{/Control} two');
  const { promise, resolve } = Promise.withResolvers<void>();
  // Keeps the first save open until `resolve` is called, so that " three" is typed while it runs.
  saving.end = promise;
  await button('Save').click();
  await expect.element(button('Saving…')).toBeDisabled();
  await userEvent.click(page.getByText('One two'));
  await userEvent.keyboard('{Control>}{End}{/Control} three');
  resolve();
  // Saving is possible again, and the editor is still there, because " three" isn't in the file
  // yet.
  await expect.element(button('Save')).toBeEnabled();
  expect(file.text).toBe(text.replace('One', 'One two'));
  await button('Save').click();
  await expect.element(button('Edit')).toBeVisible();
  expect(file.text).toBe(text.replace('One', 'One two three'));
});

test('edits stay when somebody else was faster, and go only when the user says so', async () => {
  using other = startTestProcess();
  const { file, router } = await openFile(other, 'notes.txt', 'mine');
  await button('Edit').click();
  await userEvent.keyboard('{Control>}{End}{/Control} too');
  // The editor has read revision 1. Its save names that one while the file is at 2, and is refused
  // as a conflict.
  Object.assign(file, { text: 'theirs', rev: 2 });
  await button('Save').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Failed to save file');
  await expect.element(page.getByText('This file has been updated')).toBeVisible();
  await expect.element(page.getByText('mine too')).toBeVisible();

  await router.navigate('/elsewhere');
  await button('Keep editing').click();
  await expect.element(page.getByText('mine too')).toBeVisible();
  // Reading the file anew would lose the edits as well, so this has to ask, too.
  await button('Refresh').click();
  await button('Discard').click();
  await expect.element(page.getByText('theirs')).toBeVisible();
  await expect.element(page.getByText('This file has been updated')).not.toBeInTheDocument();
  // After discarding there is nothing left to lose, and the same navigation goes through without a
  // question.
  await router.navigate('/elsewhere');
  await expect.element(page.getByText('Elsewhere')).toBeVisible();
});

test('who loses the connection while they save can write on, and save that, too', async () => {
  using other = startTestProcess();
  const { file, saving } = await openFile(other, 'notes.txt', 'mine');
  await button('Edit').click();
  await userEvent.keyboard('{Control>}{End}{/Control} too');
  // The cloud takes "mine too" as revision 2, but the answer that says so is lost.
  saving.isAnswerLost = true;
  await button('Save').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Failed to save file');
  saving.isAnswerLost = false;
  await userEvent.click(page.getByText('mine too'));
  await userEvent.keyboard('{Control>}{End}{/Control}, and more');
  // Succeeds only if it names revision 2, which no answer to the first save has told: the editor
  // has to find out that the newer text is its own.
  await button('Save').click();
  await expect.element(button('Edit')).toBeVisible();
  expect(file.text).toBe('mine too, and more');
});

test('what somebody writes in a file can be saved also when others have deleted that', async () => {
  using other = startTestProcess();
  const { file } = await openFile(other, 'notes.txt', 'mine');
  await button('Edit').click();
  await userEvent.keyboard('{Control>}{End}{/Control} too');
  file.isDeleted = true;
  await button('Save').click();
  await expect.element(button('Edit')).toBeVisible();
  expect(file).toMatchObject({ text: 'mine too', isDeleted: false });
  // It is the new file that the user sees from now on.
  file.path = '/Harbor/Speeches/notes.txt';
  // Neither the old path nor id:1 leads anywhere now. The new place can be found only through the
  // id that came with the save.
  await expect.element(page.getByPlaceholder(file.path)).toBeVisible();
});

test('a file that was moved while somebody wrote in it is saved and looked at where it lies now', async () => {
  using other = startTestProcess();
  const { file } = await openFile(other, 'notes.txt', 'mine');
  await button('Edit').click();
  await userEvent.keyboard('{Control>}{End}{/Control} too');
  // The revision stays 1, so only the path decides whether the save is accepted.
  file.path = '/Harbor/Documents/notes.txt';
  await button('Save').click();
  await expect.element(button('Edit')).toBeVisible();
  expect(file.text).toBe('mine too');
  await expect.element(page.getByPlaceholder(file.path)).toBeVisible();
  file.text = 'theirs';
  file.rev += 1;
  // Away from the button that has come below the pointer, and shows its name there.
  await page.getByText('mine too').hover();
  await button('Refresh').click();
  await expect.element(page.getByText('theirs')).toBeVisible();
  // Revisions are looked up like the file itself: the path under which it was opened would be
  // refused here.
  await button('View changes').click();
  await expect.element(page.getByText('No differences found')).toBeVisible();
});

test('who opens the path again sees the file that lies there now, not the one that was moved away', async () => {
  using other = startTestProcess();
  const { file } = await openFile(other, 'notes.txt', 'mine');
  await button('Edit').click();
  await userEvent.keyboard('{Control>}{End}{/Control} too');
  // This click comes while the path still leads to the edited file, the next one when another file
  // lies there. The test answers a question only after the second.
  await button('Open').click();
  Object.assign(file, { path: '/Harbor/Documents/notes.txt', newcomer: 'new' });
  await button('Open').click();
  // What was written is for the one that was moved.
  await button('Discard').click();
  await expect.element(page.getByText('new', { exact: true })).toBeVisible();
  await expect.element(page.getByText('mine too')).not.toBeInTheDocument();
});

test('a plan that was moved while somebody looks at it is shown as others change it there, and questions are about where it is now', async () => {
  using other = startTestProcess();
  // An empty answer holds no link, so the pane says that there is no content, and the test needs
  // no viewer.
  const callApiV2 = vi.fn().mockResolvedValue([]);
  other.provide('hvk-api', { callApiV2 });
  const { file } = await openFile(other, 'Plan.png', '');
  await expect.element(page.getByText('No content', { exact: false })).toBeVisible();
  Object.assign(file, { path: '/Harbor/Plans/Pier.png', rev: 2 });
  await expect.element(page.getByPlaceholder(file.path)).toBeVisible();
  await expect.element(page.getByRole('heading', { name: 'Pier.png' })).toBeVisible();
  // A link belongs to one revision.
  await expect.poll(() => callApiV2.mock.calls.length).toBe(2);
});

// Each row has the end of the title, the place kept with the edits, and the name they are stored
// under: by path in the first, by id in the second.
test.each([
  ['', {}, 'cowork-file:/Harbor/notes.txt'],
  [', also when the file has moved', { id: 'id:1', path: '/Pier/a.txt' }, 'cowork-file:id:1'],
])(
  'what was written before a crash is there again, and never takes the place of newer texts%s',
  async (_, place, fieldId) => {
    using other = startTestProcess();
    // Revision 0 is older than the file, which starts at 1. The save must therefore fail instead
    // of replacing "theirs".
    const edits = { ...place, revision: '0', written: 'mine too' };
    stored.set(fieldId, JSON.stringify(edits));
    const { file } = await openFile(other, 'notes.txt', 'theirs');
    // Nobody has clicked Edit: kept edits open the editor by themselves.
    await expect.element(page.getByText('mine too')).toBeVisible();
    await button('Save').click();
    await expect.element(page.getByRole('alert')).toHaveTextContent('Failed to save file');
    expect(file.text).toBe('theirs');
    await userEvent.click(page.getByText('mine too'));
    await userEvent.keyboard('{Control>}{End}{/Control}!');
    await expect.poll(() => [...stored.values()].join()).toContain('mine too!');
    await button('Cancel').click();
    // Joined without a separator, since several emptied entries would otherwise leave commas.
    await expect.poll(() => [...stored.values()].join('')).toBe('');
  },
);

test('a file of another encoding can only be read', async () => {
  using other = startTestProcess();
  await openFile(other, 'old.txt', 'caf\uFFFD', false);
  // Wait for the text first: while the file loads there is no Edit button either, and the last
  // check would prove nothing. The replacement character stands where bytes couldn't be decoded;
  // saving it would destroy them.
  await expect.element(page.getByText('caf\uFFFD')).toBeVisible();
  await expect.element(button('View changes')).toBeVisible();
  await expect.element(button('Edit')).not.toBeInTheDocument();
});

test('a file whose link the cloud refuses is not called empty, and is asked for again', async () => {
  using other = startTestProcess();
  // Only the first request fails. The empty answer to the second leads to the other message, which
  // must not appear for a failure.
  const callApiV2 = vi.fn().mockRejectedValueOnce(new Error('busy')).mockResolvedValue([]);
  other.provide('hvk-api', { callApiV2 });
  await openFile(other, 'Pier.png', '');
  await button('Retry').click();
  await expect.element(page.getByText('No content', { exact: false })).toBeVisible();
});

test.each([
  [
    'a.md',
    '# A\n\n\n- one\n- [two](https://example.com/)\n\n| three |\n|---|\n| four |',
    'two',
    'four',
    5,
    9,
  ],
  ['a.txt', 'x\n\nx\nx y\n', 'x y', 'x y', 4, 4],
])(
  'selected lines are counted as in the file, and stay marked: %s',
  async (name, text, from, to, startLine, endLine) => {
    using other = startTestProcess();
    const { onSelectLines } = await openFile(other, name, text);
    await expect.element(page.getByText(from)).toBeVisible();
    const [start, end] = [from, to].map((part) => page.getByText(part).element());
    const range = document.createRange();
    range.setStart(start?.firstChild ?? document, 0);
    range.setEndAfter(end?.lastChild ?? document);
    // Browsers may ignore an added range while another one is selected.
    getSelection()?.removeAllRanges();
    getSelection()?.addRange(range);
    await expect.poll(() => onSelectLines.mock.lastCall).toEqual([{ startLine, endLine }]);
    // Takes the focus away from the file. A highlight then has to mark the lines in place of the
    // selection.
    await page.getByRole('textbox', { name: 'Chat' }).click();
    await expect.poll(() => CSS.highlights.has('file-preview-ghost-selection')).toBe(true);
    // Going to the chat must not report that nothing is selected, or the prompt would lose its
    // lines.
    expect(onSelectLines).toHaveBeenCalledTimes(1);
  },
);
