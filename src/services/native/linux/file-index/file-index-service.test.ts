/*
 * Takes the file index service through one long story with real files and a real database: a
 * failed start, folders allowed and withdrawn, a damaged index and the sign-out. Settings and
 * logout come from subjects that the test feeds, and a reader on the same path shows what searches
 * would find. Each step builds on the state that the one before has left, so their order matters.
 */
import { existsSync } from 'node:fs';
import { mkdir, readFile, rmdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { BehaviorSubject, map, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import type { LocalFilesSettings } from '#services/settings/contract.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { FileIndexReader } from './file-index-reader.ts';
import { startFileIndexService } from './start-file-index-service.ts';

test('the index has what the user allows, and goes when they sign out', async () => {
  await using folder = await temporaryFolder();
  const path = join(folder.path, 'index.db');
  const documents = join(folder.path, 'Dokumente');
  await mkdir(documents);
  await writeFile(join(documents, 'plan.txt'), '');
  const other = join(folder.path, 'Verträge');
  await mkdir(other);
  await writeFile(join(other, 'treaty.txt'), 'the armadillo clause');
  // The settings say "~/Documents" while the folder on disk is "Dokumente": the files are found
  // only if the service goes by userFolders.
  const choose = (enabled: boolean, ...others: string[]): LocalFilesSettings => ({
    enabled,
    systemDirectories: [{ id: '1', path: '~/Documents', displayName: '', enabled: true }],
    customDirectories: others.map((path) => ({ id: path, path, displayName: '', enabled: true })),
  });
  const settings$ = new BehaviorSubject(choose(false));
  const logout$ = new Subject<LogoutReason>();
  const completeService = vi.fn();
  using main = startTestProcess();
  main.provide('settings', {
    listen: (() => settings$.pipe(map((localFiles) => ({ localFiles })))) as never,
  });
  main.provide('logout', { registerService: () => logout$, completeService });
  const start = () => startFileIndexService({ path, userFolders: { documents } });
  // What can't be written now, as on a full disk, is tried again in a minute.
  await mkdir(path);
  // Only intervals are faked, so that the minute passes at once while promises and file access go
  // on as usual.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  await startService('pelloc-file-index', start, 'nonFatal');
  // A folder stands where the database should be, so it can't be opened. It has to go before the
  // clock moves on, or the next try would fail as well.
  await expect(getp('pelloc-file-index').whenComplete()).rejects.toThrow();
  await rmdir(path);
  await vi.advanceTimersByTimeAsync(60_000);
  vi.useRealTimers();

  const index = new FileIndexReader(path);
  // Both folders are asked for every time, whatever the settings allow. An empty result thus comes
  // from the index and not from the query.
  const search = (query: string, contentSearch = true) => ({
    query,
    folders: [documents, other],
    contentSearch,
    contentTypes: [],
  });
  const find = (query = 'plan', contentSearch = false) =>
    index.search(search(query, contentSearch));
  await getp('pelloc-file-index').whenComplete();
  expect(find()).toEqual([]);
  const patience = { timeout: 20_000 };
  settings$.next(choose(true));
  await vi.waitFor(() => expect(find()).toHaveLength(1), patience);
  // Looks at the raw bytes, since deleted words can remain in the database or its write-ahead log
  // when searches no longer find them.
  const isInFile = async (text: string) =>
    (await Promise.all([path, `${path}-wal`].map((file) => readFile(file)))).some((content) =>
      content.includes(text),
    );
  const isErased = (text: string) =>
    vi.waitFor(async () => expect(await isInFile(text)).toBe(false), patience);
  settings$.next(choose(true, other));
  // Only the contents have this word, so a hit proves that the text was read and not just the
  // name.
  await vi.waitFor(() => expect(index.search(search('armad'))).toHaveLength(1), patience);
  // Without this, the wait for the word to be erased could pass because it was never there.
  expect(await isInFile('armadillo')).toBe(true);
  settings$.next(choose(true));
  await isErased('armadillo');
  await isErased('treaty');
  expect(find()).toHaveLength(1);
  settings$.next(choose(false));
  await vi.waitFor(() => expect(find()).toEqual([]), patience);
  await isErased('plan.txt');

  settings$.next(choose(true));
  await vi.waitFor(() => expect(find()).toHaveLength(1), patience);
  // Damage that only the next text meets.
  const database = new DatabaseSync(path, { defensive: false });
  // SQLite refuses writes to the inner tables of a full-text index in defensive mode, hence the
  // option above. The names stay intact.
  database.exec("UPDATE texts_data SET block = 'damaged'");
  database.close();
  await writeFile(join(documents, 'zebra.txt'), 'stripes');
  await vi.waitFor(() => expect(find('stripes', true)).toHaveLength(1), patience);

  // A Subject drops what it emits while nobody listens, so the sign-out has to wait for the
  // service to subscribe.
  await vi.waitFor(() => expect(logout$.observed).toBe(true), patience);
  logout$.next('user--avatar_button');
  await vi.waitFor(() => expect(completeService).toHaveBeenCalled(), patience);
  // Once the service reports that it is done, the file must be gone already. The reader then
  // answers with nothing instead of throwing.
  expect([existsSync(path), find()]).toEqual([false, []]);
  index.close();
});
