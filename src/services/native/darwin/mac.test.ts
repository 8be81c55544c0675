/*
 * Runs the macOS functions against small recorded programs instead of the system's own, so that
 * the tests control what mdfind, iconutil, sips and osascript print. Each test writes such a
 * program into a shared temporary folder and passes its path in place of the one from macTools.
 * The results then show how output is parsed, and the recorded arguments show what was asked.
 * Since the folder is shared, a program written again under the same name replaces the earlier
 * one.
 */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { firstValueFrom, toArray } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import { recordedProgram } from '../testing/recorded-program.ts';
import { getApplicationIcon } from './application-icon.ts';
import { findGoogleDrive } from './google-drive.ts';
import { listMacApplications } from './list-applications.ts';
import { createMacPlatform } from './mac-platform.ts';
import { type MacTools, macTools } from './mac-tools.ts';
import { parsePropertyList } from './property-list.ts';

let folder: TemporaryFolder;
beforeAll(async () => {
  folder = await temporaryFolder();
});
afterAll(() => folder.remove());

/** Stands for the store: the address tells what was stored. */
const icons = {
  // Reports no icon as known, so that a test which needs a known one has to replace this function.
  find: (): string | undefined => undefined,
  store: async (_path: string, image: string) => readFile(image, 'utf8'),
};

/**
 * Makes the missing parent folders too, so a test can name a deep path such as one within a
 * bundle. An existing file is overwritten.
 */
async function write(name: string, content = '') {
  const path = join(folder.path, name);
  await mkdir(dirname(path), { recursive: true });
  await writeFile(path, content);
  return path;
}

/**
 * The query has three kinds of words: a generic one, one with quotes that need escaping, and one
 * of a single letter. The single letter stays in the query because the other words are long enough
 * to search for.
 */
const search = {
  query: 'data "q3" a',
  folders: ['/Users/ada/Documents', '/Users/ada/My files'],
  contentSearch: false,
  contentTypes: [],
};

// The file name holds three blanks and " = " itself, the same marks that part the attributes.
// Reading the record from its end keeps the name whole.
test('asks the system’s index, and reads its records', async () => {
  const record = [
    '/Users/ada/Documents/a   b = c.pdf',
    'kMDItemKind = PDF Document',
    'kMDItemContentTypeTree = (\n    "com.adobe.pdf",\n    "public.item"\n)',
    'kMDItemContentModificationDate = 2024-01-17 20:00:00 +0000',
    'kMDItemLastUsedDate = (null)',
    'kMDItemFSSize = 1234\0',
  ].join('   ');
  // Sixty equal records exceed the limit of 50, so the search has to complete by itself after the
  // fiftieth hit.
  const mdfind = await recordedProgram(folder.path, 'mdfind', { stdout: record.repeat(60) });
  const platform = createMacPlatform(icons, { ...macTools, mdfind: mdfind.path });

  const files = await firstValueFrom(platform.searchFiles(search).pipe(toArray()));
  expect(files).toHaveLength(50);
  expect(files[0]).toEqual({
    filename: 'a   b = c.pdf',
    path: '/Users/ada/Documents',
    type: 'pdf document',
    itemTypes: ['com.adobe.pdf', 'public.item'],
    lastUpdated: Date.UTC(2024, 0, 17, 20),
    lastUsed: 0,
    size: 1234,
  });
  const args = await mdfind.calledWith();
  // One flag for the separator and two arguments for each of the two folders make the five that
  // are compared.
  expect(args.slice(0, 5)).toEqual(['-0', ...search.folders.flatMap((path) => ['-onlyin', path])]);
  const name = 'kMDItemDisplayName ==';
  const type = 'kMDItemContentTypeTree ==';
  // "data" is compared with the name alone, because it is part of so many type identifiers that it
  // would match nearly everything. The other words may match the name or the type.
  expect(args.at(-1)).toBe(
    `(${name} "*data*"cd) && (${name} "*\\"q3\\"*"cd || ${type} "*\\"q3\\"*"cd) && (${name} "*a*"cd || ${type} "*a*"cd)`,
  );

  // The start lies a few milliseconds more than seven days back by the time the query is built.
  // Rounding to whole days still gives -7d, and the end gives 0d.
  const day = 86_400_000;
  const changed = { start: new Date(Date.now() - 7 * day), end: new Date() };
  const narrowed = {
    ...search,
    query: 'q3',
    contentSearch: true,
    contentTypes: ['pdf', 'x'],
    changed,
  };
  await firstValueFrom(platform.searchFiles(narrowed).pipe(toArray()));
  const date = 'kMDItemContentModificationDate';
  // The kind "x" has no identifier and leaves no trace in the query, while "pdf" becomes one
  // comparison. With contentSearch the text attribute takes the place of the name.
  expect((await mdfind.calledWith()).at(-1)).toBe(
    `(kMDItemTextContent == "*q3*"cd || ${type} "*q3*"cd) && (kMDItemContentType == "com.adobe.pdf")` +
      ` && (${date} <= $time.now(0d) && ${date} > $time.now(-7d))`,
  );
});

