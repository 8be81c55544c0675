/*
 * Tests menus and dialogs of a running application with real key presses, sent by `xdotool`. One
 * application with one window, "main", serves all the tests, and scripts sent into it open the
 * menus and dialogs while the test process presses the keys. Such a script stays pending until the
 * user has answered, so its promise is kept, the keys are pressed, and only then is it awaited.
 * Focus and clipboard change with a delay and are therefore polled.
 */
import { execFile } from 'node:child_process';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { openX11Connection } from '#host/linux/x11/connection.ts';
import { type Desktop, openDesktop, temporaryFolder } from './desktop.ts';
import { type HostApp, startHostApp } from './host-app/start-host-app.ts';

const patience = { timeout: 30_000 };
/**
 * Disposes in reverse order: the application ends first, then its data folder goes, and the
 * desktop it was shown on comes last.
 */
const stack = new AsyncDisposableStack();
let desktop: Desktop;
let app: HostApp;
let dataFolder: string;

beforeAll(async () => {
  desktop = stack.use(await openDesktop());
  dataFolder = stack.use(await temporaryFolder()).path;
  app = stack.use(await startHostApp(desktop.env, dataFolder));
  await app.run(async ({ open }) => {
    await (await open('main')).show();
  });
  await mainHasFocus();
  // Each dialog is a window of its own, which a busy machine takes seconds to make.
}, 120_000);
afterAll(() => stack.disposeAsync());

const press = (...keys: string[]) =>
  promisify(execFile)('xdotool', ['key', ...keys], { env: desktop.env });

const mainHasFocus = () =>
  vi.waitFor(async () => {
    expect(await app.run(({ window }) => window('main').isFocused())).toBe(true);
  }, patience);

/** An open menu holds the keyboard, so that nobody else gets it. */
async function menuIsOpen() {
  await vi.waitFor(async () => {
    const connection = await openX11Connection(desktop.display);
    // Tries to take the keyboard as another program would. The X server answers 1 when somebody
    // else has already grabbed it, which here is the menu; 0 would mean that we got it.
    const status = await connection.call('GrabKeyboard', connection.root, 0, 0, 1, 1);
    // Gives the keyboard back if we got it.
    connection.close();
    await connection.closed;
    expect(status).toBe(1);
  }, patience);
}

/** What comes before a dialog has the keyboard goes to the window below, so we press again. */
async function answerWith<Result>(answer: Promise<Result>, key: string): Promise<Result> {
  const answered = vi.fn();
  const watched = answer.finally(answered);
  // The loop may still be pressing keys when the answer fails. This handler keeps the rejection
  // from counting as unhandled, and the last line still throws it to the caller.
  watched.catch(() => undefined);
  while (answered.mock.calls.length === 0) {
    await press(key);
    // Waits 300 milliseconds before the next press, or less if the answer comes sooner.
    await Promise.race([watched, new Promise((resolve) => setTimeout(resolve, 300))]);
  }
  return await watched;
}

test('a menu leaves focus and selection to the window below, and its commands work there', async () => {
  // A page that has just come may still be about to focus its field.
  await vi.waitFor(async () => {
    const copied = await app.run(async ({ host, window }) => {
      window('main').page.selectAll();
      window('main').page.copy();
      return await host.clipboard.readText();
    });
    expect(copied).toBe('some text');
  }, patience);
  // Overwrites the text copied above, so that finding "some text" again proves that the menu's own
  // command copied it.
  await app.run(({ host }) => host.clipboard.write({ text: 'before' }));
  const menu = app.run(async ({ host, window, events }) => {
    // Remembers where the list ends, so that only events during the menu are returned. The empty
    // list expected below means that the window lost no focus meanwhile.
    const before = events.length;
    window('main').page.selectAll();
    const template = [{ label: 'First' }, { role: 'copy' as const }];
    await host.menus.popup(template, { window: window('main') });
    return events.slice(before);
  });
  await menuIsOpen();
  // The first Down reaches "First", the second the copy command, and Return runs it.
  await press('Down', 'Down', 'Return');
  expect(await menu).toEqual([]);
  await vi.waitFor(async () => {
    expect(await app.run(({ host }) => host.clipboard.readText())).toBe('some text');
  }, patience);
});

test('keys of the application menu work in its windows, hidden entries included', async () => {
  await app.run(({ host, events }) => {
    const entry = (name: string) => ({ label: name, click: () => void events.push(name) });
    host.menus.setApplicationMenu([
      {
        label: 'File',
        submenu: [
          { ...entry('chat'), accelerator: 'CommandOrControl+N' },
          { ...entry('hidden'), accelerator: 'CommandOrControl+H', visible: false },
          { ...entry('disabled'), accelerator: 'CommandOrControl+J', enabled: false },
        ],
      },
    ]);
  });
  await mainHasFocus();
  await vi.waitFor(async () => {
    // The disabled entry's key goes first. Once the other two have shown up, its press has been
    // dealt with too, so its absence means something. Repeated attempts may add an event twice,
    // which the sets even out.
    await press('ctrl+j', 'ctrl+n', 'ctrl+h');
    const events = await app.run((scope) => scope.events);
    const chosen = events.filter((event) => /^(chat|hidden|disabled)$/.test(event));
    expect(new Set(chosen)).toEqual(new Set(['chat', 'hidden']));
  }, patience);
});

test('dialogs take the keyboard, answer, and give the focus back', async () => {
  const question = app.run(({ host, window }) =>
    host.dialogs.messageBox({
      message: 'Log out?',
      buttons: ['Log out', 'Stay', 'Cancel'],
      defaultId: 1,
      window: window('main'),
    }),
  );
  // Return picks the default button, number 1, "Stay".
  expect(await answerWith(question, 'Return')).toEqual({ response: 1 });
  const closed = app.run(({ host }) =>
    host.dialogs.messageBox({ message: 'Log out?', buttons: ['Log out', 'Cancel'] }),
  );
  // No button was named for cancelling, yet Escape gives 1, the place of "Cancel" in this list.
  expect(await answerWith(closed, 'Escape')).toEqual({ response: 1 });

  const existing = join(dataFolder, 'log.txt');
  await writeFile(existing, '');
  // The path travels as the script's input, because the function's text can't reach the variable
  // out here. Return then accepts the proposed name, even though that file exists.
  const file = app.run(({ host }, defaultPath) => host.dialogs.saveFile({ defaultPath }), existing);
  expect(await answerWith(file, 'Return')).toBe(existing);
  const cancelled = app.run(({ host }) => host.dialogs.openFolders({}));
  // Giving up the choice of folders yields an empty list, not an error.
  expect(await answerWith(cancelled, 'Escape')).toEqual([]);
  await mainHasFocus();
  // Each dialog is a window of its own, which a busy machine takes seconds to make.
}, 120_000);
