/*
 * Runs the viewer's queries against stubbed answers in a browser, to check what is asked for, what
 * stays in the cache and what counts as a failure. Most tests stand in for `fetch`, for the API
 * client or for both, and then look at the list of addresses asked or at the cached data. They
 * share one query client, so each has to leave it empty for the next.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { PreviewRecord } from '#api/records/preview.ts';
import { createPreviewKey } from '../state/preview-key.ts';
import { flattenArchiveTree } from './archive-contents-query.ts';
import { changeToUnlocked, forgetAfterLook } from './cached-preview.ts';
import { contentFetcher } from './content-fetcher.ts';
import { documentPagesQuery } from './document-pages-query.ts';
import { PreviewFetchStatus } from './fetch-outcome.ts';
import { previewDataQuery } from './preview-data-query.ts';
import { rewritePreviewUrlsForProxy } from './preview-proxy.ts';
import { refreshDocWithPassword } from './refresh-doc-with-password.ts';
import { textFileQuery } from './text-file-query.ts';
import { useFetchAllPageData } from './use-document-pages.ts';
import { createApiV2ClientShim, type ViewerApi } from './viewer-api.ts';
import { viewerQueryClient } from './viewer-query.ts';

// Some tests use the same file, such as "id:report": without this, one would find the contents
// that another had cached.
afterEach(() => {
  viewerQueryClient.clear();
  vi.unstubAllGlobals();
});

/**
 * Stands in for `fetch` until the test ends. The list that it gives back grows with each call, so
 * it can be read after the queries have run.
 */
function answerFetches(answer: (address: string) => Response) {
  const asked: string[] = [];
  vi.stubGlobal('fetch', async (address: string) => {
    asked.push(address);
    return answer(address);
  });
  return asked;
}

test('who reads on after an hour gets new addresses', async () => {
  const file = { url: 'https://www.havlund.example/shared/fi/a/Notes.txt' };
  let addresses = 0;
  const api: ViewerApi = {
    ...createApiV2ClientShim(true),
    async previewsGetPreviewDataBatch() {
      addresses += 1;
      const preview_url = `https://cloud.example/${addresses}`;
      return { results: [{ preview: { preview_url, content: { '.tag': 'text' } } }] };
    },
  };
  // Only the first address has ended. 404 is among the statuses for which a content query renews
  // the preview and reads once more, so the stub above is asked again and gives address 2.
  const asked = answerFetches((address) =>
    address.endsWith('/1') ? new Response('', { status: 404 }) : new Response('Hello'),
  );
  const { preview = {} } = await previewDataQuery.fetchQuery({ file, api });
  const previewKey = createPreviewKey(file);
  const bytes = await textFileQuery.fetchQuery({ previewKey, previewMetadata: preview });
  expect(new TextDecoder().decode(bytes)).toBe('Hello');
  expect(asked).toEqual(['https://cloud.example/1', 'https://cloud.example/2']);
});

test('a document that was unlocked stays so when its addresses are renewed', async () => {
  const file = { url: 'https://www.havlund.example/shared/fi/a/Salaries.pdf' };
  const refresh_url = 'https://cloud.example/unlock';
  const content = { '.tag': 'ssr_doc' as const, refresh_url, image_url_tmpl: 'locked' };
  const api: ViewerApi = {
    ...createApiV2ClientShim(true),
    previewsGetPreviewDataBatch: async () => ({ results: [{ preview: { content } }] }),
  };
  // Each unlocking adds a body, and its count goes into the picture's address: "open 1" is from
  // the reader's password, "open 2" from the renewal.
  const bodies: unknown[] = [];
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
    bodies.push(body);
    return Response.json({ text: 'text', image: `open ${bodies.length}`, refresh: refresh_url });
  });
  await previewDataQuery.fetchQuery({ file, api });
  const { data: preview = {} } = await refreshDocWithPassword({ content }, 'harbour');
  changeToUnlocked(createPreviewKey(file), { preview, password: 'harbour' });
  // With a stale time of 0 the cached answer doesn't count as fresh, so the cloud is asked again.
  // It still answers "locked"; the query takes the password from its own cached data and unlocks
  // the document once more.
  await previewDataQuery.fetchQuery({ file, api }, { staleTime: 0 });
  const renewed = previewDataQuery.getQueryData({ file, api })?.preview?.content;
  expect(renewed).toMatchObject({ image_url_tmpl: 'open 2' });
  expect(bodies).toEqual(Array(2).fill('{"password":"harbour"}'));
});

