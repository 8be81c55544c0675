import { DOMParser } from '@xmldom/xmldom';
import { DefaultLoadingManager, ImageLoader } from 'three';
import { checkCounts } from './check-counts.ts';
import { loadModel } from './load-model.ts';
import { packModel } from './pack-model.ts';
import type { ModelAnswer, ModelRequest } from './read-model.ts';

/* What runs in a thread: whatever a model makes its reader do, the window goes on. */

// Threads have neither this nor elements for pictures, which some readers want.
Object.assign(globalThis, { DOMParser });
ImageLoader.prototype.load = function load(address, onLoad, _onProgress, onError) {
  DefaultLoadingManager.itemStart(address);
  const read = async () => {
    const response = await fetch(DefaultLoadingManager.resolveURL(address));
    const picture = await createImageBitmap(await response.blob(), { imageOrientation: 'flipY' });
    onLoad?.(picture as never);
  };
  void read()
    .catch((error: unknown) => onError?.(error))
    .finally(() => DefaultLoadingManager.itemEnd(address));
  return undefined as never;
};
// Models name pictures of their own, or of others, who would learn from that who looks at them.
DefaultLoadingManager.setURLModifier((address) =>
  /^(?:blob|data):/.test(address) ? address : 'data:,',
);

addEventListener('message', async ({ data }: MessageEvent<ModelRequest>) => {
  const tell = (answer: ModelAnswer) => postMessage(answer);
  try {
    checkCounts(data.bytes, data.extension);
    const pictures = followPictures();
    const model = await loadModel(data.bytes, data.extension);
    await pictures.areLoaded();
    tell({ model: packModel(model) });
  } catch (error) {
    tell({ error: error instanceof Error ? error.message : String(error) });
  }
});

/** Most readers answer before the pictures of the model are there. */
function followPictures() {
  let isLoading = false;
  let finish = () => {};
  DefaultLoadingManager.onStart = () => {
    isLoading = true;
  };
  DefaultLoadingManager.onLoad = () => {
    isLoading = false;
    finish();
  };
  return {
    areLoaded: () =>
      new Promise<void>((resolve) => {
        finish = resolve;
        if (!isLoading) resolve();
      }),
  };
}
