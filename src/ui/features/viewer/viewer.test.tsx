/*
 * Runs previews in a browser against a cloud that each test makes up, and checks what the user
 * sees, what the host is told and which events are logged. `openFile` stubs `fetch`, replaces two
 * API methods, mounts the viewer and hands back ways to look at the outcome. The API answers hold
 * addresses made by `at`, and the path of such an address picks a body from `contents`. A path
 * without a body is answered with status 500, which is how several tests bring about a failure.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { PreviewData, PreviewRecord } from '#api/records/preview.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { createFileViewerLogger } from './logging/create-file-viewer-logger.ts';
import { loadViewerIntl } from './messages/load-viewer-intl.ts';
import { Preview } from './preview/preview.tsx';
import { createApiV2ClientShim, type ViewerApi } from './queries/viewer-api.ts';
import { viewerQueryClient } from './queries/viewer-query.ts';
import { FileViewerRoot } from './state/file-viewer-root.tsx';

// The query client outlives a single test, and the tests share one file id: an answer kept from
// one could otherwise serve the next.
beforeEach(() => viewerQueryClient.clear());

/**
 * `answer` is what the API says of the opened file, `inArchive` what it says of files within it,
 * by their path, and `contents` holds the bodies that `fetch` gives, by the path of the address.
 */
interface Cloud {
  answer: () => Promise<PreviewData> | PreviewData;
  inArchive?: Readonly<Record<string, PreviewRecord>>;
  contents?: Readonly<Record<string, string>>;
}

