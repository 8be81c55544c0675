import { beforeAll } from 'vitest';
import { prepareOverlays } from '../overlay/late-overlays.ts';
import { overlaysAtStart } from './start-without-overlays.ts';

// As in a window that somebody uses: what opens is there at once.
beforeAll(async () => {
  if (overlaysAtStart.areReady) await prepareOverlays();
});
