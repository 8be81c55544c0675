/*
 * Checks that the upload area calls onUploaded after an upload, unless it has been taken off the
 * page before the upload ends.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { StackImageUploadArea } from './stack-image-upload-area.tsx';

it('says when a picture is there, but not to a user who has left the area', async () => {
  // Each upload leaves its resolve function here, so the test decides when it ends.
  const uploads: (() => void)[] = [];
  const upload = () => new Promise<void>((resolve) => uploads.push(resolve));
  const onUploaded = vi.fn();
  const area = <StackImageUploadArea isUploading={false} upload={upload} onUploaded={onUploaded} />;
  const screen = await renderInTheme(area);
  const drop = () =>
    page
      .getByText('Drop', { exact: false })
      .first()
      .element()
      .dispatchEvent(
        new DragEvent('drop', {
          bubbles: true,
          dataTransfer: new DataTransfer(),
          cancelable: true,
        }),
      );
  drop();
  await expect.poll(() => uploads.length).toBe(1);
  uploads[0]?.();
  await expect.poll(() => onUploaded.mock.calls.length).toBe(1);
  drop();
  await expect.poll(() => uploads.length).toBe(2);
  await screen.rerender(<p>Elsewhere</p>);
  uploads[1]?.();
  // Lets the code that waits for the second upload run first. Checked at once, the count would be
  // right even if a call were still to come.
  await new Promise((resolve) => setTimeout(resolve));
  expect(onUploaded).toHaveBeenCalledOnce();
});