test('recent files come in the order of their use; a failed search is told', async () => {
  // The day is both the file's name and its time of last use, so the order of the names shows the
  // order of use. The other attributes are unknown to the index and come as (null).
  const record = (day: number) =>
    `/a/${day}   kMDItemKind = (null)   kMDItemContentTypeTree = (null)   kMDItemContentModificationDate = (null)   kMDItemLastUsedDate = 2026-01-0${day} 00:00:00 +0000   kMDItemFSSize = (null)\0`;
  const stdout = [2, 3, 1].map(record).join('');
  const { path } = await recordedProgram(folder.path, 'mdfind', { stdout });
  const platform = createMacPlatform(icons, { ...macTools, mdfind: path });
  const files = await firstValueFrom(platform.getRecentFiles(['/a']).pipe(toArray()));
  expect(files.map(({ filename }) => filename)).toEqual(['3', '2', '1']);
  // Replaces the program at the path that the platform already holds, so the next call meets the
  // failure. What it prints to stderr becomes part of the error's message.
  await recordedProgram(folder.path, 'mdfind', { stderr: 'broken', code: 1 });
  await expect(firstValueFrom(platform.getRecentFiles(['/a']))).rejects.toThrow('broken');
});

const info = (fields: string) =>
  `<?xml version="1.0"?><!DOCTYPE plist><plist version="1.0"><dict>${fields}</dict></plist>`;

test('lists applications with their icons and the addresses that they open', async () => {
  const bundle = (name: string) => join('/Applications', name);
  const record = (path: string, name: string, type: string) =>
    `${path}   kMDItemVersion = 1.2   kMDItemDisplayName = ${name}   kMDItemContentType = ${type}\0`;
  // The preference pane's display name carries its file ending, which the listed name must not
  // have. The application in Downloads must be left out.
  const { path: mdfind } = await recordedProgram(folder.path, 'mdfind', {
    stdout: [
      record(bundle('Notes.app'), 'Notes', 'com.apple.application-bundle'),
      record(
        '/System/Applications/Foo.prefPane',
        'Foo.prefPane',
        'com.apple.systempreference.prefpane',
      ),
      record('/Users/ada/Downloads/Odd.app', 'Odd', 'com.apple.application-bundle'),
    ].join(''),
  });
  const tools = { ...macTools, mdfind };
  // Puts the name of the bundle into the address, which shows that each application was looked up
  // by its own path.
  const known = { ...icons, find: (path: string) => `icon of ${basename(path)}` };
  const applications = await firstValueFrom(listMacApplications(known, tools).pipe(toArray()));
  expect(applications.map(({ name, type, icon }) => [name, type, icon])).toEqual([
    ['Notes', 'APPLICATION', 'icon of Notes.app'],
    ['Foo', 'SETTING', 'icon of Foo.prefPane'],
  ]);
});

