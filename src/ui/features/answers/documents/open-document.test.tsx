/*
 * Tests how a source document opens, with a test process that provides the calls it needs. A
 * failed opening has to end in a visible message, and an uploaded file has to open at its preview
 * address. Both tests share one mock for opening.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { openSourceDocument } from './open-document.ts';

const other = startTestProcess();
const openResult = vi.fn(async () => {});
other.provide('result-actions', { openResult });

it('the user hears of a source that doesn’t open', async () => {
  await renderInTheme(<p>Answer</p>);
  // Rejects a single time, so later calls resolve again. The opening below is awaited without a
  // catch: a rejection that got through would fail the test.
  openResult.mockRejectedValueOnce(new Error('No program for it'));
  await openSourceDocument({ url: 'https://brightwater.example/plan' });
  await expect.element(page.getByText(/^We couldn’t open this/)).toBeVisible();
});

it('a file that was given to an agent opens where the cloud shows it', async () => {
  const preview_url = 'https://brightwater.example/tides.md';
  // The id in the answer equals the uuid of the document that is opened below.
  const callApiV2 = async () => [{ result: { id: 'id:tides', preview_url } }];
  other.provide('hvk-api', { callApiV2: callApiV2 as never });
  await openSourceDocument({ uuid: 'id:tides', url: '/Uploads/tides.md' });
  // Looks at the last call because the test before has used the same mock.
  expect(openResult).toHaveBeenLastCalledWith({ url: preview_url });
});
