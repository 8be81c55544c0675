import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Preview } from '../preview/preview.tsx';
import { previewDataQuery } from '../queries/preview-data-query.ts';
import { renderInViewer } from '../testing/render-in-viewer.tsx';

test('a picture that somebody replaces by one of another shape is shown in that', async () => {
  let [width, height] = [90, 30];
  const draw = () => {
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`;
    return `data:image/svg+xml,${encodeURIComponent(svg)}`;
  };
  await renderInViewer(
    <Preview
      sharedLinkInfo={{
        url: 'https://www.havlund.example/shared/fi/a/Plan.svg',
        displayName: 'Plan.svg',
      }}
    />,
    {
      api: {
        previewsGetPreviewDataBatch: async () => ({
          results: [
            {
              file: { file_id: 'id:plan', name: 'Plan.svg' },
              file_size: width,
              preview: {
                dimensions: { width, height },
                content: { '.tag': 'image', default_src: draw(), full_size_src: draw() },
              },
            },
          ],
        }),
      },
    },
  );
  const picture = page.getByTestId('fv-sdk-img-preview-full-size');
  const shapes = () => {
    const image = picture.element() as HTMLImageElement;
    return [image.naturalWidth / image.naturalHeight, image.width / image.height];
  };
  await expect.poll(shapes).toEqual([3, 3]);
  [width, height] = [20, 40];
  await previewDataQuery.refetchQueries();
  await expect.poll(shapes).toEqual([0.5, 0.5]);
});
