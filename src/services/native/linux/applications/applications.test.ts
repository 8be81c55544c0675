/*
 * Tests how Linux applications are listed and followed, with real desktop entries and icon themes
 * in a temporary folder. The environment points all its data and configuration folders there, so
 * the programs installed on the machine don't matter. The tests share that folder, and entries
 * written by one remain for the next.
 */
import { mkdir, readFile, symlink, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { firstValueFrom, toArray } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import { ApplicationIconCache } from '../../application-icon-cache.ts';
import { followLinuxApplications } from './follow-applications.ts';
import { listLinuxApplications } from './list-applications.ts';

let folder: TemporaryFolder;
let environment: NodeJS.ProcessEnv;
let icons: ApplicationIconCache;

beforeAll(async () => {
  folder = await temporaryFolder();
  const home = (name: string) => join(folder.path, name);
  // The expectations rest on these values: the language picks the names, the desktop decides which
  // entries are shown and where the icon theme is read, and PATH is where TryExec is looked up.
  environment = {
    HOME: folder.path,
    PATH: '/bin',
    LANG: 'de_AT.UTF-8',
    XDG_CURRENT_DESKTOP: 'KDE',
    XDG_CONFIG_HOME: home('config'),
    XDG_DATA_HOME: home('own'),
    XDG_DATA_DIRS: home('shared'),
  };
  icons = await ApplicationIconCache.open({ folder: home('images'), address: '/images/' });
});
afterAll(() => folder.remove());

async function write(name: string, content: string) {
  const path = join(folder.path, name);
  await mkdir(dirname(path), { recursive: true });
  await writeFile(path, content);
}

/**
 * The fields given come after the common ones, so a test writes just what matters to it.
 */
const writeEntry = (name: string, fields: string) =>
  write(`${name}.desktop`, `[Desktop Entry]\nType=Application\nExec=x\n${fields}`);

const list = () => firstValueFrom(listLinuxApplications(icons, environment).pipe(toArray()));

test('lists what the desktop offers, as the user knows it', async () => {
  // The language is de_AT, for which there is no name, so the one for "de" has to be found.
  await writeEntry(
    'shared/applications/calc',
    'Name=Calculator\nName[de]=Rechner\nName[fr]=Calculette',
  );
  // The subfolder becomes part of the entry's identifier, kde-panel, which equals that of the next
  // file. The user's own folder comes before the shared one, so this entry wins.
  await writeEntry('own/applications/kde/panel', 'Name=Screens\nCategories=Qt;Settings;');
  await writeEntry('shared/applications/kde-panel', 'Name=Hidden by the other one');
  // Shown because KDE is among its desktops and sh is found in /bin. The "\s" stands for a blank,
  // and of the two types just the scheme handler names a protocol.
  await writeEntry(
    'shared/applications/mail',
    'Name=Mail\\sbox\nMimeType=text/html;x-scheme-handler/mailto;\nOnlyShowIn=GNOME;KDE;\nTryExec=sh',
  );
  // Each of these fields alone must be enough to keep an entry out of the list.
  const hidden = [
    'NoDisplay=true',
    'Hidden=true',
    'OnlyShowIn=GNOME;',
    'NotShowIn=KDE;',
    'TryExec=nope',
  ];
  for (const [index, field] of hidden.entries()) {
    await writeEntry(`shared/applications/hidden${index}`, `Name=Hidden\n${field}`);
  }
  // Leads back to the parent folder, so a search that follows links without care would never end.
  await symlink('..', join(folder.path, 'shared/applications/circle'));
  await write('shared/applications/link.desktop', '[Desktop Entry]\nType=Link\nName=Link\nExec=x');

  const found = (await list()).map(({ name, type, protocol }) => [name, type, protocol]);
  expect(found).toEqual([
    ['Screens', 'SETTING', []],
    ['Rechner', 'APPLICATION', []],
    ['Mail box', 'APPLICATION', ['mailto']],
  ]);
});

test('icons come from the user’s theme, what it inherits, then from the program itself', async () => {
  await write('config/kdeglobals', '[Icons]\nTheme=mine\n');
  const apps = (size: number) => `[${size}/apps]\nSize=${size}\nContext=Applications\n`;
  // The directories stand neither in rising nor falling order. The expected 64 for the icon "a" is
  // therefore neither the first, the last by size nor the largest.
  await write(
    'own/icons/mine/index.theme',
    `[Icon Theme]\nInherits=parent,hicolor\nDirectories=16/apps,256/apps,64/apps\n${apps(16)}${apps(256)}${apps(64)}`,
  );
  await write('shared/icons/parent/index.theme', `[Icon Theme]\nDirectories=64/apps\n${apps(64)}`);
  await write('shared/icons/hicolor/index.theme', `[Icon Theme]\nDirectories=64/apps\n${apps(64)}`);
  for (const size of [16, 256, 64]) await write(`own/icons/mine/${size}/apps/a.png`, `a ${size}`);
  // The user's theme has "b" only in a small size. It must still win over the larger one of the
  // parent theme.
  await write('own/icons/mine/16/apps/b.svg', 'b 16');
  for (const theme of ['parent', 'hicolor']) {
    for (const icon of 'bc')
      await write(`shared/icons/${theme}/64/apps/${icon}.png`, `${icon} ${theme}`);
  }
  await write('shared/icons/hicolor/64/apps/d.png', 'd hicolor');
  await write('e.png', 'e');
  const fields = {
    a: 'a',
    b: 'b',
    c: 'c.png',
    d: 'd',
    e: join(folder.path, 'e.png'),
    f: '/etc/passwd',
  };
  for (const [name, icon] of Object.entries(fields)) {
    await writeEntry(`own/applications/${name}`, `Name=${name}\nIcon=${icon}`);
  }

  const readIcons = async () => {
    // Leaves out the entries of the test before, which are still in the folder.
    const applications = (await list()).filter(({ name }) => name in fields);
    return Promise.all(
      applications.map(({ icon }) =>
        icon ? readFile(join(folder.path, icon), 'utf8') : undefined,
      ),
    );
  };
  // The path /etc/passwd exists on most systems but is no image, so no icon may come from it.
  expect(await readIcons()).toEqual(['a 64', 'b 16', 'c parent', 'd hicolor', 'e', undefined]);
  // The path stays the same and only the content changes, so an icon stored earlier for this path
  // must not be used again.
  await write('e.png', 'another e');
  expect((await readIcons())[4]).toBe('another e');
});

test('tells when a program was installed, also where some folders are missing', async () => {
  await mkdir(join(folder.path, 'own/applications'), { recursive: true });
  const XDG_DATA_DIRS = join(folder.path, 'missing');
  // The subscription starts here, before the entry is written. Awaiting it at once would block the
  // write that it waits for.
  const change = firstValueFrom(followLinuxApplications({ ...environment, XDG_DATA_DIRS }));
  await writeEntry('own/applications/new', 'Name=New');
  await change;
});
