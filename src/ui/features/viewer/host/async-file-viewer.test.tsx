import { MemoryRouter } from 'react-router';
import { of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { cloudIsBack$ } from '#ui/page/queries/cloud-is-back.ts';
import { AsyncFileViewer } from './async-file-viewer.tsx';

const viewer = (fileName: string, revision = '1') => (
  <MemoryRouter>
    <AsyncFileViewer
      url={`https://www.havlund.example/shared/fi/a/${fileName}`}
      fileName={fileName}
      revision={revision}
      sourceContext="test"
      onClose={() => {}}
    />
  </MemoryRouter>
);

test('a file that could not be shown comes when the cloud is back or somebody comes back to it, and as it is now when it has changed', async () => {
  const preview = { preview_url: 'https://cloud.example/text', content: { '.tag': 'text' } };
  // Holds the preview object itself and no copy, so a later change of preview_url shows up in the
  // next answer.
  const answer = { results: [{ file: { file_id: 'id:1' }, file_size: 9, preview }] };
  let isAway = true;
  const main = startTestProcess();
  main.provide('vesk-auth', {
    listenForSignIn: () => of({ status: 'complete', isSignedIn: true }),
  });
  main.provide('product-logging', { reportQepEvent: async () => undefined });
  main.provide('hvk-api', {
    callApiV2: (async () => {
      // Read at each call, so flipping isAway affects the next request without providing the
      // service anew.
      if (isAway) throw new Error('fetch failed');
      return answer;
    }) as never,
  });
  vi.spyOn(crashReporterClient, 'captureMessage').mockReturnValue();
  vi.stubGlobal('fetch', async () => new Response('High tide'));
  onTestFinished(() => void vi.unstubAllGlobals());

  const view = await renderInTheme(viewer('Tides.txt'));
  await expect.element(page.getByRole('alert')).toBeVisible();
  // The page listens from a moment after it has shown the failure.
  await expect.poll(() => cloudIsBack$.observed).toBe(true);
  isAway = false;
  cloudIsBack$.next();
  await expect.element(page.getByText('High tide')).toBeVisible();

  // The second file fails, the first is looked at in between, and the second is then tried afresh:
  // its failure was dropped as soon as the link was another one. No signal from cloudIsBack$ is
  // needed here.
  isAway = true;
  await view.rerender(viewer('Storms.txt'));
  await expect.element(page.getByRole('alert')).toBeVisible();
  isAway = false;
  await view.rerender(viewer('Tides.txt'));
  await expect.element(page.getByText('High tide')).toBeVisible();
  await view.rerender(viewer('Storms.txt'));
  await expect.element(page.getByText('High tide')).toBeVisible();

  // The link stays the same and only the revision goes from 1 to 2, so the new text proves that
  // the kept answer was forgotten.
  preview.preview_url = 'https://cloud.example/newer';
  vi.stubGlobal('fetch', async () => new Response('Low tide'));
  await view.rerender(viewer('Storms.txt', '2'));
  await expect.element(page.getByText('Low tide')).toBeVisible();
});
