/*
 * Opens previews as a host would, with its plugins, branding, callbacks and logger, and checks
 * what appears and what the host is told. The helper open feeds one file through a faked batch
 * request, so a test chooses just the preview data and the props. The query client outlives a test
 * and is cleared before each one, as an answer kept for the same file id would otherwise hide the
 * next.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { PreviewRecord } from '#api/records/preview.ts';
import { useLogDurationSinceMark } from '../logging/painting/use-log-duration-since-mark.ts';
import { viewerQueryClient } from '../queries/viewer-query.ts';
import { areCommentsVisibleAtom } from '../state/edit-plugin.ts';
import { renderInViewer, type TestHost } from '../testing/render-in-viewer.tsx';
import { ViewerState } from '../testing/viewer-state.tsx';
import { Preview, type PreviewProps } from './preview.tsx';

beforeEach(() => viewerQueryClient.clear());

const Comment = () => <p>A comment</p>;
const Editor = () => <p>The editor</p>;
const Logo = () => <p>Our logo</p>;

async function open(
  fileName: string,
  preview: PreviewRecord,
  given: PreviewProps,
  host?: TestHost,
) {
  const file = { file_id: 'id:1', name: fileName };
  const link = {
    url: `https://www.havlund.example/shared/fi/a/${fileName}`,
    displayName: fileName,
  };
  // The given props come after the comment plugin, so a test can replace it. The given host
  // settings come before the api, which stays the fake one.
  return renderInViewer(
    <>
      <ViewerState of={areCommentsVisibleAtom} is={true} />
      <Preview sharedLinkInfo={link} commentPlugin={{ layerUI: { Layer: Comment } }} {...given} />
    </>,
    {
      ...host,
      api: {
        previewsGetPreviewDataBatch: async () => ({ results: [{ file, file_size: 9, preview }] }),
      },
    },
  );
}

test('over a picture lie the comments of a host, or its editor when the address asks for it', async () => {
  // The picture is part of its own address and needs no server. Its 40 by 30 pixels agree with the
  // dimensions given below.
  const source = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"/>')}`;
  const content = { '.tag': 'image' as const, default_src: source, full_size_src: source };
  const log = vi.fn();
  await open(
    'Pier.svg',
    { content, dimensions: { width: 40, height: 30 } },
    {
      editors: { photo_edit_plugin: { editUI: true, layerUI: { Layer: Editor } } },
      renderOverlay: () => <p>A mark</p>,
    },
    { logger: { log } },
  );
  await expect.element(page.getByText('A comment')).toBeInTheDocument();
  await expect.element(page.getByText('A mark')).toBeInTheDocument();
  // This is set up before the address changes, so that it runs even if a check fails. A blank
  // resolves to the address without its fragment, while an empty string would leave "#edit" in
  // place for later tests.
  onTestFinished(() => history.replaceState(null, '', ' '));
  location.hash = '#edit';
  await expect.element(page.getByText('The editor')).toBeInTheDocument();
  await expect.element(page.getByText('A comment')).not.toBeInTheDocument();
  // The action is in the third argument of a log call. Other calls may come before this one, so
  // it's searched for instead of expected at a fixed position.
  const told = log.mock.calls.find(([, , { action }]) => action === 'edit_image_attempt');
  expect(told?.[2]).toMatchObject({ context: 'post_download_edit_modal', entryAction: 'adjust' });
});

test('the pages of a document tell a host what it wants to know', async () => {
  const answer = {
    metadata: { page_count: 2, dimensions: [0, 1].map(() => [600, 800]) },
    text: {},
  };
  // Every fetch gets the same data of two pages, 600 by 800 each. There are no pictures behind the
  // page addresses, which is what makes the first page, with index 0, report its failure.
  vi.stubGlobal('fetch', async () => Response.json(answer));
  onTestFinished(() => void vi.unstubAllGlobals());
  const at = 'https://cloud.example/missing';
  const content = { '.tag': 'ssr_doc' as const, text_url_tmpl: at, image_url_tmpl: `${at}?{page}` };
  const onPageImageError = vi.fn();
  const branding = { brandingLogoAndSocials: Logo };
  const given = { callbacks: { onPageImageError }, branding };
  const view = await open('Plan.pptx', { content }, given, { featureConfig: { mobile_web: true } });
  await expect.element(page.getByText('1 / 2')).toBeVisible();
  await vi.waitFor(() => expect(onPageImageError).toHaveBeenCalledWith(0, 'error_load'));
  // The same file is opened a second time, now without the mobile_web setting. The first view and
  // its cached answers have to go first, or the logo might be looked for among leftovers.
  await view.unmount();
  viewerQueryClient.clear();
  await open('Plan.pptx', { content }, given);
  await expect.element(page.getByText('Our logo')).toBeInTheDocument();
});

const tags = { step: 'open' };

function Step({ isOver }: { isOver: boolean }) {
  useLogDurationSinceMark('test_step', tags, isOver);
  return null;
}

test('a host learns once how long something took since its mark', async () => {
  const logDuration = vi.fn();
  // The mark must exist before the steps are mounted, since the duration is counted from it. Of
  // the three steps two are over, yet only one call may reach the host.
  performance.mark('test_step');
  await renderInViewer(
    <>
      <Step isOver={false} />
      <Step isOver />
      <Step isOver />
    </>,
    { logger: { log: () => {}, logDuration } },
  );
  await vi.waitFor(() => expect(logDuration).toHaveBeenCalledOnce());
  expect(logDuration.mock.calls[0]?.[0]).toMatchObject({ eventName: 'test_step', tags });
});
