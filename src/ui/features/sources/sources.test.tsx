/*
 * Runs the chat page in a browser and checks which sources travel with a question: uploads, search
 * hits, tabs, stacks, pasted pictures and files of shared folders. The services behind the page
 * are stubs set up once for the module. They record into shared arrays such as posted and chunks,
 * or answer from shared variables such as extraction and isStackLost, which beforeEach resets. A
 * test starts with openChat, whose conversation id is the handle for sourcesOf and change. Most
 * tests then add sources, through the interface or directly, send a question and poll posted for
 * the attachments.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { createMemoryRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { NEVER, of } from 'rxjs';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ApiResponseError } from '#api/api-response-error.ts';
import type { RouteArgument } from '#api/route-table.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { EnvironmentProvider } from '#runtime/environment-provider.tsx';
import { startTestProcess } from '#runtime/test-process.ts';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { hideSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { ConversationAssistantPage } from '../chat/chat-page.tsx';
import { forgetLastOpen } from '../chat/entry/use-opening.ts';
import { createAnswer, provideConversations } from '../chat/testing/conversations.ts';
import { sourcesOf } from './chat/conversation-sources.ts';

type Chunk = RouteArgument<'contextEngineAssistApiProcessFileUpload'>;

// Icons of links come from there.
setCloudOrigin('http://127.0.0.1:9');
setEnvironmentContext({ surface: 'desktop', veskExperience: 'vesk_native' } as never);
const main = startTestProcess();
const { posted, change } = provideConversations(main);
main.provide('product-logging', { reportQepEvent: async () => {} });
main.provide('query-suggestions', {
  getCachedQuerySuggestionsOrFetch: () => of({ suggestions: [] }),
});

/**
 * Pieces of files in the order in which they reached the upload route, across all files of one
 * test.
 */
const chunks: Chunk[] = [];
/** What the cloud answers to the last chunk of a file; until then it reads. */
let extraction = Promise.withResolvers<object>();

/**
 * One hit for each case in the dialog: a plain document, one that can't be chosen, a link to a
 * shared folder, and a link that only resembles one. The last host ends in the same letters as the
 * real one, so a comparison of endings that ignores the dot would wrongly accept it.
 */
const hits = [
  { uuid: 'plan', title: 'Tide plan', url: 'https://docs.example/plan' },
  { uuid: 'map', title: 'Tide map', summarizable: { '.tag': 'not_summarizable' } },
  { uuid: 'folder', title: 'Tide files', url: 'https://www.havlund.example/shared/fo/x/Tides' },
  { uuid: 'other', title: 'Tide fake', url: 'https://nothavlund.example/shared/fo/x/Tides' },
];
main.provide('hvk-api', {
  callApiV2: (async (route: string, argument: unknown) => {
    // A piece is recorded before anything is awaited, so tests can see it while the answer is
    // still open. Only the final piece waits for extraction; for earlier ones the spread of false
    // adds nothing and the reply holds just the session id.
    if (route === 'contextEngineAssistApiProcessFileUpload') {
      chunks.push(argument as Chunk);
      return {
        upload_session_id: 's',
        ...((argument as Chunk).is_final_chunk && (await extraction.promise)),
      };
    }
    // The search text is not looked at: whatever is typed, all four hits come back.
    if (route === 'nzqSearch') {
      return {
        results: hits.map((hit) => ({ query_result: { '.tag': 'search_result', ...hit } })),
      };
    }
    // The only source of the text "High at six", so a test that finds it in an attachment knows
    // that the page's content was fetched and not taken from the search hit.
    if (route === 'nzqGetLinkMetadata') {
      return {
        results: [{ body: { blob_content: { '.tag': 'raw_content', raw: 'High at six' } } }],
      };
    }
    if (route === 'sharingGetSharedLinkMetadata') {
      return { '.tag': 'folder', id: 'id:tides', name: 'Tides' };
    }
    // The folder comes last here and the unreadable file first, so the order that the dialog shows
    // must come from its own sorting.
    if (route === 'filesListFolder') {
      return {
        entries: [
          { '.tag': 'file', id: 'bad', name: 'Old.zip', preview_url: 'https://a.example/old' },
          { '.tag': 'file', id: 'good', name: 'New.pdf', preview_url: 'https://a.example/new' },
          { '.tag': 'folder', id: 'id:more', name: 'More' },
        ],
        has_more: false,
      };
    }
    // The readable file is first here but second in the folder listing. Verdicts therefore have to
    // be matched by file_id, not by position.
    if (route === 'contextEngineConversationsCheckFile') {
      return {
        file_checks: [
          { file_id: 'good', is_chatable: true },
          { file_id: 'bad', is_chatable: false, error_code: 'unsupported' },
        ],
      };
    }
    // A route without a branch above rejects, so a new request of the page has to be given an
    // answer here on purpose.
    throw new Error(`Not here: ${route}`);
  }) as never,
});
main.provide('experimentation', {
  getCachedOrFetchFeatureValue: async () => true,
  getAllCachedOrFetchFeatureFlags: async () =>
    [
      'vesk_stacks_2025_03_17_save_sources_to_stack',
      'vesk_2025_11_05_show_transcript_highlights',
    ].map((featureName) => ({ featureName, source: 'experiment_kit', value: true })),
  // Neither emits nor completes, so the flags keep their first values for the whole run.
  listenForFeatures: () => NEVER,
});
vi.stubGlobal('getExtensionVersion', () => '5.500.0');
main.provide('extension-tab-ingestion', {
  searchLocalIndex: async () =>
    ['Weather', 'Roads'].map((title, index) => ({
      uuid: `tab-${index + 1}`,
      title,
      url: `https://${title.toLowerCase()}.example/`,
      body: 'Rain',
    })) as never,
});
main.provide('vesk-auth', { getCurrentAccount: async () => undefined });
main.provide('typeahead-search', { search: () => of() });
// No draft is found and none is kept, so text typed in one test can't come back in another through
// this service.
main.provide('unsent-texts', { findTexts: async () => [], keepText: async () => {} });
/**
 * Not emptied between tests. That is enough because only the last test saves links to a stack.
 */
