/** The part of the page's local storage that is needed here. */
export type PageStorage = Pick<Storage, 'getItem' | 'setItem'>;

export type CacheFactory = () => PageStorage | undefined;

export function makeDefaultCacheFactory(): CacheFactory {
  return () => {
    try {
      return globalThis.localStorage ?? undefined;
    } catch {
      // Pages without an origin, and users who forbid it.
      return undefined;
    }
  };
}

const originIdKey = 'zeph-sink-origin-id';

/** What tells this installation from others; empty where nothing can be kept. */
export function getOriginId(cache: PageStorage | undefined, makeId: () => string): string {
  if (!cache) return '';
  try {
    const known = cache.getItem(originIdKey);
    if (known !== null) return known;
    const id = makeId();
    cache.setItem(originIdKey, id);
    return id;
  } catch {
    return '';
  }
}
