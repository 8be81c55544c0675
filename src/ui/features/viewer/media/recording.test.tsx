import type { ReactNode } from 'react';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { PreviewContent } from '#api/records/preview.ts';
import { hideSnackbar, showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { cloudIsBack$ } from '#ui/page/queries/cloud-is-back.ts';
import { isFullScreenPreviewAtom } from '../controls/tools-state.ts';
import { Preview, type PreviewProps } from '../preview/preview.tsx';
import { viewerQueryClient } from '../queries/viewer-query.ts';
import type { HostClients } from '../state/host-clients.ts';
import { useViewerValue } from '../state/viewer-store.ts';
import { renderInViewer, type TestHost } from '../testing/render-in-viewer.tsx';
import { ViewerState } from '../testing/viewer-state.tsx';
import { clickedTranscriptSegmentAtom, commentThreadsAtom } from './seek/seek-markers-state.ts';

// Each in full: the test server finds files by these texts.
const memoAddress = new URL(
  '../../../../../cloud/files/samples/Recordings/Voice memo from the pier.m4a',
  import.meta.url,
).href;
const clipAddress = new URL(
  '../../../../../cloud/files/samples/Recordings/Narrow clip.mp4',
  import.meta.url,
).href;

/** 26 seconds. */
const memo: PreviewContent = { '.tag': 'audio', transcode_url: memoAddress };

beforeEach(() => viewerQueryClient.clear());

interface Opened extends TestHost {
  content?: PreviewContent;
  hash?: string;
  codec?: string;
  children?: ReactNode;
  props?: PreviewProps;
}

async function openMemo(opened: Opened = {}) {
  const { content = memo, hash = '', codec = 'aac', children, props, api, ...host } = opened;
  const link = { url: `https://www.havlund.example/shared/fi/a/Memo.m4a${hash}` };
  const log = vi.fn();
  await renderInViewer(
    <>
      {children}
      <Preview {...props} sharedLinkInfo={{ ...link, displayName: 'Memo.m4a' }} />
    </>,
    {
      ...host,
      logger: { log },
      api: {
        previewsGetPreviewDataBatch: async () => ({
          results: [
            {
              file: { file_id: 'id:memo', name: 'Memo.m4a' },
              file_size: 110_000,
              preview: { content },
            },
          ],
        }),
        filesGetFileContentMetadata: async () => ({
          metadata: { '.tag': 'audio', duration: 26, codec },
        }),
        mediaAddonGetFeatures: async () => ({}),
        ...api,
      },
    },
  );
  return log;
}

/** What a host's own transcript does. */
function HostTranscript() {
  const clicked = useViewerValue(clickedTranscriptSegmentAtom);
  return <output>{clicked && `Segment ${clicked.segmentIndex}`}</output>;
}

test('the seek bar leads to comments and to what a search has found', async () => {
  const openComment = vi.fn();
  const comments = { threads: [{ id: 'one', timestamp: 20 }], open: openComment };
  const log = await openMemo({
    children: (
      <>
        <HostTranscript />
        <ViewerState of={commentThreadsAtom} is={comments} />
      </>
    ),
    externalTranscriptSearchData: { segments: [{ startTime: 9, endTime: 18 }] },
  });
  const found = page.getByRole('group', { name: 'Transcript search results on seek bar' });
  await found.getByRole('button', { name: 'Transcript search result at 00:09.0' }).click();
  await expect.element(page.getByText('00:09.0 / 00:26.0')).toBeVisible();
  await expect.element(page.getByText('Segment 0')).toBeVisible();
  await page.getByRole('button', { name: 'Open comment 00:20.0' }).click();
  expect(openComment).toHaveBeenCalledWith('one');
  await page.getByRole('button', { name: 'Repeat' }).click();
  const fields = { action: 'repeat', context: 'toolbar', has_transcript_search_matches: 'true' };
  expect(log).toHaveBeenCalledWith('user_action', expect.anything(), fields);
});

test('who clicks a film has the keyboard in it', async () => {
  await openMemo({ content: { '.tag': 'video', transcode_url: clipAddress } });
  await page.getByRole('img', { name: 'Play video' }).click({ force: true });
  await expect.element(page.getByRole('button', { name: 'Pause' })).toBeVisible();
  await userEvent.keyboard(' ');
  await expect.element(page.getByRole('button', { name: 'Play', exact: true })).toBeVisible();
});

test('notices that stay leave the controls free', async () => {
  const { innerWidth, innerHeight } = window;
  onTestFinished(() => page.viewport(innerWidth, innerHeight));
  // As high as the viewer: the controls are at the lower edge.
  await page.viewport(innerWidth, 600);
  await openMemo();
  const controls = page.getByRole('toolbar', { name: 'Playback' });
  await expect.element(controls).toBeVisible();
  showSnackbar({ title: 'Saved', timeoutMs: 0 });
  const notice = page.getByRole('alert').filter({ hasText: 'Saved' });
  await expect.element(notice).toBeVisible();
  const lowerEdge = () => notice.element().getBoundingClientRect().bottom;
  await expect.poll(lowerEdge).toBeLessThan(controls.element().getBoundingClientRect().top);
  hideSnackbar();
});

test('the arrow keys change the speed as soon as its menu is open', async () => {
  await openMemo();
  const speed = page.getByRole('button', { name: 'Speed: 1.0x' });
  await expect.element(speed).toBeVisible();
  (speed.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('slider', { name: 'Speed' })).toHaveFocus();
  await userEvent.keyboard('{ArrowRight}{Escape}');
  await expect.element(page.getByRole('button', { name: 'Speed: 1.1x' })).toHaveFocus();
});

test('on the whole screen the controls leave what plays alone', async () => {
  await openMemo({ children: <ViewerState of={isFullScreenPreviewAtom} is={true} /> });
  await page.getByRole('button', { name: 'Play', exact: true }).click();
  const controls = page.getByRole('toolbar', { name: 'Playback', includeHidden: true });
  await page.getByRole('img', { name: 'Audio waveform' }).click();
  await expect.element(controls).toHaveAttribute('aria-hidden', 'true');
  // A real mouse may take longer to report back than they stay.
  window.dispatchEvent(new MouseEvent('mousemove'));
  await expect.element(controls).not.toHaveAttribute('aria-hidden');
});

test('a link that ends in "#edit" leads into the editor', async () => {
  const log = await openMemo({ hash: '#edit' });
  await expect.element(page.getByRole('slider', { name: /^Maximum trim/ })).toBeVisible();
  const fields = { action: 'edit_start', actionSurface: 'audio_edit', eventState: 'start' };
  expect(log).toHaveBeenCalledWith('user_action', expect.anything(), fields);
});

test('keys and drags that come faster than they are drawn all count', async () => {
  await openMemo({ hash: '#edit' });
  const end = page.getByRole('slider', { name: /^Maximum trim/ });
  await expect.element(end).toBeVisible();
  const handle = end.element();
  const options = { key: 'ArrowLeft', bubbles: true };
  for (let step = 0; step < 3; step += 1) {
    handle.dispatchEvent(new KeyboardEvent('keydown', options));
  }
  await expect.element(end).toHaveAttribute('aria-valuenow', '23');

  const pointer = (type: string, clientX: number) =>
    handle.dispatchEvent(new PointerEvent(type, { clientX, bubbles: true }));
  vi.spyOn(handle, 'setPointerCapture').mockReturnValue();
  pointer('pointerdown', 0);
  pointer('pointermove', -10_000);
  pointer('lostpointercapture', -10_000);
  await expect.element(end).toHaveAttribute('aria-valuenow', '1');
});

test('who edits a recording loses nothing while it is loaded again', async () => {
  await openMemo({ hash: '#edit' });
  const end = page.getByRole('slider', { name: /^Maximum trim/ });
  await expect.element(end).toBeVisible();
  end.element().focus();
  await userEvent.keyboard('{ArrowLeft}');
  await expect.element(end).toHaveAttribute('aria-valuenow', '25');
  for (const sound of document.querySelectorAll('audio')) {
    const isEmptied = new Promise((resolve) => sound.addEventListener('durationchange', resolve));
    sound.load();
    await isEmptied;
  }
  await expect.element(end).toHaveAttribute('aria-valuenow', '25');
});

test('captions come as people have corrected them, and logs know of films cut short', async () => {
  const transcript = 'https://cloud.example/transcript';
  const answers = new Map([
    [`${transcript}?is_transcript_edit_enabled=1`, { segments: [{ text: 'Words' }] }],
    ['https://cloud.example/film', { is_truncated: true }],
  ]);
  vi.stubGlobal('fetch', async (address: string) => Response.json(answers.get(address) ?? {}));
  onTestFinished(() => void vi.unstubAllGlobals());
  const captions = 'WEBVTT\n\n00:00.000 --> 01:00.000\nÉlise hat die Wörter verbessert.\n';
  const log = await openMemo({
    content: {
      '.tag': 'video',
      transcode_url: clipAddress,
      transcript_url: transcript,
      metadata_url: 'https://cloud.example/film',
    },
    api: {
      transcriptEditGetTranscript: async () => ({
        segments: [],
        closed_captions: btoa(String.fromCharCode(...new TextEncoder().encode(captions))),
      }),
    },
  });
  await page.getByRole('button', { name: 'Turn on closed captions' }).click();
  await expect.element(page.getByText('Élise hat die Wörter verbessert.')).toBeVisible();
  await page.getByRole('button', { name: 'Play', exact: true }).click();
  const fields = expect.objectContaining({ video_truncated: true });
  await expect
    .poll(() => log)
    .toHaveBeenCalledWith('video_starts_playing', expect.anything(), fields);
});

test('who opens a recording while the cloud is busy can edit it later', async () => {
  const metadata = { '.tag': 'audio', duration: 26, codec: 'aac' };
  const filesGetFileContentMetadata = vi.fn().mockRejectedValueOnce(new Error('Too late'));
  filesGetFileContentMetadata.mockResolvedValue({ metadata });
  await openMemo({ api: { filesGetFileContentMetadata } });
  await expect.poll(() => cloudIsBack$.observed).toBe(true);
  cloudIsBack$.next();
  await expect.element(page.getByRole('button', { name: 'Edit' })).toBeVisible();
});

test('what the cloud can’t read is not edited', async () => {
  await openMemo({ codec: 'wmav2' });
  await page.getByRole('button', { name: 'Edit' }).click();
  await expect.element(page.getByText(/editing files of this codec/)).toBeVisible();
});

const transcriptAddress = 'https://cloud.example/transcript';

/** A film that nobody has listened to, until `transcribe` answers. */
async function openUnheard(transcribe: () => Promise<{ status: string }>) {
  let isHeard = false;
  vi.stubGlobal('fetch', async () =>
    isHeard ? Response.json({ segments: [{ text: 'Words' }] }) : new Response('', { status: 404 }),
  );
  onTestFinished(() => void vi.unstubAllGlobals());
  const submitFileWorkflow = vi.fn(async () => {
    const result = await transcribe();
    isHeard = result.status === 'success';
    return result;
  });
  const captions = btoa('WEBVTT\n\n00:00.000 --> 01:00.000\nFresh from the machine.\n');
  await openMemo({
    clients: { flowsClient: { submitFileWorkflow } },
    content: {
      '.tag': 'video',
      transcode_url: clipAddress,
      transcript_url: transcriptAddress,
      transcript_permission: { '.tag': 'opted_in' },
    },
    api: {
      transcriptEditGetTranscript: async () => ({ segments: [], closed_captions: captions }),
    },
  });
  await page.getByRole('button', { name: 'Generate closed captions' }).click();
  return submitFileWorkflow;
}

test('who asks for captions sees them once the host has made them', async () => {
  const work = Promise.withResolvers<{ status: string }>();
  const submit = await openUnheard(() => work.promise);
  const progress = page.getByRole('progressbar', { name: 'Generating closed captions' });
  await expect.element(progress).toBeVisible();
  work.resolve({ status: 'success' });
  await expect.element(page.getByText('Fresh from the machine.')).toBeVisible();
  await expect
    .element(page.getByRole('button', { name: 'Turn off closed captions' }))
    .toBeVisible();
  const request = expect.objectContaining({
    template: { sequence: [{ workflow_action: { '.tag': 'transcribe_media' } }] },
    file_ids: ['id:memo'],
  });
  expect(submit).toHaveBeenCalledWith(request, 900);
});

test('captions that could not be made are not offered again', async () => {
  await openUnheard(async () => ({ status: 'error' }));
  const button = page.getByRole('button', { name: 'Closed captions unavailable' });
  await expect.element(button).toBeDisabled();
});

/** The address of a host's page. */
function hostAddress(parameters: Record<string, string>) {
  const address = { parameters };
  const urlClient: HostClients['urlClient'] = {
    getQueryStringParameter: (name) => address.parameters[name],
    getAllQueryStringParameters: () => address.parameters,
    setQueryStringParameter(name, value) {
      address.parameters = { ...address.parameters, [name]: value };
    },
    replaceState(others) {
      address.parameters = { ...others };
    },
    onQueryStringParameterChange: () => () => {},
    redirect() {},
  };
  return { address, clients: { urlClient } };
}

test('the address of the page says that the editor is open, and "Back" loses nothing', async () => {
  const { address, clients } = hostAddress({ tab: 'files' });
  await openMemo({ clients });
  await page.getByRole('button', { name: 'Edit' }).click();
  const end = page.getByRole('slider', { name: /^Maximum trim/ });
  await expect.element(end).toBeVisible();
  expect(address.parameters).toEqual({ tab: 'files', edit: '1' });
  end.element().focus();
  await userEvent.keyboard('{ArrowLeft}');
  window.dispatchEvent(new PopStateEvent('popstate'));
  await page.getByRole('button', { name: 'Discard changes' }).click();
  await expect.element(end).not.toBeInTheDocument();
  expect(address.parameters).toEqual({ tab: 'files' });
});

test('a host has its own transcript, its own controls, and a part to look at', async () => {
  await openMemo({
    ...hostAddress({ transcript: '1' }),
    featureConfig: { enable_chapter_summary_in_transcript_pane: false },
    externalTranscriptSearchData: { segments: [{ startTime: 13, endTime: 26 }] },
    props: {
      fileMetadata: { file_name: 'Memo.m4a', timeRange: { start: 13, end: 0 } },
      playerControls: {
        aboveSeekBarContent: (duration) => <p>Chapters of {duration} seconds</p>,
        customTimeDisplay: ({ duration }) => <p>All {duration} seconds</p>,
      },
    },
  });
  await expect.element(page.getByText('Chapters of 26 seconds')).toBeVisible();
  await expect.element(page.getByText('All 26 seconds')).toBeVisible();
  const bar = page.getByRole('slider', { name: /^Seek/ }).element().clientWidth;
  const found = page.getByRole('button', { name: /^Transcript search result/ });
  for (const part of [found, page.getByTestId('time-range')]) {
    expect(part.element().getBoundingClientRect().width).toBeCloseTo(bar / 2, 0);
  }
});
