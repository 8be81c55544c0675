import { deepEqual } from 'fast-equals';
import { concatMap, Subject, startWith } from 'rxjs';
import { getp, provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { UrlMetadata, UrlMetadataOptions } from './contract.ts';
import { createUrlMetadataFetcher } from './fetch-url-metadata.ts';

const log = tagged('url-metadata');
/** Milliseconds in which links that are forgotten are written together. */
const invalidationWindowMs = 50;
/** Links that are kept: those of a few large stacks. */
const mostLinks = 5000;

type Entries = Record<string, UrlMetadata>;

/** @param namespace keeps what is known of links. */
export function startUrlMetadataService(namespace: KvNamespace) {
  const storage = new StorageWithDefaults<{ urlMetadata: Entries }>(namespace, { urlMetadata: {} });
  const fetchMetadata = createUrlMetadataFetcher(getp('hvk-api'));
  const changes = new SerialQueue();
  const updates = new Subject<void>();
  /** As stored. Kept, since all links lie in one record, which each reader would have to parse. */
  let known: Promise<Entries> | undefined;
  /** Counts sign-outs: an answer for the last user comes too late. */
  let signOuts = 0;

  const load = () => {
    known ??= storage.get('urlMetadata').catch((error: unknown) => {
      known = undefined;
      throw error;
    });
    return known;
  };
  const read = async (urls: readonly string[]) => {
    const entries = await load();
    return Object.fromEntries(
      urls.flatMap((url) => {
        const entry = Object.hasOwn(entries, url) && entries[url];
        return entry ? [[url, entry] as const] : [];
      }),
    );
  };
  const change = (apply: (entries: Entries) => Entries) =>
    changes.add(async () => {
      const changed = apply(await load());
      known = Promise.resolve(changed);
      await storage.set('urlMetadata', changed);
    });

  const refresh = async (urls: readonly string[], options: UrlMetadataOptions) => {
    const { timeToLive = buildSettings.linkMetadataLifetimeMs, isPublicPreview = false } = options;
    const present = await read(urls);
    const now = Date.now();
    const stale = urls.filter((url) => {
      const entry = present[url];
      return !entry || now - entry.lastFetched > timeToLive;
    });
    if (stale.length === 0) return;
    const signOutsBefore = signOuts;
    const fetched = await fetchMetadata([...new Set(stale)], isPublicPreview);
    if (fetched.length === 0 || signOuts !== signOutsBefore) return;
    let hasNews = false;
    await change((entries) => {
      hasNews = fetched.some((entry) => !deepEqual(newsOf(entry), newsOf(entries[entry.url])));
      return newestOf({
        ...entries,
        ...Object.fromEntries(fetched.map((entry) => [entry.url, entry])),
      });
    });
    if (hasNews) updates.next();
  };

  let forgotten: { urls: Set<string>; written: Promise<void>; restart: () => void } | undefined;
  const forgetLater = () => {
    const urls = new Set<string>();
    const { promise: written, resolve } = Promise.withResolvers<void>();
    let timer: ReturnType<typeof setTimeout>;
    const write = () => {
      forgotten = undefined;
      const isKept = ([url]: [string, unknown]) => !urls.has(url);
      change((entries) => Object.fromEntries(Object.entries(entries).filter(isKept)))
        .catch((error: unknown) => log.warnRemoteNoPii('Failed to forget links', error))
        .finally(resolve);
    };
    const restart = () => {
      clearTimeout(timer);
      timer = setTimeout(write, invalidationWindowMs);
    };
    return { urls, written, restart };
  };

  registerLogoutCallback('url-metadata', () => {
    signOuts += 1;
    return changes.add(() => {
      known = undefined;
      return storage.clear();
    });
  });

  return provide(
    'url-metadata',
    {
      metadataForUrls(items, options = {}) {
        const urls = items.map(({ url }) => url);
        refresh(urls, options).catch((error: unknown) => {
          log.warnRemoteNoPii('Failed to refresh links', error);
        });
        return updates.pipe(
          startWith(undefined),
          concatMap(() => read(urls)),
        );
      },
      async invalidateUrlMetadata(url) {
        forgotten ??= forgetLater();
        forgotten.urls.add(url);
        forgotten.restart();
        await forgotten.written;
      },
    },
    { dependencies: ['hvk-api'] },
  );
}

/** Each change writes them all: what was asked for longest ago goes, and is fetched when it is wanted. */
function newestOf(entries: Entries): Entries {
  const all = Object.entries(entries);
  if (all.length <= mostLinks) return entries;
  const newestFirst = all.sort(([, one], [, other]) => other.lastFetched - one.lastFetched);
  return Object.fromEntries(newestFirst.slice(0, mostLinks));
}

/** What callers would notice. As it comes from the database, without what is undefined. */
function newsOf(entry: UrlMetadata | undefined): unknown {
  if (!entry) return undefined;
  const { lastFetched: _, trace: __, ...news } = entry;
  return JSON.parse(JSON.stringify(news));
}
