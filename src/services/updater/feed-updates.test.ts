import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { FeedEvent } from './feed-client.ts';
import { FeedUpdates } from './feed-updates.ts';

test.each([true, false])(
  'a newer version is fetched where it can be installed: %s',
  (canInstall) => {
    const events$ = new Subject<FeedEvent>();
    const downloadUpdate = vi.fn(async () => {});
    const feed = {
      events$,
      downloadUpdate,
      checkForUpdates: async () => ({ version: '2.0.0', files: [] }),
      install: async () => {},
      isNewer: () => true,
    };
    const options = { hasOtherUpdater: false, quitForInstall: () => {} };
    new FeedUpdates({ ...options, canInstall, createFeed: () => feed }, false);
    events$.next({ type: 'update-available', version: '2.0.0' });
    expect(downloadUpdate).toHaveBeenCalledTimes(canInstall ? 1 : 0);
  },
);
