/*
 * Tests what the host writes to and reads from the desktop's files: handlers of URL schemes, the
 * entry that starts the application at login, the default browser and the user's folders. A small
 * shell script stands for the application and records its arguments, so that a link can be
 * followed through the desktop to the program it starts. The tests share one desktop and its home
 * folder, so files written by one are still there for the next.
 */
import { chmod, mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { createLoginItem } from '#host/linux/desktop/login-item.ts';
import { createShell } from '#host/linux/desktop/shell.ts';
import { createUserFolders } from '#host/linux/desktop/standard-folders.ts';
import { createUrlHandlers } from '#host/linux/desktop/url-handlers.ts';
import { readKeyFile } from '#runtime/linux/key-file.ts';
import { type Desktop, openDesktop } from './desktop.ts';

let desktop: Desktop;
let home: string;
let written: string;

beforeAll(async () => {
  desktop = await openDesktop();
  home = String(desktop.env.HOME);
  written = join(home, 'arguments');
});
afterAll(() => desktop?.close());

/** Stands for the application: writes its arguments into a file. */
async function application(name: string, ...args: string[]) {
  const program = join(home, name);
  // Puts each argument on a line of its own and replaces the file at every start, so it shows the
  // latest start only.
  await writeFile(program, `#!/bin/sh\nprintf '%s\\n' "$@" > '${written}'\n`);
  await chmod(program, 0o700);
  const startCommand = [program, ...args];
  return { name: 'Vesk', desktopId: 'vesk', startCommand, environment: desktop.env };
}
/**
 * Without `trimEnd` the last line break would add an empty argument. Until the program has run for
 * the first time the file is missing and this rejects, which `waitFor` takes as a reason to try
 * again.
 */
const writtenArguments = async () => (await readFile(written, 'utf8')).trimEnd().split('\n');
const waiting = { timeout: 20_000 };

test('links of our scheme reach the application as they are, wherever it lies', async () => {
  const handlers = createUrlHandlers(await application("Zoé's program", '--flag=1'));
  expect(await handlers.setAsDefaultProtocolClient('vesk-test')).toBe(true);
  // Registering again succeeds as well, while a text that is no valid scheme is turned down with
  // false.
  expect(await handlers.setAsDefaultProtocolClient('vesk-test')).toBe(true);
  expect(await handlers.setAsDefaultProtocolClient('../x')).toBe(false);

  const shell = createShell({
    sessionBus: Promise.resolve(undefined),
    environment: desktop.env,
  });
  // Holds characters that a shell or a desktop entry could act on: a percent sign, `&`, `;`, `$()`
  // and backquotes. The space and the apostrophe in the program's name try the same for the
  // command.
  const url = 'vesk-test://oauth-redirect?code=a%20b&x=$(id);`id`';
  await shell.openExternal(url);
  await vi.waitFor(
    async () => expect(await writtenArguments()).toEqual(['--flag=1', url]),
    waiting,
  );

  // The other application has a user-data folder of its own, and so its own sign-in.
  const others = createUrlHandlers(await application('program', '--flag=2'));
  // True does not mean that links now come here: the next one still reaches the program with
  // `--flag=1`. Only `expectLinks` moves them to this one.
  expect(await others.setAsDefaultProtocolClient('vesk-test')).toBe(true);
  await shell.openExternal(`${url}&first`);
  await vi.waitFor(
    async () => expect(await writtenArguments()).toEqual(['--flag=1', `${url}&first`]),
    waiting,
  );
  await others.expectLinks();
  await shell.openExternal(url);
  await vi.waitFor(
    async () => expect(await writtenArguments()).toEqual(['--flag=2', url]),
    waiting,
  );

  // The message has to end right after the `x`, so the query, which may hold a secret, stays out
  // of it.
  await expect(shell.openExternal('no-such-scheme:x?secret')).rejects.toThrow(/no-such-scheme:x'$/);
  await expect(shell.openExternal('--help')).rejects.toThrow();
  await expect(shell.openPath(join(home, 'missing'))).rejects.toThrow('ENOENT');
});

test('starts with the session, until the user or we switch it off', async () => {
  const options = await application('program', '--flag=1');
  const item = createLoginItem({ ...options, arguments: [] });
  expect(await item.getLoginItemSettings()).toMatchObject({ openAtLogin: false });
  await item.setLoginItemSettings({ openAtLogin: true, openAsHidden: true });
  expect(await item.getLoginItemSettings()).toEqual({
    openAtLogin: true,
    openAsHidden: true,
    wasOpenedAtLogin: false,
    wasOpenedAsHidden: false,
  });

  // What the desktop starts at login.
  const file = join(String(desktop.env.XDG_CONFIG_HOME), 'autostart', 'vesk.desktop');
  const content = await readFile(file, 'utf8');
  // The first two words of the command are the program and its own flag. All words after the
  // program are handed to a second item as its arguments, which is how an application learns that
  // the session started it, and hidden.
  const [program, ...args] =
    readKeyFile(content).get('Desktop Entry')?.get('Exec')?.split(' ') ?? [];
  expect([program, args[0]]).toEqual(options.startCommand);
  const started = createLoginItem({ ...options, arguments: args });
  expect(await started.getLoginItemSettings()).toMatchObject({
    wasOpenedAtLogin: true,
    wasOpenedAsHidden: true,
  });

  // Does what the user does by switching the entry off in the desktop's settings: the file stays,
  // yet it counts as off.
  await writeFile(file, content.replace('enabled=true', 'enabled=false'));
  expect(await item.getLoginItemSettings()).toMatchObject({ openAtLogin: false });
  // Switching on again wins over the user's earlier choice. The hidden start is not remembered
  // from before: left out, it is false.
  await item.setLoginItemSettings({ openAtLogin: true });
  expect(await item.getLoginItemSettings()).toMatchObject({
    openAtLogin: true,
    openAsHidden: false,
  });
  await item.setLoginItemSettings({ openAtLogin: false });
  expect(await item.getLoginItemSettings()).toMatchObject({ openAtLogin: false });
});

test("names the user's browser and folders as the desktop does", async () => {
  const applications = join(String(desktop.env.XDG_DATA_HOME), 'applications');
  await mkdir(applications, { recursive: true });
  // Has three names to choose from: the German one, the plain one and that of an action in a later
  // section. Only the plain one of the main section is right here.
  await writeFile(
    join(applications, 'some-browser.desktop'),
    '[Desktop Entry]\nType=Application\nName[de]=Ein Browser\nName=Some Browser\nExec=true %u\n' +
      'MimeType=x-scheme-handler/http;x-scheme-handler/https;text/html;\n' +
      '[Desktop Action new]\nName=New Window\n',
  );
  await writeFile(
    join(String(desktop.env.XDG_CONFIG_HOME), 'mimeapps.list'),
    '[Default Applications]\nx-scheme-handler/http=some-browser.desktop\n' +
      'x-scheme-handler/https=some-browser.desktop\ntext/html=some-browser.desktop\n',
  );
  expect(await createUrlHandlers(await application('program')).defaultBrowser()).toBe(
    'Some Browser',
  );

  await mkdir(join(home, 'Documents'));
  // A desktop folder equal to the home folder counts as none, hence undefined. Documents is
  // missing from this file and is found by its usual name, and Downloads follows the file, though
  // this test makes no such folder.
  await writeFile(
    join(String(desktop.env.XDG_CONFIG_HOME), 'user-dirs.dirs'),
    '# made by the desktop\nXDG_DESKTOP_DIR="$HOME"\nXDG_DOWNLOAD_DIR="$HOME/Téléchargements"\n',
  );
  const path = createUserFolders(desktop.env);
  expect(path('home')).toBe(home);
  expect(path('desktop')).toBeUndefined();
  expect(path('documents')).toBe(join(home, 'Documents'));
  expect(path('downloads')).toBe(join(home, 'Téléchargements'));
});
