import { execFile } from 'node:child_process';
import { existsSync } from 'node:fs';
import { readdir, readFile } from 'node:fs/promises';
import { homedir } from 'node:os';
import { extname, isAbsolute, join } from 'node:path';
import { promisify } from 'node:util';
import { readKeyFile } from '#runtime/linux/key-file.ts';
import { configFolder, dataFolders } from '#runtime/linux/standard-folders.ts';

/** The image file of an icon, by its name or path; undefined when there is none that pages can show. */
export type FindIcon = (icon: string) => string | undefined;

/** Pixels: rows show icons at half this size, on screens with two pixels for one. */
const wantedSize = 64;
const imageTypes = ['.png', '.svg'];
/** Where all programs put their icons. */
const commonTheme = 'hicolor';

/** Reads which icons the user's theme has for applications, and what stands in for those it lacks. */
export async function openIconThemes(environment: NodeJS.ProcessEnv): Promise<FindIcon> {
  const bases = [
    join(environment.HOME || homedir(), '.icons'),
    ...dataFolders(environment).map((folder) => join(folder, 'icons')),
  ];
  const themes: ReadonlyMap<string, string>[] = [];
  const names = [await findThemeName(environment), commonTheme];
  const seen = new Set<string>();
  for (let name = names.shift(); name !== undefined; name = names.shift()) {
    if (!name || seen.has(name)) continue;
    seen.add(name);
    const { icons, parents } = await readTheme(name, bases);
    themes.push(icons);
    // The common theme stands in for all others.
    names.splice(-1, 0, ...parents.filter((parent) => parent !== commonTheme));
  }
  themes.push(await readFolder('/usr/share/pixmaps'));

  return (icon) => {
    if (isAbsolute(icon)) return isImage(icon) && existsSync(icon) ? icon : undefined;
    const name = isImage(icon) ? icon.slice(0, -extname(icon).length) : icon;
    return themes.find((icons) => icons.has(name))?.get(name);
  };
}

async function readTheme(
  name: string,
  bases: readonly string[],
): Promise<{ icons: Map<string, string>; parents: string[] }> {
  const places = bases.map((base) => join(base, name));
  const contents = await Promise.all(
    places.map((place) => readFile(join(place, 'index.theme'), 'utf8').catch(() => undefined)),
  );
  const index = readKeyFile(contents.find((content) => content !== undefined) ?? '');
  const theme = index.get('Icon Theme');
  const folders = `${theme?.get('Directories') ?? ''},${theme?.get('ScaledDirectories') ?? ''}`
    .split(',')
    .filter((folder) => isForApplications(folder, index.get(folder)))
    .sort((a, b) => unfitness(index.get(a)) - unfitness(index.get(b)));
  const icons = new Map<string, string>();
  for (const folder of folders) {
    for (const place of places) {
      for (const [icon, path] of await readFolder(join(place, folder))) {
        if (!icons.has(icon)) icons.set(icon, path);
      }
    }
  }
  return { icons, parents: (theme?.get('Inherits') ?? '').split(',').filter(Boolean) };
}

function isForApplications(folder: string, section?: ReadonlyMap<string, string>): boolean {
  const context = section?.get('Context');
  return context ? context === 'Applications' : /(^|\/)apps(\/|$)/.test(folder);
}

/** How far the images of a folder are from the wanted size. Too large is better than too small. */
function unfitness(section: ReadonlyMap<string, string> | undefined): number {
  if (section?.get('Type') === 'Scalable') return 1;
  const size = Number(section?.get('Size') ?? 0) * Number(section?.get('Scale') ?? 1);
  return size >= wantedSize ? size - wantedSize : (wantedSize - size) * 100;
}

/** The images of a folder by their names. */
async function readFolder(folder: string): Promise<Map<string, string>> {
  const files = await readdir(folder).catch(() => []);
  return new Map(
    files.filter(isImage).map((file) => [file.slice(0, -extname(file).length), join(folder, file)]),
  );
}

function isImage(file: string): boolean {
  return imageTypes.includes(extname(file));
}

/** The theme that the desktop has set; undefined when it says nothing. */
async function findThemeName(environment: NodeJS.ProcessEnv): Promise<string | undefined> {
  const config = configFolder(environment);
  const read = async (file: string, section: string, key: string) => {
    const content = await readFile(join(config, file), 'utf8').catch(() => '');
    return readKeyFile(content).get(section)?.get(key);
  };
  if (environment.XDG_CURRENT_DESKTOP?.includes('KDE')) return read('kdeglobals', 'Icons', 'Theme');
  try {
    const args = ['get', 'org.gnome.desktop.interface', 'icon-theme'];
    const { stdout } = await promisify(execFile)('gsettings', args, {
      env: environment,
      timeout: 5000,
    });
    return stdout.trim().replaceAll("'", '');
  } catch {
    return read('gtk-3.0/settings.ini', 'Settings', 'gtk-icon-theme-name');
  }
}
