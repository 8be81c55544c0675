import { randomUUID } from 'node:crypto';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import type { Store } from '../store/store.ts';
import { Releases } from './releases.ts';

const feed = '/updates/vesk/update_check/';

/**
 * The feed of new versions, and which updater belongs to whom.
 *
 * "CHANNEL.json" below the feed's address describes the newest release; its file lies beside it.
 * Clients compare versions themselves.
 */
export const updates: CloudPart = {
  routes: {
    squirrelLink: (_, { store, user }) => {
      const ids = store.records<string>('updater-id');
      const { value } = ids.get(user.accountId) ?? ids.put(user.accountId, randomUUID());
      return { updater_id: value };
    },
    omaha4Link: (link, { store, user }) => {
      linksOf(store).put(checkUpdater(link), user.accountId);
      return {};
    },
    omaha4Unlink: (link, { store }) => {
      linksOf(store).delete(checkUpdater(link));
      return {};
    },
  },

  pages: {
    [feed]: ({ url }, { store }) => {
      const { pathname, searchParams } = new URL(url);
      const name = pathname.slice(feed.length);
      const releases = new Releases(store);
      const release = name.endsWith('.json') && releases.newest(name.slice(0, -'.json'.length));
      if (release) return Response.json(release);
      // Until something is published, whoever asks has the newest.
      if (name === 'latest.json') {
        return Response.json({ version: searchParams.get('version'), files: [] });
      }
      const file = releases.readFile(name);
      if (!file) throw new CloudError('no_release', 404);
      return new Response(file, { headers: { 'content-type': 'application/gzip' } });
    },
  },
};

function linksOf(store: Store) {
  return store.records<string>('updater-link');
}

function checkUpdater({ updater_id, app_id }: { updater_id: string; app_id: string }): string {
  checkArgument(updater_id && app_id, 'updater_id and app_id are needed');
  return `${app_id}/${updater_id}`;
}
