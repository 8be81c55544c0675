import type { Host } from '#host/host.ts';
import type { Surroundings } from '../start-row.ts';
import type { UserFolders } from './search-folders.ts';
import type { NativeParameters } from './start-native.ts';

/** Parameters of the worker that searches what is on this machine. */
export function nativeParameters({ host, pathOf }: Surroundings): NativeParameters {
  return {
    sqlitedb: pathOf('database'),
    fileIndex: pathOf('fileIndex'),
    images: host.app.pageImages,
    userFolders: findUserFolders(host),
  };
}

/** The user's folders where the desktop has given them other places or names. */
export function findUserFolders({ app }: Pick<Host, 'app'>): UserFolders {
  if (app.platform !== 'linux') return {};
  const names = ['desktop', 'documents', 'downloads'] as const;
  return Object.fromEntries(
    names.flatMap((name) => {
      const path = app.path(name);
      return path ? [[name, path]] : [];
    }),
  );
}
