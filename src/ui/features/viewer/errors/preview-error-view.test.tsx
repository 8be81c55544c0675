/*
 * Renders the error pages in a browser and checks their texts, which ways to the file they offer,
 * and what the host and the log hear. The helper show draws PreviewErrorView for a given error
 * type, file name and config, with clients and a logger passed in as mocks. One test goes through
 * PreviewError instead, as that is where the failure is reported.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { FileConfig } from '../preview/renderer-props.ts';
import { downloadBlockingEntriesAtom } from '../state/file-actions.ts';
import { createPreviewKey } from '../state/preview-key.ts';
import { renderInViewer } from '../testing/render-in-viewer.tsx';
import { ViewerState } from '../testing/viewer-state.tsx';
import { FilePreviewError, PreviewErrorType } from './file-preview-error.ts';
import { PreviewError } from './preview-error.tsx';
import { PreviewErrorView } from './preview-error-view.tsx';

const { FileTooLarge, FileUploading, NestedFiletypeNotSupported, PreviewsDataApiFailure } =
  PreviewErrorType;

/**
 * The first has a role and the second has none, which the config allows. Together with the
 * download they make three actions, so the split button appears.
 */
const copies = [{ text: 'Save to Havlund', role: 'viewer' }, { text: 'Save a copy' }];

/**
 * The size of 1536 bytes is what the archive case below reads as 1.5 KB.
 */
const show = (type: PreviewErrorType, fileName: string, fileConfig: FileConfig = {}) => (
  <PreviewErrorView
    error={new FilePreviewError(type, 'render')}
    previewKey={createPreviewKey({ file_id: 'id:1' })}
    fileConfig={fileConfig}
    fileMetadata={{ file_name: fileName, size: 1536 }}
  />
);

/**
 * What a host passes to allow downloads; without it the button would be missing for each error
 * type.
 */
const download = { download_button: { enable_download_button: true, can_download: true } };

// All rows use the same config, which allows the download, so the last column depends on the error
// type alone. The third row takes "PDF" from the file's name; the fourth checks the facts under
// the title.
test.each<[PreviewErrorType, string, string, boolean]>([
  [FileTooLarge, 'Film.mov', 'This file is too large to preview', true],
  [FileUploading, 'Film.mov', 'This file is still uploading', false],
  [PreviewsDataApiFailure, 'a.pdf', 'PDF files are supported but something went wrong.', true],
  [NestedFiletypeNotSupported, 'Old.zip', 'ZIP · 1.5 KB', false],
])('%s: what "%s" says', async (type, fileName, text, isDownloadOffered) => {
  await renderInViewer(show(type, fileName, download));
  await expect.element(page.getByRole('alert').getByText(text)).toBeVisible();
  const button = page.getByRole('button', { name: 'Download' });
  // Counts the elements rather than expecting one, so the same line covers pages with and without
  // the button. The text was awaited before, so the page is drawn by now.
  expect(button.elements()).toHaveLength(isDownloadOffered ? 1 : 0);
});

test('the host hears that the user has been told of a failure', async () => {
  const log = vi.fn();
  const onRenderFailed = vi.fn();
  const error = new FilePreviewError(FileTooLarge, 'render');
  await renderInViewer(
    <PreviewError
      error={error}
      onRenderFailed={onRenderFailed}
      fileConfig={{}}
      previewKey={undefined}
      previewSessionId=""
    />,
    { logger: { log } },
  );
  // Waits, as the report may come after the first drawing. Comparing the whole list of calls also
  // proves that there was just one.
  await vi.waitFor(() => expect(onRenderFailed.mock.calls).toEqual([[error]]));
  expect(log.mock.calls).toEqual([['error_shown', undefined, { context: 'preview_error' }]]);
});

test('a host can keep error pages from offering files', async () => {
  // Puts an entry into the viewer's state next to the page. The config still allows the download,
  // so the entry must be what hides the button.
  await renderInViewer([
    <ViewerState key="state" of={downloadBlockingEntriesAtom} is={['team rule']} />,
    <div key="view">{show(FileTooLarge, 'Film.mov', download)}</div>,
  ]);
  // Has to come first: before the page is drawn, the button would be missing for the wrong reason.
  await expect.element(page.getByRole('alert')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Download' })).not.toBeInTheDocument();
});

test('a file that cannot be shown is downloaded, copied or opened on the web', async () => {
  const fileSystemClient = { downloadFile: vi.fn(), copyToHavlund: vi.fn() };
  const navigationClient = { openWebPreview: vi.fn() };
  const log = vi.fn();
  await renderInViewer(
    show(PreviewErrorType.UnsupportedPreviewType, 'a.xyz', {
      download_button: { ...download.download_button, copy_targets: copies },
      enable_view_on_havlund_button: true,
    }),
    { clients: { fileSystemClient, navigationClient }, logger: { log } },
  );
  // Names match by part and without regard to case, so without exact "More download options" would
  // match too.
  await page.getByRole('button', { name: 'Download', exact: true }).click();
  expect(fileSystemClient.downloadFile).toHaveBeenCalledOnce();
  await page.getByRole('button', { name: 'More download options' }).click();
  await page.getByRole('menuitem', { name: 'Save to Havlund' }).click();
  // The call also carries two logging callbacks; toMatchObject leaves them out of the comparison.
  expect(fileSystemClient.copyToHavlund.mock.calls[0]?.[0]).toMatchObject({ role: 'viewer' });
  await page.getByRole('button', { name: 'View on havlund.example' }).click();
  expect(navigationClient.openWebPreview).toHaveBeenCalledOnce();
  // The mocked copy calls neither of its callbacks, so no confirmation or cancellation appears
  // between the three actions.
  expect(log.mock.calls.map(([, , extra]) => extra.action)).toEqual([
    ...['download', 'save_to_havlund', 'open_web_preview'],
  ]);
});
