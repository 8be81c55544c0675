/*
 * Exercises the image search in a real browser, from choosing a file to the address and router
 * state it leads to. One in-memory router holds the controls, a button for attached files and an
 * output that shows the current place, and most checks read that output. The cloud's upload is a
 * single mock that is reset before each test, while the atoms belong to the module and outlast a
 * test. The last two tests need none of this: they call the shrinking and the carry-over directly.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { atom, getDefaultStore, useAtomValue } from 'jotai';
import { Link, MemoryRouter, Route, Routes, useLocation } from 'react-router';
import { NEVER } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { PendingUpload } from '#chat-model/attachment-rules.ts';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { parseSearchPageParams } from '#typeahead/search-filters/search-page-url.ts';
import { getImageSearchCarryOver } from '#typeahead/search-filters/searched-image.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { Omnibox } from '#ui/features/omnibox/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { ImageSearchControls, useImageSimilarityRow } from './entry.ts';
import { compressImageUnderLimit } from './images/compress-image.ts';
import { isUploadingAtom } from './search/use-image-query-upload.ts';

/**
 * Typed by the picture's bytes alone, so that a test can tell by their number which file was sent.
 */
const upload = vi.fn<(argument: { image_data: Uint8Array }) => Promise<object>>();
const main = startTestProcess();
main.provide('hvk-api', { fetchUploadQueryImage: upload as never });
main.provide('product-logging', { reportQepEvent: async (event) => event });
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [
    {
      featureName: 'vesk_2026_04_14_image_similarity_search',
      source: 'experiment_kit',
      value: true,
    },
  ],
  // Emits nothing and never completes, so no later change of a flag reaches the tests.
  listenForFeatures: () => NEVER,
});

/** Noise can't be made much smaller, except by leaving some of it out. */
async function createPicture(width: number, type = 'image/png'): Promise<File> {
  const canvas = new OffscreenCanvas(width, width);
  const context = canvas.getContext('2d');
  const pixels = new ImageData(width, width);
  // getRandomValues refuses more than 65,536 bytes at a time. A picture 400 wide has 400 × 400 × 4
  // = 640,000 bytes and takes ten calls; subarray cuts the last one short at the end.
  for (let start = 0; start < pixels.data.length; start += 65_536) {
    crypto.getRandomValues(pixels.data.subarray(start, start + 65_536));
  }
  context?.putImageData(pixels, 0, 0);
  return new File([await canvas.convertToBlob({ type })], 'river.png', { type });
}

/**
 * An output element has the role of a status, by which it is found below. The state passes through
 * JSON, so fields that are undefined disappear from it.
 */
function Place() {
  const { pathname, search, state } = useLocation();
  return <output data-state={JSON.stringify(state)}>{pathname + search}</output>;
}

const uploadsAtom = atom<readonly PendingUpload[]>([]);
const sourcesAtom = atom<readonly ChatSource[]>([]);

/**
 * The progress bar tells how many uploads have been rendered, which lets a test wait until the
 * hook has been given them.
 */
function Attached() {
  const sources = useAtomValue(sourcesAtom);
  const pendingUploads = useAtomValue(uploadsAtom);
  const createResult = useImageSimilarityRow({ sources, pendingUploads });
  return (
    <>
      <progress value={pendingUploads.length} max={2} />
      {createResult && (
        <button type="button" onClick={() => void createResult('').launchResult?.('click')}>
          Search
        </button>
      )}
    </>
  );
}

const place = page.getByRole('status');
/**
 * Reads the attribute anew at each call, so it can be polled; a place without state gives null.
 */
const stateOfPlace = () => JSON.parse(place.element().getAttribute('data-state') ?? 'null');

beforeEach(async () => {
  // The reset also drops the answers that a test set for itself, such as a rejection, before the
  // usual one is put back.
  upload.mockReset().mockResolvedValue({ query_image_embedding: [1, 2] });
  await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <MemoryRouter initialEntries={['/search_results?q=river']}>
        <Routes>
          <Route
            path="/search_results"
            element={
              <ImageSearchControls omnibox={{ typeahead: { text: 'river in:slack' } } as Omnibox} />
            }
          />
          <Route path="*" element={null} />
        </Routes>
        <Link to="/chat">Chat</Link>
        <Attached />
        <Place />
      </MemoryRouter>
    </QueryClientProvider>,
  );
});

/**
 * The hidden input and the button share this label. The input comes first in the markup, and only
 * it can take a file.
 */
const choose = (file: File) => page.getByLabelText('Find similar images').first().upload(file);