const kept: unknown[] = [];
main.provide('stacks', {
  createStack: async () => ({ namespace_id: 'ns-2' }) as never,
  // The reply has no item_results. The saving code takes that as accepted, because it reports a
  // refusal only when there is at least one tag and each one is an error.
  async createStackItemsBatch(_, links) {
    kept.push(...links);
    return {};
  },
  observeStacks: () => of([{ namespace_id: 'ns-1', stack_data: { name: 'Harbor' } }]) as never,
  // Reads isStackLost at each call, so a test can attach the stack while it is still there and
  // lose it before the question is sent.
  listStackItems: async () => {
    if (isStackLost) throw new ApiResponseError('stacks', 403, {});
    return { items: [{ '.tag': 'shortcut', url: 'https://a.example/', name: 'Buoys' }] };
  },
});

let isStackLost = false;
// The arrays are emptied in place because the stubs hold on to the same objects. The promise has
// to be a new one: once a test has resolved it, uploads in the next test would be read at once and
// no longer show a pending state.
beforeEach(() => {
  isStackLost = false;
  posted.length = 0;
  chunks.length = 0;
  extraction = Promise.withResolvers();
});

/**
 * Opens a new chat and returns its conversation id. The page is wrapped with ModalHost, since the
 * sources dialog and the film viewer are shown on top of the chat, and has a fixed height to lay
 * itself out in.
 */
async function openChat() {
  const router = createMemoryRouter(
    [
      {
        path: '/chat',
        element: (
          <>
            <ConversationAssistantPage />
            <ModalHost />
          </>
        ),
      },
    ],
    { initialEntries: [{ pathname: '/chat', state: { reset: true } }] },
  );
  await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <EnvironmentProvider>
        <div style={{ height: 700 }}>
          <RouterProvider router={router} />
        </div>
      </EnvironmentProvider>
    </QueryClientProvider>,
  );
  // Has to come before the id is read: the first address carries no query, so conversationId is
  // there only after the page has set itself up.
  await expect.element(field()).toHaveFocus();
  const id = new URLSearchParams(router.state.location.search).get('conversationId') ?? '';
  // What is attached there would still be in the next new chat.
  onTestFinished(() => forgetLastOpen(id));
  return id;
}

const field = () => page.getByLabelText('Message to Vesk');
/**
 * A string matches any part of the name, so chip('tides.txt') also finds "tides.txt 75%". An empty
 * result therefore means that the chip is gone in whatever state it was.
 */
