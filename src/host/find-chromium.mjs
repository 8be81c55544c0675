import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome'];

const usualPlaces = [
  '/usr/bin',
  '/snap/bin',
  '/opt/google/chrome',
  '/Applications/Chromium.app/Contents/MacOS',
  '/Applications/Google Chrome.app/Contents/MacOS',
];

/**
 * The browser that draws our windows: the one that VESK_CHROMIUM names, else the first in PATH
 * or in the usual places. Undefined when there is none.
 *
 * @param {Record<string, string | undefined>} env
 */
export function findChromium(env = process.env) {
  if (env.VESK_CHROMIUM) return isProgram(env.VESK_CHROMIUM) ? env.VESK_CHROMIUM : undefined;
  const folders = [...(env.PATH ?? '').split(delimiter).filter(Boolean), ...usualPlaces];
  const files = [...names, 'Chromium', 'Google Chrome'];
  return files.flatMap((name) => folders.map((folder) => join(folder, name))).find(isProgram);
}

/** @param {string} file */
function isProgram(file) {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
