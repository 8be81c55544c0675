/*
 * Offers message boxes, error boxes and choosers for files and folders, each shown as a page by
 * "runDialog". The public methods turn their options into the contents of a page and queue up
 * behind the dialog before them. Both choosers share one helper, which reads the first folder,
 * answers the page's requests for others and joins the result into paths. The presence of a file
 * name tells the page whether to save or to choose.
 */
import { basename, dirname, isAbsolute, join, resolve } from 'node:path';
import type { HostApp, HostDialogs, MessageBoxOptions } from '../../../host.ts';
import type { DialogTexts, HostOptions } from '../../../host-options.ts';
import {
  type ChooserContents,
  type ChooserMessage,
  type ChooserResult,
  chooserPage,
} from './chooser-page.ts';
import { readFolder } from './folder-contents.ts';
import { type MessageContents, messagePage } from './message-page.ts';
import { type DialogSurroundings, runDialog } from './run-dialog.ts';

/** Dialogs that look like the application, one at a time. */
export function createDialogs(options: {
  surroundings: DialogSurroundings;
  userFolder: HostApp['path'];
  texts: HostOptions['dialogTexts'];
}): HostDialogs {
  const { surroundings, userFolder } = options;
  const home = userFolder('home') ?? '/';
  let last: Promise<unknown> = Promise.resolve();
  // Starts a dialog once the former one has settled. The caller gets the real result with its
  // error, while the queue keeps a version that can't reject, so one failed dialog doesn't block
  // those after it.
  function inTurn<Result>(open: () => Promise<Result>): Promise<Result> {
    const result = last.then(open);
    last = result.catch(() => undefined);
    return result;
  }

  async function choose(
    contents: Pick<ChooserContents, 'title' | 'fileName' | 'multiple'>,
    folder: string,
    owner: MessageBoxOptions['window'],
    texts: DialogTexts,
  ): Promise<readonly string[]> {
    // Folders that the user doesn't have are left out. The home folder gets a translated name, the
    // others the last part of their path.
    const places = (['home', 'desktop', 'documents', 'downloads'] as const).flatMap((name) => {
      const path = userFolder(name);
      return path ? [{ name: name === 'home' ? texts.home : basename(path), path }] : [];
    });
    // A first folder that can't be read is replaced by home. Later ones, asked for by the page,
    // are shown with their problem instead.
    const found = await readFolder(folder, texts);
    const start: ChooserMessage = {
      kind: 'start',
      ...contents,
      places: [...places, { name: texts.computer, path: '/' }],
      folder: found.problem ? await readFolder(home, texts) : found,
      texts,
    };
    const result = await runDialog(surroundings, chooserPage, {
      title: contents.title,
      contents: start,
      ...(owner ? { owner } : {}),
      answer: async (path): Promise<ChooserMessage> => ({
        kind: 'folder',
        folder: await readFolder(resolve(String(path)), texts),
      }),
    });
    // A cancelled dialog gives an empty list. Joining drops an empty name, so "/srv/data" with ""
    // stays "/srv/data", which is how the folder on show is chosen.
    return ((result ?? []) as ChooserResult).map((entry) => join(entry.folder, entry.name));
  }

  const dialogs: HostDialogs = {
    messageBox: (box) =>
      inTurn(async () => {
        const { buttons = ['OK'], defaultId = 0, window } = box;
        const contents: MessageContents = {
          type: box.type,
          message: box.message,
          detail: box.detail ?? '',
          buttons,
          defaultId,
        };
        const result = await runDialog(surroundings, messagePage, {
          title: box.title ?? box.message,
          contents,
          ...(window ? { owner: window } : {}),
        });
        // Closing must not do what the first button offers.
        const closed = box.cancelId ?? buttons.length - 1;
        // The type is tested because the first button's index, 0, is falsy. With three buttons and
        // no "cancelId", closing gives 2.
        return { response: typeof result === 'number' ? result : closed };
      }),
    // Returns at once without a promise, so a failure to show the box is logged together with its
    // text.
    errorBox(title, content) {
      dialogs
        .messageBox({ type: 'error', message: title, detail: content })
        .catch((error: unknown) => console.error(title, content, error));
    },
    saveFile: ({ title, defaultPath = '', window }) =>
      inTurn(async () => {
        const texts = await options.texts();
        // "/tmp/a/b.txt" opens "/tmp/a" with the name "b.txt". A bare "b.txt" or no path at all
        // opens the downloads folder, or the next one that exists.
        const folder = isAbsolute(defaultPath)
          ? dirname(defaultPath)
          : (userFolder('downloads') ?? userFolder('documents') ?? home);
        const fileName = basename(defaultPath);
        const contents = { title: title ?? texts.save, fileName, multiple: false };
        // Cancelling gives an empty list, so the path is undefined.
        const [path] = await choose(contents, folder, window, texts);
        return path;
      }),
    openFolders: ({ title, defaultPath = home, multiple = false, window }) =>
      inTurn(async () => {
        const texts = await options.texts();
        const contents = { title: title ?? texts.chooseFolder, fileName: undefined, multiple };
        return choose(contents, defaultPath, window, texts);
      }),
  };
  return dialogs;
}