const chip = (name: string | RegExp) => page.getByRole('button', { name });

/**
 * Hands the files straight to the page's file input, so no system dialog opens. Several files in
 * one call count as one selection, which matters for the limit on files at a time.
 */
async function pick(...files: File[]) {
  await userEvent.upload(document.querySelector('input[type="file"]') as HTMLElement, files);
}

it('whoever is asked for a video can’t leave the dialog with something else', async () => {
  const id = await openChat();
  const { add, remove } = sourcesOf(id);
  await chip('Transcribe a video').click();
  const done = page.getByRole('button', { name: 'Done' });
  await expect.element(done).toBeVisible();
  await expect.element(page.getByText('MP4, MOV, AVI, MKV')).toBeVisible();
  const url = 'https://w.example/';
  // Put in behind the dialog's back, as the dialog itself would not need to offer a web page here.
  // Done must still refuse it.
  add([{ type: 'browser_tab_snapshot', tabInfo: { id: 'w', url }, body: '' }]);
  await done.click();
  await expect.element(page.getByText('Choose a video file to transcribe.')).toBeVisible();
  // Checked only after the message has appeared, when the click on Done has been dealt with.
  expect(posted).toEqual([]);
  // A tab is removed by the id in its tabInfo, a search result would be by its uuid. With the page
  // gone, the film is the only source and Done goes through.
  remove('w');
  add([{ type: 'tessel_search_result', searchResult: { uuid: 'film', title: 'Dam.mp4', url } }]);
  await done.click();
  await expect.element(done).not.toBeInTheDocument();
  await expect
    .poll(() => posted)
    .toMatchObject([{ message: 'Transcribe a video', attachments: [{ uuid: 'film' }] }]);
});

it('the text of a web page that the search has found goes along', async () => {
  const id = await openChat();
  const url = 'https://tides.example/';
  // The hit has an address but no text of its own; the body expected below has to be fetched when
  // the question is sent.
  const searchResult = { uuid: 'page', title: 'Tides', url, logicalType: 'link' };
  sourcesOf(id).add([{ type: 'tessel_search_result', searchResult }]);
  await field().fill('When?');
  await userEvent.keyboard('{Enter}');
  await expect
    .poll(() => posted)
    .toMatchObject([{ attachments: [{ uuid: 'page', url, body: 'High at six' }] }]);
});

it('a file is sent in pieces, waits to be read, and goes with this question and those after it', async () => {
  const id = await openChat();
  // One byte more than 1,048,576, which makes exactly two pieces: the first is full and the second
  // holds the single "x" that is compared below. While the answer to the last piece is open, the
  // chip stands at 75%; a file of one piece stands at 50%.
  await pick(new File(['x'.repeat(1_048_577)], 'tides.txt', { type: 'text/plain' }));
  await expect.element(chip('tides.txt 75%')).toBeVisible();
  await expect
    .poll(() => chunks)
    .toMatchObject([
      { chunk_index: 0, is_final_chunk: false },
      { chunk_index: 1, is_final_chunk: true, upload_session_id: 's', chunk_data: btoa('x') },
    ]);
  await field().fill('When?');
  await userEvent.keyboard('{Enter}');
  // The question is held back while the file is still being read. It leaves once extraction is
  // resolved, without another key press.
  expect(posted).toEqual([]);
  extraction.resolve({
    document_content: {
      pages: [{ page_num: 1, items: [{ content: { '.tag': 'text', text: 'At six' } }] }],
    },
  });
  // The cloud's answer is reshaped on the way: the string under text in each item moves to value,
  // and the text of the pages also becomes the body.
  const attachment = {
    title: 'tides.txt',
    body: 'At six',
    transient: true,
    documentContent: {
      pages: [{ page_num: 1, items: [{ content: { '.tag': 'text', value: 'At six' } }] }],
    },
  };
  await expect.poll(() => posted).toMatchObject([{ message: 'When?', attachments: [attachment] }]);
  await expect.poll(() => chip('tides.txt').elements()).toEqual([]);

  // Feeds the attachments that were really sent back in as history. The chip has gone by then, so
  // the second question can only get the file from the earlier message.
  const [first] = posted;
  const value = { text: 'When?', attachments: first?.attachments ?? [] };
  const question = {
    id: 'q',
    status: 'success',
    messageType: { case: 'userMessage', value },
  } as const;
  change(id, { messages: [question, createAnswer('At six')] });
  await expect.element(page.getByText('At six')).toBeVisible();
  await field().fill('And tomorrow?');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted[1]).toMatchObject({ attachments: [attachment] });
});