// "large" can come only from the images that iconutil writes, and a file's name only from sips.
// The expected value therefore tells which of the two programs made the image.
test.each([
  ['AppIcon', ['AppIcon.icns'], 'large'],
  ['AppIcon.png', ['AppIcon.png'], 'AppIcon.png'],
  ['../secret', ['../secret'], 'large'],
])('the icon %s becomes an image', async (iconFile, files, expected) => {
  // The names have 7, 11 and 9 characters, which gives each case a bundle of its own in the shared
  // folder.
  const bundle = join(folder.path, `${iconFile.length}.app`);
  const key = `<key>CFBundleIconFile</key><string>${iconFile}</string>`;
  await write(`${basename(bundle)}/Contents/Info.plist`, info(key));
  for (const file of files) await write(`${basename(bundle)}/Contents/Resources/${file}`);
  const images = ['icon_16x16.png', 'icon_512x512.png', 'icon_512x512@2x.png', 'odd.png'];
  // The fifth argument is the folder that iconutil shall fill. Just the image with "@" in its name
  // says "large", so a wrong choice among the sizes would show as "small".
  const makeSet = images.map(
    (image) => `echo -n ${image.includes('@') ? 'large' : 'small'} > "$5/${image}"`,
  );
  const tools: MacTools = {
    ...macTools,
    iconutil: (
      await recordedProgram(folder.path, 'iconutil', {
        script: ['mkdir "$5"', ...makeSet].join('\n'),
      })
    ).path,
    sips: (
      await recordedProgram(folder.path, 'sips', { script: 'basename "$4" | tr -d "\\n" > "$6"' })
    ).path,
  };
  const { signal } = new AbortController();
  expect(await getApplicationIcon(bundle, { icons, tools, signal })).toBe(expected);
});

test('reads property lists, and refuses everything else', () => {
  const types =
    '<key>CFBundleURLTypes</key><array><dict><key>CFBundleURLSchemes</key><array><string>a&amp;b</string><string/></array></dict></array>';
  expect(
    parsePropertyList(
      info(`<!-- <x> -->${types}<key>N</key><integer>5</integer><key>T</key><true/>`),
    ),
  ).toEqual({
    CFBundleURLTypes: [{ CFBundleURLSchemes: ['a&b', ''] }],
    N: 5,
    T: true,
  });
  // The first text has no tags at all. The others end before their container is closed, which must
  // fail instead of reading on forever.
  for (const text of ['', '<dict><key>a</key>', '<array>']) {
    expect(() => parsePropertyList(text)).toThrow('Not a property list');
  }
});

test('asks for the microphone only who hasn’t answered yet', async () => {
  // The action is the fifth argument, after the language option, its value, the script option and
  // the script. A script can thus answer "status" and "request" differently.
  const ask = async (script: string) => {
    const { path } = await recordedProgram(folder.path, 'osascript', { script });
    return createMacPlatform(icons, { ...macTools, osascript: path }).requestMicrophonePermission();
  };
  expect(await ask('[ "$5" = request ] && echo 3 || echo 0')).toBe('authorized');
  // Status 1 is "restricted", which counts as an answer. Were the user asked nevertheless, the
  // program would print 3 and the result would be "authorized".
  expect(await ask('[ "$5" = request ] && echo 3 || echo 1')).toBe('denied');
  expect(await ask('exit 1')).toBe('denied');
});

test('finds the folder of Google Drive', async () => {
  expect(await findGoogleDrive(folder.path)).toBeNull();
  // A plain file whose name begins alike must not be taken for the folder.
  await write('Library/CloudStorage/GoogleDrive.txt');
  await write('Library/CloudStorage/GoogleDrive-ada/a');
  expect(await findGoogleDrive(folder.path)).toBe(
    join(folder.path, 'Library/CloudStorage/GoogleDrive-ada'),
  );
});
