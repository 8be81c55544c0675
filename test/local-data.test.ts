/*
 * Puts three unusual words into sources that the application can search, switches these sources on
 * and off through its services, and looks for the words in the files under its user data. They
 * must first appear and then vanish, both while the application runs and after it has quit. The
 * desktop's files are laid out before the application starts.
 */
import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { makeHistory } from '#services/browser-data/testing/make-history.ts';
import { openDesktop } from './desktop.ts';
import { takeMesh } from './page-mesh.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 120_000, interval: 500 };

test('what is no longer searched on this machine stands in no file of ours', async () => {
  await using desktop = await openDesktop();
  const { HOME = '', XDG_CONFIG_HOME = '' } = desktop.env;
  const contracts = join(HOME, 'Contracts');
  await mkdir(contracts);
  // Each word stands for one way in: quokkadoc is only in a file's name, wombatword only in its
  // text, and echidnapage only in the title of a visited page.
  await writeFile(join(contracts, 'quokkadoc.txt'), 'The wombatword clause');
  const browser = join(XDG_CONFIG_HOME, 'google-chrome');
  await mkdir(join(browser, 'Default'), { recursive: true });
  const profiles = { profile: { info_cache: { Default: { name: 'Zoe' } } } };
  await writeFile(join(browser, 'Local State'), JSON.stringify(profiles));
  makeHistory(join(browser, 'Default/History'), [
    ['https://docs.google.com/document/d/1/edit', 'Echidnapage', 13_400_000_000_000_000n],
  ]);

  await using application = await startSignedIn({ desktop });
  const page = await application.page('launcher');
  await takeMesh(page);
  // The function runs in the page and sees nothing of this scope, so the path and the switch are
  // handed over as an argument. The system directories are read and written back unchanged; only
  // the custom folder and the switches differ.
  const choose = (isOn: boolean) =>
    page.evaluate(
      async ({ isOn, path }) => {
        const settings = testMesh.getp('settings');
        const { systemDirectories } = await settings.get('localFiles');
        const folder = { id: 'contracts', path, displayName: 'Contracts', enabled: true };
        await settings.set('localFiles', {
          enabled: isOn,
          systemDirectories,
          customDirectories: isOn ? [folder] : [],
        });
        await testMesh.getp('pelloc-browser-data').chooseProfile('chrome', 'Default', isOn);
      },
      { isOn, path: contracts },
    );
  const words = ['quokkadoc', 'wombatword', 'echidnapage'];
  // Decoding as latin1 turns each byte into one character, so binary files such as databases can
  // be searched for plain words as well. Lower case is needed because the page's title is written
  // "Echidnapage". The result keeps the order of the words list.
  const findWords = async () => {
    const entries = await readdir(application.userDataPath, {
      recursive: true,
      withFileTypes: true,
    });
    const contents = await Promise.all(
      entries
        .filter((entry) => entry.isFile())
        // Some go while we look.
        .map(({ parentPath, name }) => readFile(join(parentPath, name), 'latin1').catch(() => '')),
    );
    const all = contents.map((content) => content.toLowerCase());
    return words.filter((word) => all.some((content) => content.includes(word)));
  };

  await choose(true);
  // All three must be found first; without this the empty result below would prove nothing.
  await vi.waitFor(async () => expect(await findWords()).toEqual(words), patience);
  await choose(false);
  await vi.waitFor(async () => expect(await findWords()).toEqual([]), patience);
  await application.quit();
  // Looked at once, without waiting: after the quit nothing is left that could still tidy up.
  expect(await findWords()).toEqual([]);
});
