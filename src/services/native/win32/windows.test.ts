import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { firstValueFrom, toArray } from 'rxjs';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import type { FileSearch } from '../file-search.ts';
import { recordedProgram } from '../testing/recorded-program.ts';
import { win32ListApplications } from './list-applications.ts';
import { buildFileSearch, getRecentWindowsFiles, searchWindowsFiles } from './search-files.ts';

const search = (fields: Partial<FileSearch> = {}): FileSearch => ({
  query: 'plan',
  folders: ['C:\\Docs'],
  contentSearch: false,
  contentTypes: [],
  ...fields,
});

test('the statement stays one, whatever names and words hold', () => {
  const statement = buildFileSearch(
    search({
      query: "o'neil a 50%_[x]",
      folders: ["D:\\Ada's 100%\\"],
      contentTypes: ['folder', 'pdf', 'unknown'],
      changed: { start: new Date('2026-01-02T03:04:05.6Z'), end: new Date('2026-02-01T00:00Z') },
    }),
  );
  expect(statement?.replace(/^SELECT TOP 20 .* FROM SystemIndex /, '')).toBe(
    "WHERE (SYSTEM.ITEMFOLDERPATHDISPLAY = 'D:\\Ada''s 100%' OR SYSTEM.ITEMFOLDERPATHDISPLAY LIKE 'D:\\Ada''s 100[%]\\%')" +
      " AND (System.ItemName LIKE '%o''neil%' AND System.ItemName LIKE '%50[%][_][[]x]%')" +
      " AND (SYSTEM.ITEMFOLDERPATHDISPLAY NOT LIKE '%\\Snagit\\%')" +
      " AND (SYSTEM.FILEEXTENSION != '.lnk' AND SYSTEM.FILEEXTENSION != '.ini' AND SYSTEM.FILEEXTENSION != '.snagx')" +
      " AND (SYSTEM.ITEMTYPE = 'Directory' OR SYSTEM.MIMETYPE = 'application/pdf')" +
      " AND (SYSTEM.DATEMODIFIED >= '2026-01-02T03:04:05' AND SYSTEM.DATEMODIFIED <= '2026-02-01T00:00:00')" +
      ' ORDER BY rank DESC, System.DateAccessed DESC',
  );
  expect(buildFileSearch(search({ query: ' a b ' }))).toBeUndefined();
  expect(buildFileSearch(search({ folders: [] }))).toBeUndefined();
});

const row = (fields: object) => ({
  'SYSTEM.SEARCH.RANK': 1000,
  'SYSTEM.ITEMNAME': 'plan.pdf',
  'SYSTEM.ITEMTYPE': '.pdf',
  'SYSTEM.ITEMFOLDERPATHDISPLAY': 'C:\\Docs',
  'SYSTEM.FILEEXTENSION': '.pdf',
  'SYSTEM.DATEACCESSED': '/Date(32503680000000)/',
  'SYSTEM.MIMETYPE': 'application/pdf',
  'SYSTEM.DATEMODIFIED': null,
  'SYSTEM.SIZE': 7,
  ...fields,
});
const codePage = 'Active code page: 65001\r\n';
const print = (value: unknown) => ({ stdout: codePage + JSON.stringify(value, null, 4) });

test('reads what the index answers; the script gets the statement where nothing can run it', async () => {
  await using folder = await temporaryFolder();
  const collect = async (answer: Parameters<typeof recordedProgram>[2], query = 'plan') => {
    const program = await recordedProgram(folder.path, 'powershell', answer);
    const files = searchWindowsFiles(search({ query }), program.path);
    return { files: await firstValueFrom(files.pipe(toArray())), args: await program.calledWith() };
  };

  const folderRow = { 'SYSTEM.ITEMTYPE': 'Directory', 'SYSTEM.FILEEXTENSION': null };
  const { files, args } = await collect(
    print([
      row({}),
      row({ 'SYSTEM.ITEMNAME': null }),
      row(folderRow),
      row({ 'SYSTEM.DATEMODIFIED': 5 }),
    ]),
    '$(calc) `it`',
  );
  expect(files).toEqual([
    {
      filename: 'plan.pdf',
      path: 'C:\\Docs',
      type: 'pdf',
      itemTypes: ['application/pdf'],
      lastUpdated: 0,
      // A date that hasn't come yet.
      lastUsed: expect.closeTo(Date.now(), -5),
      size: 7,
    },
    expect.objectContaining({ filename: '.pdf' }),
    expect.objectContaining({ type: 'folder' }),
  ]);
  const script = args.at(-1) ?? '';
  expect(script).not.toContain('calc');
  const [, encoded = ''] = /FromBase64String\('([^']*)'\)/.exec(script) ?? [];
  expect(Buffer.from(encoded, 'base64').toString('utf16le')).toContain("'%$(calc)%'");

  expect((await collect(print(row({})))).files).toHaveLength(1);
  expect((await collect({ stdout: codePage })).files).toEqual([]);
});

test.each([
  ['complains', { stdout: codePage, stderr: 'Provider not found' }, 'Provider not found'],
  ['fails', { stdout: codePage, code: 1 }, 'Command failed'],
  ['says nothing', {}, 'neither error nor output'],
  ['is cut off', { stdout: `${codePage}[{` }, 'JSON'],
])('a script that %s is a failure, not an empty list', async (_, answer, message) => {
  await using folder = await temporaryFolder();
  const program = await recordedProgram(folder.path, 'powershell', answer);
  const files$ = getRecentWindowsFiles(['C:\\Docs'], program.path);
  await expect(firstValueFrom(files$.pipe(toArray()))).rejects.toThrow(message);
});

test('lists the known programs of the system and all that the Start menus have', async () => {
  await using folder = await temporaryFolder();
  const menu = 'Microsoft/Windows/Start Menu/Programs';
  for (const file of [
    'System32/calc.exe',
    'System32/svchost.exe',
    `all/${menu}/Tools/Notes.lnk`,
    `own/${menu}/Notes.lnk`,
    `own/${menu}/desktop.ini`,
  ]) {
    await mkdir(join(folder.path, file, '..'), { recursive: true });
    await writeFile(join(folder.path, file), '');
  }
  const environment = {
    SystemRoot: folder.path,
    ALLUSERSPROFILE: join(folder.path, 'all'),
    APPDATA: join(folder.path, 'own'),
  };
  const applications = await firstValueFrom(win32ListApplications(environment).pipe(toArray()));
  expect(applications.map(({ name }) => name).sort()).toEqual(['Calculator', 'Notes', 'Notes']);
});
