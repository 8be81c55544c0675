/*
 * Checks that the image layer tries again by itself after a failed load: the address is expected
 * not to answer, and onError must be called twice.
 */
import { expect, test, vi } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { DocPageImageLayer } from './doc-page-image-layer.tsx';

test('the picture of a page that has not come is asked for again', async () => {
  const onError = vi.fn();
  await renderInTheme(
    <DocPageImageLayer
      pageIndex={0}
      dimension={[600, 800]}
      scale={1}
      isWanted
      onError={onError}
      imageUrlTmpl="http://127.0.0.1:9/{page}"
      onLoad={vi.fn()}
    />,
  );
  await expect.poll(() => onError).toHaveBeenCalledTimes(2);
});
