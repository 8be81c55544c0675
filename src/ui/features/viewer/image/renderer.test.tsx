/*
 * Draws an image preview in the browser with made-up cloud answers and checks the shape of the
 * picture on the page. The tests change what the answer function gives between requests, so that a
 * refetch or a renewal after a failure has something new to show. Both poll, because the picture
 * loads some time after the answer.
 */
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Preview } from '../preview/preview.tsx';
import { previewDataQuery } from '../queries/preview-data-query.ts';
import { viewerQueryClient } from '../queries/viewer-query.ts';
import { renderInViewer } from '../testing/render-in-viewer.tsx';

// Both tests ask for the same link and file id, so an answer left in the shared query client could
// serve the next test.
beforeEach(() => viewerQueryClient.clear());

const draw = (width: number, height: number) => {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
};

/** @param answer what the cloud says each time that it is asked */
async function openPlan(answer: () => { address: string; width: number; height: number }) {
  const link = { url: 'https://www.havlund.example/shared/fi/a/Plan.svg', displayName: 'Plan.svg' };
  await renderInViewer(<Preview sharedLinkInfo={link} />, {
    api: {
      async previewsGetPreviewDataBatch() {
        const { address, width, height } = answer();
        const content = { '.tag': 'image', default_src: address, full_size_src: address } as const;
        const preview = { dimensions: { width, height }, content };
        const file = { file_id: 'id:plan', name: 'Plan.svg' };
        return { results: [{ file, file_size: width, preview }] };
      },
    },
  });
  const picture = page.getByTestId('fv-sdk-img-preview-full-size');
  // The element is looked up on each call, since a replaced picture may stand in a new one. The
  // first ratio is that of the loaded file, the second that of the space it's drawn in.
  return () => {
    const { naturalWidth, naturalHeight, width, height } = picture.element() as HTMLImageElement;
    return [naturalWidth / naturalHeight, width / height];
  };
}

test('a picture that somebody replaces by one of another shape is shown in that', async () => {
  let [width, height] = [90, 30];
  const shapes = await openPlan(() => ({ address: draw(width, height), width, height }));
  await expect.poll(shapes).toEqual([3, 3]);
  // The answer function reads these variables when it's called, so the refetch gets 20 by 40,
  // which is 0.5. The reported file size goes from 90 to 20 as well.
  [width, height] = [20, 40];
  await previewDataQuery.refetchQueries();
  await expect.poll(shapes).toEqual([0.5, 0.5]);
});

test('a picture whose connection breaks is asked for again', async () => {
  // Each answer uses up one address. The first can't be drawn, so only a second request reaches
  // the 90 by 30 picture with its ratio of 3.
  const addresses = ['data:image/png,half', draw(90, 30)];
  const shapes = await openPlan(() => ({
    address: addresses.shift() ?? '',
    width: 90,
    height: 30,
  }));
  await expect.poll(shapes).toEqual([3, 3]);
});
