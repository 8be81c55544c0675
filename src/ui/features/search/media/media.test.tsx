/*
 * Runs the results page in a browser against provided services and checks how pictures and films
 * behave there. A test opens a page, waits until its search has been recorded in the shared
 * searches array, and then pushes a batch of results into that search by hand. After that it acts
 * as a user would, with clicks and keys, and looks at the dialog, the focus or the recorded calls.
 * The arrays and the similar pictures are module state, so afterEach has to reset what the next
 * test would otherwise inherit.
 */
import { afterEach, expect, it, onTestFinished, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { buildSettings } from '#runtime/build-settings.ts';
import { getEnvironmentContext, setEnvironmentContext } from '#runtime/environment.ts';
import type { FoundResult } from '#services/search/contract.ts';
import { searchDriver } from '../driver/use-search-context.ts';
import {
  foundBatch,
  foundResult,
  openResultsPage,
  provideSearchServices,
} from '../testing/open-results-page.tsx';

/**
 * The two names are the features that MultimediaResultItem asks for: without the first it has no
 * chapters, without the second no menu of duplicates.
 */
const { others, searches, opened } = provideSearchServices([
  'vesk_2026_01_20_episodic_video_summaries',
  'vesk_2026_05_11_group_similar_images',
]);
/**
 * The preview for whatever picture is asked for. Its type is GIF, which is why the test of saving
 * expects the name Site.gif for a result called Site.
 */
const dot = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
/**
 * Read anew at each fetchSearchResults call, so a test may assign it after the services were
 * provided, but must do so before the page asks for similar pictures.
 */
let similar: FoundResult[] = [];
// The two episodes meet at 60 seconds and end at 90, so a moment such as 65 falls into the second
// one, "The plan".
others.provide('hvk-api', {
  fetchMultimediaPreview: async () => dot,
  fetchSearchResults: async () => ({ results: similar, blockRankedResults: [] }) as never,
  fetchVideoFullSummary: async () => ({
    videoLevelSummary: {},
    episodeSummaries: [
      { episodeIndex: 0, startTime: 0, endTime: 60, fullSummaryText: 'Greetings', visuals: [] },
      { episodeIndex: 1, startTime: 60, endTime: 90, fullSummaryText: 'The plan', visuals: [] },
    ],
  }),
  callApiV2: (async (route: string) => {
    if (route === 'sharingReceivingGenerateDownloadUrl') return { download_url: '/files/film' };
    // Other routes get an empty list. The lookup of link previews in the duplicates menu ends here
    // too, and so finds no addresses.
    return { results: [] };
  }) as never,
});
// The line starts at 65 seconds, the same moment as the highlighted segment of Review.mp4 below.
others.provide('transcripts', {
  fetchTranscriptFromNzq: async () => [
    { startTimeSeconds: 65, endTimeSeconds: 70, text: 'This is our plan', source: 'nzq' },
  ],
});
// The array is emptied in place, because the provided services and the tests hold the same one.
// With an old entry left, searches[0] would be the search of an earlier test.
afterEach(() => {
  searchDriver.stop();
  searches.length = 0;
  similar = [];
});

/**
 * Builds the address of a page with one content type filter. For "video" both the id and the key
 * parameter are "video", and the JSON is encoded because it stands in a query string.
 */
const mediaPage = (type: string) => {
  const filters = [{ id: type, type: 'contentType', parameters: { key: type } }];
  return `/search_results?q=plan&filters=${encodeURIComponent(JSON.stringify(filters))}`;
};

it('the arrows lead through the pictures among the rows', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  // Without this wait the optional chaining on searches[0] would silently skip the batch, and the
  // test would fail later for a reason that is hard to see.
  await expect.poll(() => searches.length).toBe(1);
  const blockRankedResults = ['One.png', 'Two.png'].map((title) =>
    foundResult(title, { previewUrl: 'https://previews.example/1', fileTypeInfo: { id: 'image' } }),
  );
  const rows = ['A', 'B', 'C', 'D'].map((title) => foundResult(title));
  searches[0]?.batches.next(foundBatch(rows, { blockRankedResults }));
  // The match is exact because a name of one letter would otherwise fit any link that contains it.
  const row = (name: string) => screen.getByRole('link', { name, exact: true });
  await expect.element(row('D')).toBeVisible();
  row('C').element().focus();
  // The pictures stand between C and D. Down goes from C to One.png, right to Two.png, and down
  // again leaves the pictures for D.
  await userEvent.keyboard('{ArrowDown}{ArrowRight}{ArrowDown}');
  await expect.element(row('D')).toHaveFocus();
  await userEvent.keyboard('{ArrowUp}');
  // Going up from D reaches the nearest picture, Two.png, and not the first of the block.
  await expect.element(screen.getByRole('button', { name: /^Two.png/ })).toHaveFocus();
});

