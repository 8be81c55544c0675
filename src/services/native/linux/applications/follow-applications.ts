import { watch } from 'node:fs';
import { join } from 'node:path';
import { debounceTime, merge, Observable } from 'rxjs';
import { dataFolders } from '#runtime/linux/standard-folders.ts';

/** Milliseconds. Whoever installs a program writes many files. */
const quietMs = 1000;

/** Tells when applications may have been installed or removed. */
export function followLinuxApplications(
  environment: NodeJS.ProcessEnv = process.env,
): Observable<void> {
  const folders = dataFolders(environment).map((folder) => join(folder, 'applications'));
  return merge(...folders.map(changesIn)).pipe(debounceTime(quietMs));
}

function changesIn(folder: string): Observable<void> {
  return new Observable((subscriber) => {
    try {
      const watcher = watch(folder, { persistent: false }, () => subscriber.next());
      // It has gone.
      watcher.on('error', () => watcher.close());
      return () => watcher.close();
    } catch {
      // Not every system has all of them.
      return undefined;
    }
  });
}
