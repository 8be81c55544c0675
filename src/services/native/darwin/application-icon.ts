/*
 * Finds the icon image of a macOS application bundle, turns it into a PNG with the system's tools
 * and hands it to the icon cache, whose address it returns. A cached icon ends the work before any
 * tool is started. The conversion happens in a temporary folder that is removed afterwards,
 * whether it succeeded or not. A bundle that names no usable icon gets the system's generic one.
 */
import { execFile } from 'node:child_process';
import { copyFile, mkdtemp, readdir, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ApplicationIconCache } from '../application-icon-cache.ts';
import { pathExists } from '../path-exists.ts';
import type { MacTools } from './mac-tools.ts';
import { readPropertyList } from './property-list.ts';

const genericIcon =
  '/System/Library/CoreServices/CoreTypes.bundle/Contents/Resources/GenericApplicationIcon.icns';

const log = tagged('native/darwin/applications');
const run = promisify(execFile);

/** Address of the icon of an application, which is converted once. Empty when there is none. */
export async function getApplicationIcon(
  bundle: string,
  {
    icons,
    tools,
    signal,
  }: {
    icons: Pick<ApplicationIconCache, 'find' | 'store'>;
    tools: MacTools;
    signal: AbortSignal;
  },
): Promise<string> {
  const known = icons.find(bundle);
  if (known) return known;
  // A folder of its own for each call, because several icons are converted at the same time under
  // the same file names.
  const folder = await mkdtemp(join(tmpdir(), 'app-icon'));
  try {
    const source = await findIconSource(bundle, tools);
    const output = join(folder, 'out.png');
    // An .icns file holds several sizes, so it is unpacked to choose among them; any other image
    // is converted as it is.
    if (source.endsWith('.icns')) await convertIconSet(source, output, { tools, signal });
    else await run(tools.sips, ['-s', 'format', 'png', source, '--out', output], { signal });
    // The `await` matters: without it, the folder would be removed while the cache is still
    // reading the image, and a failure would get past the `catch`.
    return await icons.store(bundle, output);
  } catch (error) {
    // An abort through `signal` ends here too. Nothing has been stored then, so the next call for
    // this bundle tries again.
    log.errorLocal('error saving icon to cache', error);
    return '';
  } finally {
    await rm(folder, { recursive: true, force: true });
  }
}

async function findIconSource(bundle: string, tools: MacTools): Promise<string> {
  try {
    const info = await readPropertyList(join(bundle, 'Contents/Info.plist'), tools);
    const name = isRecord(info) ? info.CFBundleIconFile : undefined;
    // The property names a file of the bundle, not a way to any other.
    const isName = typeof name === 'string' && /^[^\0/\\]+$/.test(name) && !/^\.\.?$/.test(name);
    if (!isName) return genericIcon;
    const file = join(bundle, 'Contents/Resources', name);
    // The property may leave out the extension: "AppIcon" is tried as "AppIcon", "AppIcon.icns"
    // and "AppIcon.tiff", and the first that exists is taken.
    for (const candidate of [file, `${file}.icns`, `${file}.tiff`]) {
      if (await pathExists(candidate)) return candidate;
    }
  } catch {
    // A bundle without readable information has the generic icon as well.
  }
  return genericIcon;
}

/** Takes the largest image of the set. */
async function convertIconSet(
  source: string,
  output: string,
  { tools, signal }: { tools: MacTools; signal: AbortSignal },
): Promise<void> {
  const folder = `${output}.iconset`;
  await run(tools.iconutil, ['--convert', 'iconset', source, '--output', folder], { signal });
  const [best] = (await readdir(folder)).sort(
    (a, b) => sizeOf(b) - sizeOf(a) || Number(b.includes('@2x')) - Number(a.includes('@2x')),
  );
  if (!best) throw new Error('No icons found in converted iconset');
  await copyFile(join(folder, best), output);
}

/** 512 for "icon_512x512@2x.png". */
function sizeOf(file: string): number {
  // The back-reference wants the same number on both sides of the "x". A name without such a pair
  // counts as 0 and sorts last.
  return Number(/(\d+)x\1/.exec(file)?.[1] ?? 0);
}