it('pictures and films open large, with what is said in them beside it', async () => {
  const { screen } = await openResultsPage(mediaPage('video'));
  await expect.poll(() => searches.length).toBe(1);
  const previewUrl = 'https://previews.example/1';
  searches[0]?.batches.next(
    foundBatch([
      foundResult('Site.png', { previewUrl, fileTypeInfo: { id: 'image' } }),
      foundResult('Review.mp4', {
        previewUrl,
        fileTypeInfo: { id: 'video' },
        transcriptHighlights: {
          segments: [{ startTimeSeconds: 65, text: 'This is our <em>plan</em>' }],
        },
      }),
    ]),
  );
  await screen.getByRole('button', { name: /^Site.png/ }).click();
  const dialog = screen.getByRole('dialog');
  await expect.element(dialog.getByText('Details')).toBeVisible();
  await userEvent.keyboard('{ArrowRight}');
  // 65 seconds are shown as 1:05. The em tags of the highlight are markup, so they are no part of
  // the button's name.
  await expect.element(dialog.getByRole('button', { name: /1:05 This is our plan/ })).toBeVisible();
  // The words of the search are marked, also where the chapters tell of them.
  await expect.element(dialog.getByText('1 of 2')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog).not.toBeInTheDocument();
});

it('what is shown can be saved: the file itself, or of other apps the picture', async () => {
  const saved: string[] = [];
  // Saving ends in a click on a link. Replacing that click keeps the browser from downloading or
  // leaving the page, and records the file name, protocol and path instead. It has to be a
  // function with its own this, since that is the link.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
    this: HTMLAnchorElement,
  ) {
    saved.push(`${this.download} ${new URL(this.href).protocol}${new URL(this.href).pathname}`);
  });
  onTestFinished(() => void vi.restoreAllMocks());
  const { screen } = await openResultsPage(mediaPage('video'));
  await expect.poll(() => searches.length).toBe(1);
  const previewUrl = 'https://previews.example/1';
  // Only this film gets an address on the configured web host. The one called Elsewhere.mp4 keeps
  // the address that foundResult gives it and is expected to offer no download.
  const shared = `https://${buildSettings.makerWebHost}/shared/fi/abc/Review.mp4`;
  const film = { previewUrl, fileTypeInfo: { id: 'video' } };
  searches[0]?.batches.next(
    foundBatch([
      foundResult('Site', { previewUrl, fileTypeInfo: { id: 'image' } }),
      foundResult('Review.mp4', { ...film, url: shared }),
      foundResult('Elsewhere.mp4', film),
    ]),
  );
  await screen.getByRole('button', { name: /^Site/ }).click();
  const dialog = screen.getByRole('dialog');
  const download = dialog.getByRole('button', { name: 'Download' });
  await download.click();
  // The picture is saved from a blob made in the page. Comparing the whole array also proves that
  // one click saves one file.
  await expect.poll(() => saved).toEqual([expect.stringMatching(/^Site\.gif blob:/)]);
  await dialog.getByRole('button', { name: 'Next' }).click();
  await download.click();
  // The film comes from the address that the mocked route returned. Protocol and path are joined
  // without the host, hence "http:/files/film".
  await expect.poll(() => saved[1]).toMatch(/^Review\.mp4 http:\/files\/film$/);
  await dialog.getByRole('button', { name: 'Next' }).click();
  // The locator is looked up again at each use, so the same constant can tell that the button is
  // gone for the third result.
  await expect.element(download).not.toBeInTheDocument();
  await userEvent.keyboard('{Escape}');
});

