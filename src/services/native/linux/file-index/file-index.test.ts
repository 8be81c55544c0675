/*
 * Runs the writer, the indexer and the reader together on a temporary folder and checks what
 * searches return. The indexer walks and watches the folders and hands names and texts to the
 * writer, while `index` reads the same index.db on its own. Names are in the index once
 * `setFolders` resolves, so they can be checked at once; texts and later changes come by timers
 * and are polled for with `waitFor`. The variables are shared and set anew before each test. Some
 * tests close and open the writing side in between, as a restart would.
 */
import { mkdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { appendFile, mkdir, rename, rm, symlink, utimes, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { strToU8, zipSync } from 'fflate';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fileAddress, rawPath } from '#runtime/linux/raw-path.ts';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import type { FileSearch } from '../../file-search.ts';
import { findRecentFiles } from '../recent-files.ts';
import { FileIndexReader } from './file-index-reader.ts';
import { FileIndexWriter } from './file-index-writer.ts';
import { FileIndexer } from './file-indexer.ts';

/**
 * In milliseconds. The indexer gathers changes for 200 ms and leaves a text alone until its file
 * has been quiet for a second, so an expectation may need many tries. One that is met ends the
 * wait at once.
 */
const patience = { timeout: 30_000, interval: 20 };
let folder: TemporaryFolder;
let documents: string;
let writer: FileIndexWriter;
let indexer: FileIndexer;
let index: FileIndexReader;

/**
 * Starts only the writing side. `index` stays the same object through a restart, so it also has to
 * cope with a database that was written on or replaced meanwhile.
 */
const open = () => {
  writer = new FileIndexWriter(join(folder.path, 'index.db'));
  indexer = new FileIndexer(writer);
};
const close = () => {
  // Before the writer, as the timers and watches of the indexer still call that.
  indexer[Symbol.dispose]();
  writer[Symbol.dispose]();
};

beforeEach(async () => {
  folder = await temporaryFolder();
  documents = join(folder.path, 'Documents');
  await mkdir(documents);
  index = new FileIndexReader(join(folder.path, 'index.db'));
  open();
});
afterEach(async () => {
  // The watches have to end first, or the removal of the folder would be taken for changes to
  // index.
  close();
  index.close();
  await folder.remove();
});

async function write(name: string, content: string | Uint8Array = '') {
  const path = join(folder.path, name);
  await mkdir(dirname(path), { recursive: true });
  await writeFile(path, content);
  return path;
}

/** Names that a search finds. */
function find(query: string, fields: Partial<FileSearch> = {}): string[] {
  const search = { query, folders: [documents], contentSearch: false, contentTypes: [], ...fields };
  // Keeps the order of the search, so a test that doesn't mean the ranking has to sort.
  return index.search(search).map(({ filename }) => filename);
}
/**
 * An empty list is met as soon as nothing is found. So it proves that something has gone only if
 * that was in the index before.
 */
const waitFor = (query: string, expected: string[], fields?: Partial<FileSearch>) =>
  vi.waitFor(() => expect(find(query, fields)).toEqual(expected), patience);

test('finds names by pieces of them, however they are typed; the best match first', async () => {
  const names = [
    ...['a/My résumé 2026.pdf', 'a/Reports/Annual report.docx', 'report.txt', 'Unreported.md'],
    ...['東京.txt', '100%_sure.txt', 'report "x".txt', '.report', 'node_modules/report.js'],
  ];
  for (const name of names) await write(`Documents/${name}`);
  // Its path begins with the same characters as that of the allowed folder, but doesn't lie in it.
  // Comparing mere beginnings of paths would let it in.
  await write('Documents-old/report.txt');
  // A link counts as an entry that is no folder, so nobody walks through it. Otherwise the
  // report.txt behind it would be found as well.
  await symlink(join(folder.path, 'Documents-old'), join(documents, 'link'));
  await indexer.setFolders([documents]);

  expect(find('RESUME')).toEqual(['My résumé 2026.pdf']);
  expect(find('résumé pdf')).toEqual(['My résumé 2026.pdf']);
  // A folder is found like a file. `.report` and what is in node_modules are missing, as the
  // indexer skips both.
  const reports = [
    'report.txt',
    'report "x".txt',
    'Reports',
    'Annual report.docx',
    'Unreported.md',
  ];
  expect(find('report').sort()).toEqual(reports.toSorted());
  // Only the two ends of the ranking are fixed: a name that begins with the word comes first, one
  // that has it in the middle of a word last.
  expect([find('report')[0], find('report').at(-1)]).toEqual(['report.txt', 'Unreported.md']);
  expect(find('東京')).toEqual(['東京.txt']);
  // Both signs are wildcards for LIKE in SQL, but have to be taken literally here.
  expect(find('0%_')).toEqual(['100%_sure.txt']);
  expect(find('t "x')).toEqual(['report "x".txt']);
  expect(find(' a b ')).toEqual([]);
  expect(find('report', { folders: [join(documents, 'a')] }).sort()).toEqual([
    'Annual report.docx',
    'Reports',
  ]);
  expect(find('report', { contentTypes: ['folder'] })).toEqual(['Reports']);
  // The unknown kind is dropped and the known one still narrows: `re` alone would find the reports
  // too.
  expect(find('re', { contentTypes: ['pdf', 'unknown'] })).toEqual(['My résumé 2026.pdf']);
  // When no known kind is left, the search isn't narrowed at all, instead of finding nothing.
  expect(find('report.txt', { contentTypes: ['unknown'] })).toContain('report.txt');
  const [entry] = index.search({
    query: 'annual',
    folders: [documents],
    contentSearch: false,
    contentTypes: [],
  });
  // `path` is the folder that holds the file, without its name. The size is 0 because the file was
  // written without content.
  expect(entry).toMatchObject({ path: join(documents, 'a/Reports'), type: 'docx', size: 0 });
});

test('finds files by what they say', async () => {
  // The first paragraph reads "Quarterly bud": a word that is spread over two runs has to be
  // joined again.
  const word = '<w:p><w:r><w:t>Quarter</w:t></w:r><w:r><w:t>ly bud</w:t></w:r></w:p><w:p>end</w:p>';
  await write(
    'Documents/a.docx',
    zipSync({ 'word/document.xml': strToU8(word), 'word/styles.xml': strToU8('hidden') }),
  );
  // The tag inside of "Budget" must not split the word, and what the script says is no text of the
  // page.
  await write('Documents/b.html', '<script>hidden</script><p>B<b>ud</b>get &amp; plan</p>');
  const font = '<</Font<</F<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>>>>>';
  const line = 'BT /F 9 Tf 9 9 Td (Minutes of) Tj 0 -9 Td (the giraffes) Tj ET';
  // There is no table of where the objects are, so they have to be found by looking through the
  // file.
  await write(
    'Documents/f.pdf',
    `%PDF-1.4
    1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
    2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
    3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 99 99]/Contents 4 0 R/Resources${font}>>endobj
    4 0 obj<</Length ${line.length}>>stream\n${line}\nendstream endobj
    trailer<</Root 1 0 R>>`,
  );
  await write('Documents/c.md', '予算は東京で決まる');
  // No zip archive despite its name. It gives no text, so `budget` doesn't find it, and the files
  // after it are read all the same.
  await write('Documents/d.docx', 'damaged budget');
  await write('Documents/g.txt', Buffer.from('\uFEFFPlan für Zürich', 'utf16le'));
  // The byte for Ü followed by a plain letter is no valid UTF-8, so the text has to be read as
  // Latin-1.
  await write('Documents/h.txt', Buffer.from('Übergabe der Schlüssel', 'latin1'));
  // Neither the zero byte nor the invalid one at the end may keep the rest from being read as
  // UTF-8.
  await write('Documents/i.txt', Buffer.concat([Buffer.from('大阪\0支店'), Buffer.from([0xff])]));
  const path = await write('Documents/e.txt', 'budget of yesterday');
  const yesterday = new Date(Date.now() - 86_400_000);
  await utimes(path, yesterday, yesterday);
  await indexer.setFolders([documents]);

  const contentSearch = true;
  await waitFor('東京', ['c.md'], { contentSearch });
  await waitFor('budget', ['b.html', 'e.txt'], { contentSearch });
  await waitFor('zürich', ['g.txt'], { contentSearch });
  await waitFor('schlüssel', ['h.txt'], { contentSearch });
  await waitFor('大阪', ['i.txt'], { contentSearch });
  // The words stand the other way round in the file: their order doesn't matter.
  await waitFor('giraffes minutes', ['f.pdf'], { contentSearch });
  await waitFor('quarterly bud', ['a.docx'], { contentSearch });
  expect(find('budget')).toEqual([]);
  // The word is in a script and in the styles of a document. Both files have been read by now, as
  // the searches above found them, so finding nothing means something.
  expect(find('hidden', { contentSearch })).toEqual([]);
  // One word of its name, one of its text.
  expect(find('html plan', { contentSearch })).toEqual(['b.html']);
  // The first letter of a next word says nothing yet.
  expect(find('budget x', { contentSearch })).toEqual(['b.html', 'e.txt']);
  // Signs stand only in names.
  await write('Documents/C++.txt');
  await waitFor('++', ['C++.txt'], { contentSearch });
  // From an hour ago until just after now. e.txt was changed 24 hours ago and falls out, b.html
  // stays.
  const changed = { start: new Date(Date.now() - 3_600_000), end: new Date(Date.now() + 1000) };
  expect(find('budget', { contentSearch, changed })).toEqual(['b.html']);
});

test('finds files whose names are no UTF-8, and what is in them', async () => {
  await write('Documents/plan.txt');
  // In Latin-1, ü is the single byte fc, which is invalid in UTF-8. Node would write a string as
  // UTF-8, so such a path can only be given as bytes.
  const folder = Buffer.concat([
    Buffer.from(`${documents}/`),
    Buffer.from('Entw\xfcrfe', 'latin1'),
  ]);
  mkdirSync(folder);
  writeFileSync(Buffer.concat([folder, Buffer.from('/caf\xe9.txt', 'latin1')]), 'croissants');
  await indexer.setFolders([documents]);
  expect(find('café')).toEqual(['café.txt']);
  await waitFor('croissants', ['café.txt'], { contentSearch: true });
  const path = rawPath(join(documents, 'Entwürfe/café.txt'));
  expect(path).toBeInstanceOf(Buffer);
  // Each byte is escaped as it is on the disk: ü becomes %fc, not the %c3%bc of UTF-8.
  expect(fileAddress(Buffer.from(path))).toMatch(/\/Entw%fcrfe\/caf%e9\.txt$/);
});

test('follows what happens in the folders', async () => {
  const contentSearch = true;
  await write('Documents/old/deep/plan.txt', 'first');
  await indexer.setFolders([documents]);
  // The file may be there before its new folder is watched. It is found because a new folder is
  // walked through, not only noted.
  await write('Documents/new/zebra.txt', 'stripes');
  await waitFor('zebra', ['zebra.txt']);
  await waitFor('stripes', ['zebra.txt'], { contentSearch });

  await rename(join(documents, 'old'), join(documents, 'moved'));
  await waitFor('old', []);
  // Noticed only if the folders below the renamed one are watched under their new path.
  await appendFile(join(documents, 'moved/deep/plan.txt'), ' second');
  await waitFor('second', ['plan.txt'], { contentSearch });
  expect(
    index.search({ query: 'plan', folders: [documents], contentSearch, contentTypes: [] }),
  ).toEqual([expect.objectContaining({ path: join(documents, 'moved/deep') })]);

  // As an unpacked archive or a checkout does it: the folder that is there now is another one.
  rmSync(join(documents, 'moved'), { recursive: true });
  // Synchronous like the removal, so the indexer can't look in between. It just sees a folder with
  // the known name and has to renew the watch nevertheless.
  mkdirSync(join(documents, 'moved'));
  await waitFor('plan', []);
  // Written after the look that dropped plan.txt, so it takes a watch on the new folder to notice
  // it.
  await write('Documents/moved/tiger.txt');
  await waitFor('tiger', ['tiger.txt']);
});

test('a change is noticed that the system kept silent about, as there were too many', async () => {
  const others = [await write('Documents/a.txt'), await write('Documents/b.txt')];
  const gone = await write('Documents/gone.txt');
  await indexer.setFolders([documents]);
  // More than the system keeps. Those of one file after the other would count as one.
  for (let round = 0; round < 10_000; round += 1) for (const path of others) utimesSync(path, 1, 1);
  // Follows 20,000 changes in the same turn, more than the 16,384 that the system keeps, so
  // nothing tells of this one. More than 8192 at once make the indexer look at everything two
  // seconds later, and that finds it.
  rmSync(gone);
  await waitFor('gone', []);
});

test('a file whose reading ends the process doesn’t keep others from being read for ever', async () => {
  const deadly = await write('Documents/deadly.txt', 'poison');
  await utimes(await write('Documents/other.txt', 'unicorn'), 1, 1);
  await utimes(deadly, 2, 2);
  for (let start = 0; start < 3; start += 1) {
    // All that such a file leaves is that it was begun.
    const read = vi.fn(() => new Promise<string>(() => {}));
    // Ends with each round, while the writer and what it has noted of the attempts remain. The
    // shared indexer has no folders yet and doesn't interfere.
    using ended = new FileIndexer(writer, { reader: { read, rest() {} } });
    await ended.setFolders([documents]);
    await vi.waitFor(() => expect(read).toHaveBeenCalledWith(documents, 'deadly.txt'), patience);
  }
  // This reader could read the file, but after three attempts without a text it is left out.
  await indexer.setFolders([documents]);
  await waitFor('unicorn', ['other.txt'], { contentSearch: true });
  expect(find('poison', { contentSearch: true })).toEqual([]);
});

test('a folder that goes and comes back, as on a drive, is followed again', async () => {
  // With the usual ten seconds between two looks the test would take too long.
  using patient = new FileIndexer(writer, { returnLookIntervalMs: 20 });
  await write('Documents/sub/zebra.txt');
  await patient.setFolders([documents]);
  await rename(documents, `${documents}-unplugged`);
  await waitFor('zebra', []);
  await rename(`${documents}-unplugged`, documents);
  await waitFor('zebra', ['zebra.txt']);
  // Shows that the folders below are watched again, not merely listed once.
  await write('Documents/sub/tiger.txt');
  await waitFor('tiger', ['tiger.txt']);
});

test('keeps the index for the next start, without what has gone and what is no longer allowed', async () => {
  const contentSearch = true;
  await write('Documents/kept.txt', 'unicorn');
  await write('Documents/sub/gone.txt');
  await write('Pictures/other.txt');
  // `sub` lies in Documents and comes with that, so it isn't walked a second time.
  await indexer.setFolders([documents, join(documents, 'sub'), join(folder.path, 'Pictures')]);
  await waitFor('unicorn', ['kept.txt'], { contentSearch });
  close();

  await rm(join(documents, 'sub'), { recursive: true });
  await write('Documents/late.txt');
  open();
  // Before any folder is set, so this comes from what the former run has stored.
  expect(find('unicorn', { contentSearch })).toEqual(['kept.txt']);
  await indexer.setFolders([documents]);
  expect(find('txt').sort()).toEqual(['kept.txt', 'late.txt']);
  // Searches above both folders. So it is the index that has lost other.txt, not the search that
  // leaves it out.
  expect(find('other', { folders: [folder.path] })).toEqual([]);
});

test('what deleted files have said is erased from the disk', async () => {
  for (let number = 0; number < 30; number += 1) await write(`Documents/${number}.txt`, 'unicorn');
  const gone = await write('Documents/gone.txt', 'armadillo');
  await indexer.setFolders([documents]);
  await waitFor('armadillo', ['gone.txt'], { contentSearch: true });
  close();
  // Looks at the bytes on the disk instead of searching, as SQLite can leave deleted content in
  // the database or its log.
  const isReadable = () =>
    ['index.db', 'index.db-wal'].some((name) =>
      readFileSync(join(folder.path, name)).includes('armadillo'),
    );
  // Without this, the test would also pass if the word could never be seen in the files.
  expect(isReadable()).toBe(true);
  await rm(gone);
  // A new indexer hasn't erased anything yet, so it does so within `setFolders`. The former one
  // would wait for 24 hours.
  open();
  await indexer.setFolders([documents]);
  expect(isReadable()).toBe(false);
});

test('whoever allows the whole disk doesn’t mean the system’s own folders', async () => {
  await indexer.setFolders(['/proc']);
  // Searches from the root of the disk, so only a missing entry can explain that /proc/version
  // isn't found.
  expect(find('version', { folders: ['/'] })).toEqual([]);
});

test('an index that can’t be read is made anew, and searches go on', async () => {
  await write('Documents/plan.txt');
  await indexer.setFolders([documents]);
  expect(find('plan')).toEqual(['plan.txt']);
  close();
  await writeFile(join(folder.path, 'index.db'), 'x'.repeat(5000));
  open();
  // All names come from the folders again, so nothing of the damaged database is needed. The same
  // `index` has to find them in the new one.
  await indexer.setFolders([documents]);
  expect(find('plan')).toEqual(['plan.txt']);
});

test('recent files are those that were changed or opened last', async () => {
  // Days since the last change. opened.txt was changed 30 days ago but opened 3 days ago, so it
  // belongs between 1 and 5; ancient.txt is too old for the list.
  const days = { 'changed.txt': 1, 'older.txt': 5, 'opened.txt': 30, 'ancient.txt': 100 };
  const dateOf = (daysAgo: number) => new Date(Date.now() - daysAgo * 86_400_000);
  for (const [name, daysAgo] of Object.entries(days)) {
    await utimes(await write(`Documents/a & b/${name}`), dateOf(daysAgo), dateOf(daysAgo));
  }
  // Escaped twice, as in such a list: the space for the URL, the ampersand for XML. Both have to
  // be undone to get to `a & b`.
  const address = (name: string) => `file://${documents}/a%20&amp;%20b/${name}`;
  // deleted.txt doesn't exist and /etc/passwd is outside of the allowed folders. Both were visited
  // just now, so they would come first if they weren't left out.
  await write(
    'share/recently-used.xbel',
    `<xbel><bookmark href="${address('opened.txt')}" visited="${dateOf(3).toISOString()}">
    <bookmark href="${address('deleted.txt')}" visited="${dateOf(0).toISOString()}">
    <bookmark href="file:///etc/passwd" visited="${dateOf(0).toISOString()}"></xbel>`,
  );
  await indexer.setFolders([documents]);
  const environment = { XDG_DATA_HOME: join(folder.path, 'share') };
  const files = await findRecentFiles(index, [documents], environment);
  expect(files.map(({ filename }) => filename)).toEqual(['changed.txt', 'opened.txt', 'older.txt']);
});