test('a chosen picture is searched for with the text, and stands in the field until it is cleared', async () => {
  const picture = await createPicture(40);
  await choose(picture);
  // The omnibox holds "river in:slack". That the filters follow right after "river" shows that the
  // operator was taken out.
  await expect.poll(() => place.element().textContent).toContain('?q=river&filters=');
  // Only pictures: a document may have one that looks like it.
  const { searchParams } = new URL(place.element().textContent, location.origin);
  // Arrays must agree in length here, so a second filter would fail the test.
  expect(parseSearchPageParams(searchParams).filters).toMatchObject([
    { type: 'contentType', parameters: { key: 'image' } },
  ]);
  expect(stateOfPlace()).toMatchObject({
    imageFileName: 'river.png',
    imagePreviewUrl: expect.stringMatching(/^data:image/),
    queryImageEmbedding: [1, 2],
  });
  // 40 × 40 pixels are far below the limit, so the file is sent byte for byte.
  expect(upload.mock.lastCall?.[0].image_data.length).toBe(picture.size);
  const before = stateOfPlace().querySubmissionTimestamp;

  await expect.element(page.getByText('river.png')).toBeVisible();
  // The key goes to whatever has the focus, so the chip needs it first.
  (page.getByTitle('river.png').element() as HTMLElement).focus();
  await userEvent.keyboard('{Delete}');
  await expect.element(page.getByText('river.png')).not.toBeInTheDocument();
  // Case is ignored so that queryImageEmbedding counts as well as imageFileName.
  expect(Object.keys(stateOfPlace()).filter((key) => /image/i.test(key))).toEqual([]);
  // Otherwise the page would go on showing what looks like it.
  expect(stateOfPlace().querySubmissionTimestamp).not.toBe(before);
});

test('whoever has left the page before the cloud has looked at the picture stays where they are', async () => {
  // Settled by hand, so that the page is left while the request is still waiting.
  const answer = Promise.withResolvers<object>();
  upload.mockReturnValue(answer.promise);
  await choose(await createPicture(40));
  await expect.poll(() => upload.mock.calls.length).toBe(1);
  await page.getByRole('link', { name: 'Chat' }).click();
  answer.resolve({ query_image_embedding: [1] });
  // Nothing more is under way then.
  await expect.poll(() => getDefaultStore().get(isUploadingAtom)).toBe(false);
  // The flag falls only after the point where processFile would have navigated, so a late jump
  // would show by now.
  await expect.element(place).toHaveTextContent('/chat');
});

test('when the cloud can’t look at it, the user learns that, and no other pictures are shown', async () => {
  upload.mockRejectedValue(new Error('No connection'));
  await choose(await createPicture(40));
  await expect.element(page.getByText('Something went wrong', { exact: false })).toBeVisible();
  // The first entry has no state, and a search would have put one there.
  expect(stateOfPlace()).toBeNull();
});

test('of two files with one name the attached one is searched for', async () => {
  // Noise of 30 and of 50 pixels differs in bytes, and since the names are the same, the size
  // alone tells the files apart.
  const [wanted, other] = [await createPicture(30), await createPicture(50)];
  const store = getDefaultStore();
  const toUpload = (file: File): PendingUpload => ({
    id: String(file.size),
    file,
    progress: 0,
    controller: new AbortController(),
  });
  store.set(uploadsAtom, [wanted, other].map(toUpload));
  // Both uploads must have been rendered before they are removed below: the source that follows
  // has a name and a size, but no content.
  await expect.element(page.getByRole('progressbar')).toHaveAttribute('value', '2');
  const source: ChatSource = {
    type: 'local_file_content',
    uuid: 'a',
    fileName: 'river.png',
    fileSize: wanted.size,
    mimeType: 'image/png',
    content: '',
  };
  store.set(sourcesAtom, [source]);
  store.set(uploadsAtom, []);
  const search = page.getByRole('button', { name: 'Search' });
  await search.click();
  await expect.poll(() => upload.mock.lastCall?.[0].image_data.length).toBe(wanted.size);

  // The cloud knows this one.
  const fileTypeInfo = { id: 'image' } as never;
  const searchResult = { uuid: 'b', title: 'lake.png', fileTypeInfo };
  store.set(sourcesAtom, [{ type: 'tessel_search_result', searchResult }]);
  await search.click();
  await expect.poll(stateOfPlace).toMatchObject({ imageUuid: 'b', imageFileName: 'lake.png' });
  // Still the one call from the first search: a picture with a uuid is searched for without an
  // upload.
  expect(upload).toHaveBeenCalledOnce();
  store.set(sourcesAtom, [source, { type: 'tessel_search_result', searchResult }]);
  // With two sources attached the hook offers no search.
  await expect.element(search).not.toBeInTheDocument();
});

test('too large pictures shrink until they fit, and no further', async () => {
  const picture = await createPicture(400);
  // The limit itself is still allowed, and the very same object comes back.
  expect(await compressImageUnderLimit(picture, picture.size)).toBe(picture);
  // One byte too few forces the first scale: 400 × 0.75 = 300 pixels, as JPEG.
  const smaller = await compressImageUnderLimit(picture, picture.size - 1);
  const bitmap = await createImageBitmap(smaller);
  expect([smaller.type, bitmap.width]).toEqual(['image/jpeg', 300]);
  // Even the smallest scale, 400 × 0.125 = 50 pixels, can't fit into 10 bytes, so the scales run
  // out.
  await expect(compressImageUnderLimit(picture, 10)).rejects.toThrow('Unable to compress');
});

test.each([
  ['image', true],
  ['document', false],
])('with a filter for the type %s the picture goes along: %s', (key, isKept) => {
  const state = { imageUuid: 'a', isSearched: true };
  const kept = getImageSearchCarryOver(state, [
    { type: 'contentType', id: key, parameters: { key } },
  ]);
  expect(kept?.imageUuid).toBe(isKept ? 'a' : undefined);
  // Without a picture there is nothing to carry, even where no filter stands against it.
  expect(getImageSearchCarryOver({ isSearched: true }, [])).toBeUndefined();
});