it.each([
  ['desktop', 'Dam', (): Promise<void> => userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}')],
  // Going back for real could leave the page of the tests.
  [
    'web',
    'Port',
    async (): Promise<void> => void window.dispatchEvent(new PopStateEvent('popstate')),
  ],
] as const)(
  'on the %s Back leads to the picture from which a similar one was opened',
  async (surface, name, goBack) => {
    // The environment is global to the page. Only the surface is replaced, and the former context
    // is put back when the test ends, whether it passed or not.
    const context = getEnvironmentContext();
    if (!context) throw new Error('The page has no environment');
    setEnvironmentContext({ ...context, surface });
    onTestFinished(() => setEnvironmentContext(context));
    // The mock keeps the history of the test page unchanged and lets the test count the calls: one
    // on the web, none on the desktop.
    const pushState = vi.spyOn(window.history, 'pushState').mockReturnValue();
    onTestFinished(() => pushState.mockRestore());
    const { screen } = await openResultsPage(mediaPage('image'));
    await expect.poll(() => searches.length).toBe(1);
    // Set before the picture is opened, as the dialog may ask for similar ones from then on.
    similar = [foundResult('Twin.png')];
    const previewUrl = 'https://previews.example/1';
    // What looks like the pictures of other tests is known already.
    const picture = foundResult(name, { previewUrl, fileTypeInfo: { id: 'image' } });
    searches[0]?.batches.next(foundBatch([picture]));
    await screen.getByRole('button', { name }).first().click();
    await screen.getByRole('button', { name: /Twin.png/ }).click();
    await expect.element(screen.getByRole('dialog', { name: 'Twin.png' })).toBeVisible();
    expect(pushState).toHaveBeenCalledTimes(surface === 'web' ? 1 : 0);
    await goBack();
    // Found by the name of the first picture, so this proves that Back changed the content from
    // Twin.png and didn't just leave some dialog open.
    const dialog = screen.getByRole('dialog', { name });
    await expect.element(dialog).toBeVisible();
    // Nothing stays over the page to which the mouse leads back, nor over those of other tests.
    if (surface === 'desktop') window.dispatchEvent(new PopStateEvent('popstate'));
    else await userEvent.keyboard('{Escape}');
    await expect.element(dialog).not.toBeInTheDocument();
  },
);

it('in the list a picture tells who changed it last', async () => {
  const { screen } = await openResultsPage(mediaPage('image'));
  await expect.poll(() => searches.length).toBe(1);
  // Both people are given so that the test can tell them apart: the list has to name Bo, who
  // changed it, and not Ada, who made it.
  const people = { creator: { displayName: 'Ada' }, lastModifier: { displayName: 'Bo' } };
  searches[0]?.batches.next(foundBatch([foundResult('Site.png', people)]));
  await screen.getByRole('button', { name: 'List' }).click();
  await expect.element(screen.getByText(/Updated by Bo/).first()).toBeVisible();
});

it('a picture tells of others that look the same, each once and never of itself', async () => {
  const { screen } = await openResultsPage(mediaPage('image'));
  await expect.poll(() => searches.length).toBe(1);
  const picture = foundResult('Site.png', { fileTypeInfo: { id: 'image' } });
  const copy = { uuid: 'copy', title: 'Copy.png', url: 'https://docs.example/copy' };
  // It has another uuid but the address of the picture, so only a comparison of addresses can
  // recognise it. Likewise "again" repeats the address of "copy" under a new uuid. Of three
  // documents one is left, which gives the count of 1.
  const itself = { ...copy, uuid: 'itself', url: picture.url ?? '' };
  const relatedDocuments = [itself, copy, { ...copy, uuid: 'again' }].map((document) => {
    return { ...document, connectorInfo: null, retrieverRecords: [] };
  });
  searches[0]?.batches.next(foundBatch([{ ...picture, relatedDocuments }]));
  await screen.getByRole('button', { name: '1 potential duplicate' }).click();
  await screen.getByRole('button', { name: /Copy.png/ }).click();
  await expect.poll(() => opened).toEqual([copy.url]);
});

it('a picture of this machine opens in its program', async () => {
  const { screen } = await openResultsPage(mediaPage('image'));
  await expect.poll(() => searches.length).toBe(1);
  const recordType = { '.tag': 'vesk_desktop_local_file' };
  const url = '/home/zoe/Okapi.png';
  const desktopLocalFileMetadata = { type: 'png', itemTypes: [], pathSegments: [] };
  const picture = foundResult('Okapi.png', { recordType, url, desktopLocalFileMetadata });
  searches[0]?.batches.next(foundBatch([picture]));
  await screen.getByText('Can’t load preview').click();
  // Asks whether the path is contained, not whether it is the only entry, because afterEach
  // doesn't empty opened.
  await expect.poll(() => opened).toContain(url);
});