async function openFile(fileName: string, { answer, inArchive = {}, contents = {} }: Cloud) {
  vi.stubGlobal('fetch', async (address: string) => {
    // Looked up at each call, so a test may add a body to `contents` later and the next fetch
    // finds it.
    const body = contents[new URL(address).pathname];
    return body === undefined ? new Response('', { status: 500 }) : new Response(body);
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  const events: QepEvent[] = [];
  const onRenderFailed = vi.fn();
  const apiV2ClientShim: ViewerApi = {
    ...createApiV2ClientShim(true),
    // When `answer` rejects, the whole call rejects, as if the API had failed. An `err` within the
    // answer is still a reply.
    previewsGetPreviewDataBatch: async () => ({ results: [await answer()] }),
    previewsGetArchiveFiles: async ({ subpaths }) => ({
      archive_files: subpaths.map((subpath) => {
        const preview = inArchive[subpath];
        // A path that isn't in `inArchive` gets an entry without a `preview` key, not one that is
        // undefined.
        return { subpath, ...(preview && { preview }) };
      }),
    }),
  };
  const config = {
    apiV2ClientShim,
    logger: createFileViewerLogger(async (event) => events.push(event)),
    intl: await loadViewerIntl('en'),
    optionalIOClients: {
      urlClient: {
        // Only `archive_path` has a value, so an archive opens in its folder `docs` and not at the
        // top.
        getQueryStringParameter: (name: string) => (name === 'archive_path' ? '/docs' : undefined),
        getAllQueryStringParameters: () => ({}),
        setQueryStringParameter: () => {},
        replaceState: () => {},
        onQueryStringParameterChange: () => () => {},
        redirect: () => {},
      },
    },
    featureConfig: { keyboard_shortcuts: false },
    sourceSession: { source_context: 'test' },
    isLoggedIn: true,
  };
  const link = {
    url: `https://www.havlund.example/shared/fi/a/${fileName}`,
    displayName: fileName,
  };
  const callbacks = { onRenderFailed };
  const view = await renderInTheme(
    <div style={{ display: 'flex', height: 600 }}>
      <FileViewerRoot {...config}>
        <Preview sharedLinkInfo={link} callbacks={callbacks} />
      </FileViewerRoot>
    </div>,
  );
  // A function, because events are still being added after `openFile` has returned.
  const outcomes = () =>
    events.map(({ properties = {} }) => [properties.eventState, properties.actionId]);
  return { view, outcomes, onRenderFailed };
}

const file = { file_id: 'id:1' };
const at = (path: string) => `https://cloud.example${path}`;

test('a text is shown, which two events tell', async () => {
  const { view, outcomes } = await openFile('Notes.txt', {
    answer: () => ({
      file,
      file_size: 12,
      preview: { preview_url: at('/text'), content: { '.tag': 'text' } },
    }),
    contents: { '/text': 'First line\nSecond line' },
  });
  // Each line is one of its own, with its number.
  await expect.element(page.getByText('Second line', { exact: true })).toBeVisible();
  // Unmounted before the events are read, so that one logged on closing would be counted too and
  // land in `others`.
  await view.unmount();
  const [start, success, ...others] = outcomes();
  expect([start?.[0], success?.[0], others]).toEqual(['start', 'success', []]);
  expect(start?.[1]).toBe(success?.[1]);
});

// The last column lists the states of all events, in order. The first two answers name no file,
// and nothing is logged for them. `/gone` has no body in `contents`, so fetching it gives status
// 500.
test.each<[string, Cloud['answer'], string, string[]]>([
  ['refuses to answer', () => Promise.reject(new Error('No')), 'previews_data_api_failure', []],
  ['has no such file', () => ({ err: { '.tag': 'not_found' } }), 'file_not_provided', []],
  [
    'can do nothing with the file',
    () => ({ file, file_size: 1, err: { '.tag': 'unsupported_file_error' } }),
    'unsupported_preview_type',
    ['start', 'rejected'],
  ],
  [
    'gives an address without a file',
    () => ({
      file,
      file_size: 1,
      preview: { preview_url: at('/gone'), content: { '.tag': 'text' } },
    }),
    'calvero_data_fetch_failure',
    ['start', 'failed'],
  ],
])('the host hears when the cloud %s', async (_, answer, type, told) => {
  const { view, outcomes, onRenderFailed } = await openFile('Notes.txt', { answer });
  await vi.waitFor(() => expect(onRenderFailed).toHaveBeenCalled(), { timeout: 20_000 });
  expect(onRenderFailed.mock.calls[0]?.[0]).toMatchObject({ type });
  await view.unmount();
  expect(outcomes().map(([state]) => state)).toEqual(told);
});

// In the first row the stub has a body for the picture's path, with status 200, that is no
// picture. In the second it has none and answers 500. The host must be told a different type for
// each.
test.each<[string, Record<string, string>, string]>([
  ['arrives and is none', { '/a.jpg': 'Not found, says a proxy' }, 'file_damaged'],
  ['does not arrive', {}, 'unknown'],
])('the host hears of a picture that %s', async (_, contents, type) => {
  const content = {
    '.tag': 'image',
    default_src: at('/a.jpg'),
    full_size_src: at('/a.jpg'),
  } as const;
  const answer = () => ({ file, file_size: 9, preview: { content } });
  const { onRenderFailed } = await openFile('Photo.jpg', { answer, contents });
  await vi.waitFor(() => expect(onRenderFailed).toHaveBeenCalled(), { timeout: 20_000 });
  expect(onRenderFailed.mock.calls[0]?.[0]).toMatchObject({ type });
});

// The table has markup but no row: a file counts as empty by what there is to show, not by its
// number of bytes.
test.each([
  ['Notes.txt', 'text', ''],
  ['Prices.csv', 'excel', '<table></table>'],
] as const)('%s says that it is empty', async (name, tag, text) => {
  const preview = { preview_url: at('/empty'), content: { '.tag': tag } };
  await openFile(name, {
    answer: () => ({ file, file_size: 0, preview }),
    contents: { '/empty': text },
  });
  await expect.element(page.getByText('This file is empty')).toBeVisible();
});

/**
 * One page of 600 by 800 with a single piece of text, served as JSON at `/p`.
 */
const pages = {
  metadata: { page_count: 1, dimensions: [[600, 800]] },
  text: { pages: { 0: [{ t: 'The harbour plan', r: [50, 700, 200, 20], h: 20 }] } },
};

test.each<[string, string, PreviewRecord, string]>([
  [
    'its pages',
    'Plan.scrivo',
    { content: { '.tag': 'cloud_doc', text_url_tmpl: at('/p'), image_url_tmpl: at('/p') } },
    'The harbour plan',
  ],
  [
    'the way to it, without pages',
    'Plan.gdoc',
    { content: { '.tag': 'cloud_doc', exit_url: at('/edit') } },
    at('/edit'),
  ],
])('a document that is written in a browser shows %s', async (_, name, preview, text) => {
  const answer = () => ({ file, file_size: 9, preview });
  // Both templates lead to `/p`, so a request for the picture would get this JSON as well. The
  // text therefore only has to be in the document, not visible.
  await openFile(name, { answer, contents: { '/p': JSON.stringify(pages) } });
  await expect.element(page.getByText(text)).toBeInTheDocument();
});

test('an archive stays open when one of its files cannot be shown', async () => {
  const entry = (name: string) => ({ name, isDir: false, size: 9 });
  const docs = { name: 'docs', isDir: true, children: [entry('a.txt'), entry('Old.zip')] };
  const tree = JSON.stringify({ name: '/', isDir: true, children: [entry('1.txt'), docs] });
  // Holds neither `/a` nor `/old`, so fetching either of these two files gives status 500.
  const contents: Record<string, string> = { '/tree': tree };
  const { onRenderFailed } = await openFile('All.zip', {
    answer: () => ({
      file,
      file_size: 99,
      preview: { preview_url: at('/tree'), content: { '.tag': 'archive' } },
    }),
    inArchive: {
      '/docs/a.txt': { preview_url: at('/a'), content: { '.tag': 'text' } },
      '/docs/Old.zip': { preview_url: at('/old'), content: { '.tag': 'archive' } },
    },
    contents,
  });
  // The address has led into the folder.
  await page.getByText('a.txt').click();
  await expect.element(page.getByRole('alert'), { timeout: 20_000 }).toBeVisible();
  // Another look at the file is another try.
  contents['/a'] = 'In the archive';
  // Looked for within the navigation, which leads back to the list of the folder while a file is
  // open.
  await page.getByRole('navigation').getByText('docs').click();
  await page.getByText('a.txt').click();
  await expect.element(page.getByText('In the archive')).toBeVisible();
  await page.getByRole('navigation').getByText('docs').click();
  await page.getByText('Old.zip').click();
  await expect.element(page.getByRole('alert')).toBeVisible();
  await page.getByRole('navigation').getByText('All.zip').click();
  // What was clicked is gone: the keyboard is where the user comes from.
  await expect.element(page.getByRole('row', { name: 'docs' })).toHaveFocus();
  // Failures of files within the archive stay in the viewer as alerts. The host opened `All.zip`,
  // which could be shown, so it hears of none.
  expect(onRenderFailed).not.toHaveBeenCalled();
});