test('a file that was written anew is read anew by those who come back later, not while they look', async () => {
  const file = { url: 'https://www.havlund.example/shared/fi/a/Notes.txt' };
  const previewKey = createPreviewKey(file);
  let text = 'Monday';
  const preview: PreviewRecord = {
    preview_url: 'https://cloud.example/a',
    content: { '.tag': 'text' },
  };
  const api: ViewerApi = {
    ...createApiV2ClientShim(true),
    previewsGetPreviewDataBatch: async () => ({ results: [{ preview }] }),
  };
  answerFetches(() => new Response(text));
  const read = async () =>
    new TextDecoder().decode(
      await textFileQuery.fetchQuery({ previewKey, previewMetadata: preview }),
    );
  // A mounted hook is what makes the file count as being looked at.
  const look = await renderHook(() => previewDataQuery.useQuery({ file, api }));
  await expect.poll(() => look.result.current.data).toBeDefined();
  expect(await read()).toBe('Monday');

  text = 'Tuesday';
  // The server already has "Tuesday", but the hook is still mounted: nothing is forgotten, and the
  // text comes from the cache.
  await forgetAfterLook(previewKey, 0);
  expect(await read()).toBe('Monday');
  await look.unmount();
  // Now nobody looks, so both the preview data and the text are dropped, and the next read goes to
  // the server.
  await forgetAfterLook(previewKey, 0);
  expect(previewDataQuery.getQueryData({ file, api })).toBeUndefined();
  expect(await read()).toBe('Tuesday');
});

test('contents that never come are a failure in the end', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // Settles only when the signal is aborted, as a server that never answers would.
  const silence = async (_: string, { signal }: { signal: AbortSignal }) =>
    new Promise<Response>((_, reject) => {
      signal.addEventListener('abort', () => reject(signal.reason));
    });
  vi.stubGlobal('fetch', silence);
  // Not awaited here: it can't settle before the clock below is moved by the 60,000 milliseconds
  // that an answer may take to begin.
  const outcome = contentFetcher.fetchText('https://cloud.example/a');
  await vi.advanceTimersByTimeAsync(60_000);
  expect((await outcome).error?.statusCode).toBe(PreviewFetchStatus.NoResponse);
});

/**
 * The pictures are data addresses, so those that the first chunk loads on the side need no server.
 */
const documentPreview: PreviewRecord = {
  content: {
    '.tag': 'ssr_doc',
    text_url_tmpl: 'https://cloud.example/text?from={start}&to={end}&all={metadata}',
    image_url_tmpl: 'data:image/png;base64,{page}',
  },
};

test('the rest of a document is asked for at once, and kept in parts', async () => {
  const previewKey = createPreviewKey({ file_id: 'id:report' });
  const argument = { previewKey, previewMetadata: documentPreview };
  const asked = answerFetches((address) => {
    const from = Number(new URL(address).searchParams.get('from'));
    const to = Number(new URL(address).searchParams.get('to'));
    const pages = Array.from({ length: to - from }, (_, place) => [
      from + place,
      [{ t: `Page ${from + place}`, r: [0, 0, 1, 1] }],
    ]);
    // The chunk that starts at page 0 fails without metadata; later chunks pass over it.
    return Response.json({
      metadata: { page_count: 50, dimensions: [] },
      text: { pages: Object.fromEntries(pages) },
    });
  });
  await documentPagesQuery.fetchQuery({ ...argument, pageRange: [0, 20] });
  const { result } = await renderHook(() => useFetchAllPageData(previewKey, documentPreview, 50));
  await result.current();
  // One request covers pages 20 to 49 instead of one for each chunk. Metadata is asked for only
  // with page 0.
  expect(asked.map((address) => new URL(address).search)).toEqual([
    '?from=0&to=20&all=1',
    '?from=20&to=50&all=0',
  ]);
  // The key holds only the first page of the range, so [40, 60] finds the last part although the
  // document ends at 50. That part has 50 - 40 = 10 pages.
  const last = documentPagesQuery.getQueryData({ ...argument, pageRange: [40, 60] });
  expect(last?.pageData.text.map((boxes) => boxes?.[0]?.t)).toEqual(
    Array.from({ length: 10 }, (_, place) => `Page ${40 + place}`),
  );
});