it('a cancelled file leaves nothing behind; refused ones say why', async () => {
  await openChat();
  await pick(new File(['a'], 'a.txt'));
  const refusals = page.getByRole('alert');
  const upload = chip('a.txt 50%');
  await expect.element(upload).toBeVisible();
  // Delete acts on the chip that has the focus, so it is focused directly and not clicked.
  (upload.element() as HTMLElement).focus();
  await userEvent.keyboard('{Delete}');
  await expect.poll(() => upload.elements()).toEqual([]);
  // Also settles the answer that the cancelled upload was waiting for. The check on a.txt further
  // down shows that this late answer doesn't bring the chip back.
  extraction.resolve({ text_content: 'a' });
  await pick(new File(['b'], 'b.txt'), new File(['c'], 'c.exe'));
  await expect.element(refusals.getByText('c.exe')).toBeVisible();
  await expect.element(chip('b.txt')).toBeVisible();
  expect(chip('a.txt').elements()).toEqual([]);
  await pick(...Array.from({ length: 11 }, (_, index) => new File(['d'], `${index}.txt`)));
  await expect.element(refusals.getByText(/up to 10 files at a time/)).toBeVisible();
  // One piece for a.txt and one for b.txt. Neither c.exe nor any of the eleven files was sent: a
  // selection over the limit is refused whole, not cut down to ten.
  expect(chunks).toHaveLength(2);
});

it('two files of one name are told apart', async () => {
  await openChat();
  extraction.resolve({ text_content: 'a' });
  await pick(new File(['log'], 'log.txt'));
  await expect.element(chip('log.txt')).toBeVisible();
  // The content differs as well as the moment, so this is another file and not the same one picked
  // again.
  await pick(new File(['later'], 'log.txt'));
  await expect.element(chip('log (2).txt')).toBeVisible();
});

it('found documents and the links of a stack go with the question', async () => {
  await openChat();
  await page.getByRole('button', { name: 'Add sources' }).click();
  await page.getByRole('menuitem', { name: 'Add sources' }).click();
  // The exact match keeps the label "Search tabs" from being found too.
  await expect.element(page.getByLabelText('Search', { exact: true })).toHaveFocus();
  await userEvent.keyboard('tide');
  await expect
    .element(page.getByRole('option', { name: /Tide map/ }))
    .toHaveAttribute('aria-disabled', 'true');
  await expect.element(page.getByRole('option', { name: /Tide plan/ })).toBeVisible();
  // Takes the first hit that can be chosen without leaving the search field.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('1 source')).toBeVisible();
  await userEvent.keyboard('map');
  // The value is "map" and not "tidemap": after a choice, new typing replaces the old search.
  await expect.element(page.getByLabelText('Search', { exact: true })).toHaveValue('map');
  await page.getByRole('button', { name: 'Tabs' }).click();
  await page.getByLabelText('Search tabs').fill('weather');
  await page.getByRole('menuitemcheckbox', { name: /Weather/ }).click();
  await expect.element(page.getByRole('button', { name: 'Tabs 1' })).toBeVisible();
  // Closes the menu of tabs only; the dialog has to stay, since Done is pressed next.
  await userEvent.keyboard('{Escape}');
  await page.getByRole('button', { name: 'Done' }).click();

  await page.getByRole('button', { name: 'Add sources' }).click();
  await page.getByRole('menuitem', { name: 'Stacks' }).click();
  await page.getByRole('menuitem', { name: 'Harbor' }).click();
  await expect.element(chip('Harbor')).toBeVisible();
  await field().fill('What is new?');
  // People press it twice.
  await userEvent.keyboard('{Enter}{Enter}');
  // The stack itself isn't sent. Its items are looked up on sending and take its place, so the
  // chip "Harbor" turns into the link "Buoys", after the sources that were attached earlier.
  await expect
    .poll(() => posted[0]?.attachments)
    .toMatchObject([
      { uuid: 'plan', url: 'https://docs.example/plan' },
      { uuid: 'tab-1', url: 'https://weather.example/', body: 'Rain', transient: true },
      { title: 'Buoys', url: 'https://a.example/' },
    ]);
  await expect.poll(() => chip('Harbor').elements()).toEqual([]);
  // The second Enter arrives while the links of the stack are still being fetched and must not
  // send the question again.
  expect(posted).toHaveLength(1);
});

