/*
 * Lists the desktop entries under the data folders as applications, each with its icon. On
 * subscription the paths of the entries and the icon lookup are fetched side by side. Then one
 * entry after another is read, checked for whether this desktop should offer it, given an icon
 * from the cache and described. Entries that fail the check become empty arrays, which the last
 * step flattens away.
 */
import { access, constants, readdir, readFile, realpath } from 'node:fs/promises';
import { delimiter, isAbsolute, join, sep } from 'node:path';
import { concatMap, defer, from, type Observable } from 'rxjs';
import { readDesktopEntry, unescapeEntryValue } from '#runtime/linux/desktop-entry.ts';
import { dataFolders } from '#runtime/linux/standard-folders.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ApplicationIconCache } from '../../application-icon-cache.ts';
import type { DesktopApplication } from '../../contract.ts';
import { type FindIcon, openIconThemes } from './icon-theme.ts';

type Entry = ReadonlyMap<string, string>;

const log = tagged('native/linux/applications');

/** The applications that the desktop offers in its menu, with their icons. */
export function listLinuxApplications(
  icons: Pick<ApplicationIconCache, 'store'>,
  environment: NodeJS.ProcessEnv = process.env,
): Observable<DesktopApplication> {
  // Nothing is read before someone subscribes, and each subscription looks at the disk anew.
  return defer(async () => {
    const [paths, findIcon] = await Promise.all([
      findEntries(environment),
      openIconThemes(environment),
    ]);
    return { paths, findIcon };
  }).pipe(
    concatMap(({ paths, findIcon }) =>
      from(paths).pipe(
        concatMap(async (path) => {
          // A file that can't be read counts as empty text, so that it doesn't end the list for
          // all the others.
          const entry = readDesktopEntry(await readFile(path, 'utf8').catch(() => ''));
          if (!(await isOffered(entry, environment))) return [];
          return [
            describe(path, entry, await storeIcon(path, entry, { icons, findIcon }), environment),
          ];
        }),
      ),
    ),
    concatMap((applications) => applications),
  );
}

/** An entry hides those of the same name in the folders that come later. */
async function findEntries(environment: NodeJS.ProcessEnv): Promise<string[]> {
  const paths = new Map<string, string>();
  for (const folder of dataFolders(environment)) {
    const applications = join(folder, 'applications');
    // Sorting makes the winner certain when two files of one folder share an id: "kde-foo.desktop"
    // and "kde/foo.desktop" both become "kde-foo.desktop", and the first is kept because "-" sorts
    // before "/".
    for (const name of (await findEntryFiles(applications)).sort()) {
      const id = name.replaceAll(sep, '-');
      if (!paths.has(id)) paths.set(id, join(applications, name));
    }
  }
  return [...paths.values()];
}

/**
 * Names relative to the folder. Some systems have links to folders there, which may also lead in circles:
 * each folder is read once.
 */
async function findEntryFiles(folder: string, seen = new Set<string>()): Promise<string[]> {
  const place = await realpath(folder).catch(() => undefined);
  if (place === undefined || seen.has(place)) return [];
  // No await stands between the check and this line, so branches that run side by side can't both
  // enter the same folder.
  seen.add(place);
  const entries = await readdir(folder, { withFileTypes: true }).catch(() => []);
  const found = entries.map(async (entry) => {
    if (entry.name.endsWith('.desktop')) return [entry.name];
    // A link may also lead to a plain file. Reading that as a folder fails, which gives no names.
    if (!entry.isDirectory() && !entry.isSymbolicLink()) return [];
    const names = await findEntryFiles(join(folder, entry.name), seen);
    return names.map((name) => join(entry.name, name));
  });
  return (await Promise.all(found)).flat();
}

async function isOffered(entry: Entry, environment: NodeJS.ProcessEnv): Promise<boolean> {
  const isTrue = (key: string) => entry.get(key) === 'true';
  if (entry.get('Type') !== 'Application' || !entry.get('Name') || !entry.get('Exec')) return false;
  if (isTrue('NoDisplay') || isTrue('Hidden')) return false;
  // "ubuntu:GNOME" counts as two desktops. Without the variable the only name is an empty one,
  // which no list contains: entries with OnlyShowIn are then left out, and NotShowIn hides
  // nothing.
  const desktops = (environment.XDG_CURRENT_DESKTOP ?? '').split(':');
  const names = (key: string) => listOf(entry, key).some((desktop) => desktops.includes(desktop));
  if ((entry.get('OnlyShowIn') && !names('OnlyShowIn')) || names('NotShowIn')) return false;
  const program = entry.get('TryExec');
  // Only TryExec is looked up on the disk; an entry without it is offered on the word of its Exec
  // line.
  return !program || isInstalled(unescapeEntryValue(program), environment);
}

async function isInstalled(program: string, { PATH = '' }: NodeJS.ProcessEnv): Promise<boolean> {
  const paths = isAbsolute(program)
    ? [program]
    : PATH.split(delimiter).map((folder) => join(folder, program));
  for (const path of paths) {
    const isThere = await access(path, constants.X_OK).then(
      () => true,
      () => false,
    );
    if (isThere) return true;
  }
  return false;
}

function describe(
  path: string,
  entry: Entry,
  icon: string,
  environment: NodeJS.ProcessEnv,
): DesktopApplication {
  // Of the MIME types only schemes become protocols: "x-scheme-handler/mailto" gives "mailto",
  // while "text/html" doesn't match and adds nothing.
  return {
    name: unescapeEntryValue(localized(entry, 'Name', environment)),
    path,
    type: listOf(entry, 'Categories').includes('Settings') ? 'SETTING' : 'APPLICATION',
    version: '',
    icon,
    protocol: listOf(entry, 'MimeType').flatMap(
      (type) => /^x-scheme-handler\/(.+)$/.exec(type)?.slice(1) ?? [],
    ),
  };
}

/**
 * An icon is never worth losing an application: no image, or a failure to store it, gives an empty
 * string.
 */
async function storeIcon(
  path: string,
  entry: Entry,
  { icons, findIcon }: { icons: Pick<ApplicationIconCache, 'store'>; findIcon: FindIcon },
): Promise<string> {
  try {
    const image = findIcon(unescapeEntryValue(entry.get('Icon') ?? ''));
    return image ? await icons.store(path, image) : '';
  } catch (error) {
    log.errorLocal('error saving icon to cache', error);
    return '';
  }
}

/**
 * Lists usually end with a semicolon, so "Settings;System;" would have an empty third item without
 * the filter. A missing key gives an empty list.
 */
function listOf(entry: Entry, key: string): string[] {
  return (entry.get(key) ?? '').split(';').filter(Boolean);
}

/** The value in the user's language: of "sr_RS@latin" first that, then "sr_RS", "sr@latin", "sr". */
function localized(entry: Entry, key: string, environment: NodeJS.ProcessEnv): string {
  const { LC_ALL, LC_MESSAGES, LANG = '' } = environment;
  // "de_AT.UTF-8" gives "de", "_AT" and no modifier, so Name[de_AT] is tried, then Name[de], then
  // plain Name. "C.UTF-8" doesn't match, which leaves only the plain value.
  const [, language = '', country = '', modifier = ''] =
    /^([a-z]+)(_[A-Z]+)?(?:\.[^@]*)?(@.+)?$/.exec(LC_ALL || LC_MESSAGES || LANG) ?? [];
  const locales = [country + modifier, country, modifier, ''].map((end) => language + end);
  const values = locales.map((locale) => entry.get(`${key}[${locale}]`));
  return values.find(Boolean) ?? entry.get(key) ?? '';
}
