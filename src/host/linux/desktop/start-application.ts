import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFile } from 'node:fs/promises';
import { dirname, resolve, sep } from 'node:path';
import { readDesktopEntry, unescapeEntryValue } from '#runtime/linux/desktop-entry.ts';
import { dataFolders } from '#runtime/linux/standard-folders.ts';

/**
 * Whether the desktop offers this ".desktop" file as an application. Elsewhere, as among the user's
 * downloads, such a file is a document: starting it could run anything.
 */
export function isApplicationEntry(path: string, environment: NodeJS.ProcessEnv): boolean {
  const file = resolve(path);
  return (
    file.endsWith('.desktop') &&
    dataFolders(environment).some((folder) =>
      file.startsWith(resolve(folder, 'applications') + sep),
    )
  );
}

/** Starts the application of such a file. It outlives this one. */
export async function startApplication(
  path: string,
  environment: NodeJS.ProcessEnv,
): Promise<void> {
  const entry = readDesktopEntry(await readFile(path, 'utf8'));
  const command = readExecCommand(entry.get('Exec') ?? '', {
    name: unescapeEntryValue(entry.get('Name') ?? ''),
    icon: unescapeEntryValue(entry.get('Icon') ?? ''),
    path,
  });
  const folder = unescapeEntryValue(entry.get('Path') ?? '');
  const needsTerminal = entry.get('Terminal') === 'true';
  for (const start of needsTerminal ? terminals : [[]]) {
    const [program, ...args] = [...start, ...command];
    if (!program) break;
    const child = spawn(program, args, {
      cwd: folder || environment.HOME || dirname(path),
      env: environment,
      detached: true,
      stdio: 'ignore',
    });
    try {
      await once(child, 'spawn');
    } catch {
      continue;
    }
    child.on('error', () => {});
    child.unref();
    return;
  }
  throw new Error('The application could not be started');
}

/** What runs a command in a window, in the order in which systems have it. */
const terminals = [
  ['xdg-terminal-exec'],
  ['x-terminal-emulator', '-e'],
  ['gnome-terminal', '--'],
  ['konsole', '-e'],
  ['xfce4-terminal', '-x'],
  ['xterm', '-e'],
];

/** The program and arguments that the field "Exec" stands for when nothing is opened with them. */
export function readExecCommand(
  exec: string,
  entry: { name: string; icon: string; path: string },
): string[] {
  const codes: Readonly<Record<string, readonly string[]>> = {
    '%i': entry.icon ? ['--icon', entry.icon] : [],
    '%c': [entry.name],
    '%k': [entry.path],
  };
  const pieces = unescapeEntryValue(exec).match(/(?:"(?:\\.|[^"\\])*"|[^\s"])+/gs) ?? [];
  return pieces.flatMap((piece) => {
    const argument = piece.replaceAll(/"((?:\\.|[^"\\])*)"/gs, (_, quoted: string) =>
      quoted.replaceAll(/\\(.)/gs, '$1'),
    );
    if (/^%[^%]$/.test(argument)) return codes[argument] ?? [];
    return [
      argument.replaceAll(/%(.)/gs, (code, letter) =>
        letter === '%' ? '%' : (codes[code]?.join(' ') ?? ''),
      ),
    ];
  });
}