it.each(['{Escape}', '{ArrowDown}{End}{ArrowRight}{Enter}'])(
  'after %s in the menu all that is typed is the question',
  async (keys) => {
    await openChat();
    await page.getByRole('button', { name: 'Add sources' }).click();
    await expect.element(page.getByRole('menuitem', { name: 'Stacks' })).toBeVisible();
    await userEvent.keyboard(keys);
    // Typing starts as soon as the menu has gone. A focus that returned late or to the button
    // would lose the first letters.
    await expect.element(page.getByRole('menu')).not.toBeInTheDocument();
    await userEvent.keyboard('What is new');
    await expect.element(field()).toHaveValue('What is new');
  },
);

it('a question about a stack that was taken away stays, and says why', async () => {
  await openChat();
  await page.getByRole('button', { name: 'Add sources' }).click();
  await page.getByRole('menuitem', { name: 'Stacks' }).click();
  await page.getByRole('menuitem', { name: 'Harbor' }).click();
  await expect.element(chip('Harbor')).toBeVisible();
  // Set after the chip is visible, so the refusal with status 403 comes at sending and not at
  // choosing.
  isStackLost = true;
  await field().fill('What is new?');
  await userEvent.keyboard('{Enter}');
  onTestFinished(() => hideSnackbar());
  await expect
    .poll(() => document.body.textContent)
    .toContain('You no longer have access to “Harbor”');
  // The typed text has to survive the failure, so that the user can drop the stack and ask again.
  expect(document.querySelector('textarea')?.value).toBe('What is new?');
  expect(posted).toEqual([]);
});

it('an added film opens where it says what was looked for, and closes without the sources', async () => {
  const id = await openChat();
  const searchResult = {
    uuid: 'film',
    title: 'Dam',
    file_type_info: { id: 'video' },
    transcript_highlights: { segments: [{ start_time_seconds: 65, text: 'high <em>tide</em>' }] },
  };
  sourcesOf(id).add([{ type: 'vesk_search_result', searchResult }]);
  await page.getByRole('button', { name: 'Add sources' }).click();
  await page.getByRole('menuitem', { name: 'Add sources' }).click();
  // Without the exact match any button with a 1 in its name would do.
  await page.getByRole('button', { name: '1', exact: true }).hover();
  // The segment starts at 65 seconds, which is shown as 1:05.
  await page.getByText('1:05').click();
  const film = page.getByRole('dialog', { name: 'Dam' });
  await expect.element(film).toBeVisible();
  // One Escape closes the topmost dialog only, so the sources are still there to be finished with
  // Done.
  await userEvent.keyboard('{Escape}');
  await expect.element(film).not.toBeInTheDocument();
  await expect.element(page.getByRole('button', { name: 'Done' })).toBeVisible();
});

it('a pasted picture is attached, but not that of a copied table', async () => {
  await openChat();
  const paste = (name: string, texts: Record<string, string>) => {
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File(['x'], name, { type: 'image/png' }));
    for (const [type, text] of Object.entries(texts)) clipboardData.setData(type, text);
    const event = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
    // The result is false when a handler called preventDefault. So true means that the paste was
    // left to the browser as text, and false that the page took the picture.
    return field().element().dispatchEvent(event);
  };
  // Both carry a picture and HTML; the plain text is what sets the copied table apart.
  expect(paste('table.png', { 'text/plain': 'Tide\t3', 'text/html': '<table>' })).toBe(true);
  expect(paste('picture.png', { 'text/html': '<img>' })).toBe(false);
  await expect.element(chip(/^picture.png/)).toBeVisible();
  expect(chip(/^table.png/).elements()).toEqual([]);
});

