import type { X11Connection } from './x11/connection.ts';

/** Pixels for each unit of the interface, as the user has set it for the whole display. */
export async function readScaleFactor(
  connection: X11Connection,
  environment: NodeJS.ProcessEnv,
): Promise<number> {
  const { RESOURCE_MANAGER } = await connection.atoms(['RESOURCE_MANAGER']);
  const resources = await connection.getProperty(connection.root, RESOURCE_MANAGER);
  const text = resources?.data.toString('latin1') ?? '';
  return scaleFactorOf({
    dotsPerInch: Number(text.match(/^Xft\.dpi:\s*(\d+)/m)?.[1]),
    windowScale: Number(environment.GDK_SCALE) || (await readWindowScale(connection)),
  });
}

/** Some desktops set the size of windows apart from the dots per inch, which others multiply by it. */
export function scaleFactorOf(settings: { dotsPerInch: number; windowScale: number }): number {
  // 96 is normal size. Less makes only text smaller.
  const forText = Math.max(1, (settings.dotsPerInch || 96) / 96);
  const forWindows = Math.max(1, settings.windowScale);
  return forText < forWindows ? forText * forWindows : forText;
}

async function readWindowScale(connection: X11Connection): Promise<number> {
  const names = await connection.atoms(['_XSETTINGS_S0', '_XSETTINGS_SETTINGS']);
  const owner = await connection.call('GetSelectionOwner', names._XSETTINGS_S0);
  if (owner === 0) return 1;
  // The owner may just have ended.
  const settings = await connection
    .getProperty(owner, names._XSETTINGS_SETTINGS)
    .catch(() => undefined);
  return (settings && findWindowScale(settings.data)) ?? 1;
}

/**
 * Each setting begins with its type, the length of its name and the name, filled up to four bytes. The
 * number of its last change and, for this one, a whole number follow.
 */
export function findWindowScale(settings: Buffer): number | undefined {
  const name = 'Gdk/WindowScalingFactor';
  const start = settings.indexOf(name, 0, 'latin1');
  const value = start + name.length + 1 + 4;
  if (start < 0 || value + 4 > settings.length) return undefined;
  const isBigEndian = settings[0] === 1;
  return isBigEndian ? settings.readInt32BE(value) : settings.readInt32LE(value);
}