test('pages of a document that was written anew never mix with those from before', async () => {
  const previewKey = createPreviewKey({ file_id: 'id:report' });
  let title = 'Old';
  answerFetches(() =>
    Response.json({ metadata: {}, text: { pages: { 0: [{ t: title, r: [0, 0, 1, 1] }] } } }),
  );
  const read = async (size: number) => {
    const previewMetadata = { ...documentPreview, size };
    const argument = { previewKey, previewMetadata, pageRange: [0, 20] } as const;
    const { pageData } = await documentPagesQuery.fetchQuery(argument);
    return pageData.text[0]?.[0]?.t;
  };
  expect(await read(1000)).toBe('Old');
  title = 'New';
  // The size is part of the key. At 1000 the cached "Old" is found although the server has
  // changed; 1001 is a new key, so it's fetched.
  expect([await read(1000), await read(1001)]).toEqual(['Old', 'New']);
});

test('a locked document is no failure, but a wrong sign for one is', async () => {
  const previewKey = createPreviewKey({ file_id: 'id:locked' });
  const argument = { previewKey, previewMetadata: documentPreview, pageRange: [0, 20] as const };
  let sign = '1';
  answerFetches(
    () => new Response('', { status: 403, headers: { 'x-havlund-pdf-password-needed': sign } }),
  );
  // Calling `queryFn` itself goes past the cache, so the second call below can't be given the
  // first one's result.
  const { metadata } = await documentPagesQuery.queryFn(argument);
  expect(metadata).toMatchObject({ needsPassword: true, pageCount: 0 });
  // Only "1" marks a locked document. With any other value the plain 403 stays, and the query
  // fails with it.
  sign = 'true';
  await expect(documentPagesQuery.queryFn(argument)).rejects.toMatchObject({ statusCode: 403 });
  expect(PreviewFetchStatus.PasswordProtected).not.toBe(403);
});

// The same file stands in the root and in "docs", so its path must come from where it stands. The
// root's own path is "", and the size turns from text into a number.
test('an archive is a map of paths', () => {
  const file = { name: 'a.txt', isDir: false, size: '12' };
  const docs = { name: 'docs', isDir: true, children: [file] };
  const entries = flattenArchiveTree({ name: '/', isDir: true, children: [docs, file] });
  expect([...entries.keys()].sort()).toEqual(['', '/a.txt', '/docs', '/docs/a.txt']);
  expect(entries.get('/docs/a.txt')).toEqual({ isDir: false, name: 'a.txt', size: 12 });
});

test('on a development server, contents come through it', () => {
  const preview: PreviewRecord = {
    preview_url: 'https://cloud.example/a',
    content: {
      '.tag': 'image',
      default_src: '',
      src_set: 'https://cloud.example/1 100w, https://cloud.example/2 200w',
    },
  };
  const proxy = 'http://localhost:5000/preview_proxy/https://cloud.example';
  expect(rewritePreviewUrlsForProxy(preview, 'http://localhost:5000')).toEqual({
    preview_url: `${proxy}/a`,
    content: { '.tag': 'image', default_src: '', src_set: `${proxy}/1 100w, ${proxy}/2 200w` },
  });
  // `toBe` asks for the very same object: elsewhere the record isn't even copied.
  expect(rewritePreviewUrlsForProxy(preview, 'http://app.localhost')).toBe(preview);
});
