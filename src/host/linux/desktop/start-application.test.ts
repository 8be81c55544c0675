/*
 * Checks how commands of desktop entries are taken apart, written and run. The table gives texts
 * to readExecCommand, and the second test sends arguments through execCommand and desktopEntry and
 * expects the same ones back. The last test uses real files and processes in a temporary data
 * folder.
 */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { desktopEntry, execCommand } from './desktop-entry.ts';
import { isApplicationEntry, readExecCommand, startApplication } from './start-application.ts';

const names = { name: 'Note pad', icon: 'pad', path: '/a/pad.desktop' };

// A lone %i becomes two arguments, while %c inside a word is filled in there and may bring a space
// without splitting it. In the last row the entry's own escapes go first, so \\$ becomes \$ and \s
// a space, and only then those within the quotes.
test.each<[string, string[]]>([
  ['/usr/bin/pad %U', ['/usr/bin/pad']],
  [
    'pad --new  "my notes" %i --title=%c',
    ['pad', '--new', 'my notes', '--icon', 'pad', '--title=Note pad'],
  ],
  ['sh -c "exec pad 100%% %f"', ['sh', '-c', 'exec pad 100% ']],
  [String.raw`"/opt/a \\$b\\"c" d\se`, ['/opt/a $b"c', 'd', 'e']],
])('%s runs %j', (exec, command) => {
  expect(readExecCommand(exec, names)).toEqual(command);
});

test('what is written comes back', () => {
  const command = ['/opt/my app', '50% %u', 'back\\slash "q" $HOME', '`it`', '--a=1'];
  const [, exec = ''] = /^Exec=(.*)$/m.exec(desktopEntry({ Exec: execCommand(command) })) ?? [];
  expect(readExecCommand(exec, names)).toEqual(command);
});

test('an application of the desktop starts in its folder; a downloaded entry is a document', async () => {
  await using folder = await temporaryFolder();
  const environment = { ...process.env, XDG_DATA_HOME: folder.path };
  const applications = join(folder.path, 'applications');
  await mkdir(applications);
  const entry = join(applications, 'where.desktop');
  // The file name is relative, so it turns up in the temporary folder only if the program was
  // started there.
  const script = 'pwd > where';
  await writeFile(
    entry,
    desktopEntry({ Exec: execCommand(['sh', '-c', script]), Path: folder.path }),
  );
  expect(isApplicationEntry(entry, environment)).toBe(true);
  expect(isApplicationEntry(join(applications, '../where.desktop'), environment)).toBe(false);
  // This folder shares its beginning with the real one, so comparing without the separator at the
  // end would accept it.
  expect(isApplicationEntry(`${applications}-old/where.desktop`, environment)).toBe(false);

  await startApplication(entry, environment);
  // The start is reported once the process exists, not when the script has finished, hence the
  // waiting.
  await vi.waitFor(
    async () => expect(await readFile(join(folder.path, 'where'), 'utf8')).toBe(`${folder.path}\n`),
    { timeout: 20_000 },
  );
  await writeFile(entry, desktopEntry({ Exec: 'no-such-program-of-this-test' }));
  await expect(startApplication(entry, environment)).rejects.toThrow('could not be started');
});