it('files that are dropped into the dialog are seen, whatever was being searched', async () => {
  await openChat();
  await page.getByRole('button', { name: 'Add sources' }).click();
  await page.getByRole('menuitem', { name: 'Add sources' }).click();
  await page.getByLabelText('Search', { exact: true }).fill('tide');
  await expect.element(page.getByRole('option', { name: /Tide plan/ })).toBeVisible();
  const target = page.getByRole('region', { name: 'Attach sources' }).element();
  const dataTransfer = new DataTransfer();
  dataTransfer.items.add(new File(['x'], 'dropped.txt'));
  // Both events share one DataTransfer and are cancelable, as a drop target has to cancel dragover
  // to accept a drop.
  const move = (type: 'dragover' | 'drop') =>
    target.dispatchEvent(new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true }));
  move('dragover');
  // The hits disappear while the file is still held over the dialog, before it is dropped.
  await expect.poll(() => page.getByRole('option').elements()).toEqual([]);
  move('drop');
  extraction.resolve({ text_content: 'x' });
  await expect.element(page.getByText('1 source')).toBeVisible();
  expect(page.getByRole('option').elements()).toEqual([]);
});

it('single files of a shared folder can be chosen', async () => {
  await openChat();
  await page.getByRole('button', { name: 'Add sources' }).click();
  await page.getByRole('menuitem', { name: 'Add sources' }).click();
  const search = page.getByLabelText('Search', { exact: true });
  await search.fill('tide');
  await expect.element(page.getByRole('option', { name: /Tide fake/ })).toBeVisible();
  // Only one of the two links leads to a folder of ours.
  await page.getByRole('button', { name: 'Explore the folder' }).click();
  const rows = page.getByRole('option');
  const names = () => rows.elements().map(({ textContent }) => textContent);
  // The folder is moved to the front; the files keep the order of the listing.
  await expect.poll(names).toEqual(['More', 'Old.zip', 'New.pdf']);
  await search.fill('new');
  await expect.poll(names).toEqual(['New.pdf']);
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('1 source')).toBeVisible();
  await search.click();
  // The chosen file has left the list and the filter "new" is gone with it, otherwise only New.pdf
  // could match.
  await expect.poll(names).toEqual(['More', 'Old.zip']);
  await page.getByRole('button', { name: 'Back' }).click();
  await expect.element(page.getByRole('option', { name: /Tide plan/ })).toBeVisible();
  // Going back restores the search from before the folder was opened.
  await expect.element(search).toHaveValue('tide');
  await userEvent.keyboard('{Escape}');
  await page.getByRole('button', { name: 'Done' }).click();
  await field().fill('What is new?');
  await userEvent.keyboard('{Enter}');
  // The arrays must be of equal length to match, so this also shows that nothing else was
  // attached.
  await expect.poll(() => posted[0]?.attachments).toMatchObject([{ uuid: 'good' }]);
});

it('files of the cloud storage that can’t be read stay behind', async () => {
  const id = await openChat();
  const file = (name: string) => ({ type: 'kqz_file', fileId: name, name }) as const;
  sourcesOf(id).add([file('good'), file('bad')]);
  // The verdict arrives from the check of the files; waiting for it here ensures that the question
  // is sent with the result known.
  await expect.element(chip('bad')).toHaveAttribute('title', 'bad: Unsupported content type');
  await field().fill('What is in it?');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted[0]?.attachments).toMatchObject([{ uuid: 'good' }]);
});

it('the sources of an older answer can be kept as well', async () => {
  const id = await openChat();
  const answer = (text: string) => {
    const cited = [{ title: text, url: `https://${text}.example/` }];
    const value = { text, cited, context: [] };
    const messageType = { case: 'assistantMessage', value } as const;
    return { id: text, status: 'success', messageType } as const;
  };
  const messages = [answer('old'), answer('new')];
  change(id, { messages, serverConversationId: 'server-1' });
  await page.getByRole('button', { name: 'Save to Stack' }).first().click();
  await expect.poll(() => kept).toMatchObject([{ url: 'https://old.example/' }]);
  const save = page.getByRole('button', { name: 'Save to Stack' });
  await expect.element(page.getByRole('button', { name: 'Open Stack' })).toBeVisible();
  // Two answers had a button each. The older one now offers to open the stack, which leaves one.
  expect(save.elements()).toHaveLength(1);

  // Away from the chat, the user deletes the stack.
  change(id, { messages: [] });
  await expect.poll(() => save.elements()).toEqual([]);
  change(id, { messages });
  // The new stack is ns-2, but observeStacks lists only ns-1. Once the answers are shown again,
  // both can be saved afresh.
  await expect.poll(() => save.elements()).toHaveLength(2);
});
