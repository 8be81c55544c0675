import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { findChromium } from '../src/host/find-chromium.mjs';
import { oneAtATime } from './one-at-a-time.mjs';

/** Debian's names of the packages and a file that each brings: a program in PATH or a whole path. */
const packages = {
  chromium: 'chromium',
  dbus: 'dbus-daemon',
  ffmpeg: 'ffmpeg',
  'fonts-noto-cjk': '/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc',
  'fonts-noto-color-emoji': '/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf',
  openbox: 'openbox',
  'xdg-utils': 'xdg-open',
  xdotool: 'xdotool',
  xvfb: 'Xvfb',
  zenity: 'zenity',
};

/** @typedef {keyof typeof packages} SystemPackage */

/** @type {SystemPackage[]} */
const fonts = ['fonts-noto-cjk', 'fonts-noto-color-emoji'];
/** @type {SystemPackage[]} */
const testDesktop = ['dbus', 'openbox', 'xdg-utils', 'xdotool', 'xvfb', 'zenity'];

/** @type {Record<'desktop' | 'headless' | 'test' | 'pictures', SystemPackage[]>} */
const needs = {
  desktop: ['chromium', ...fonts, 'xdg-utils'],
  headless: ['chromium', ...fonts],
  test: ['chromium', 'ffmpeg', ...testDesktop],
  pictures: ['chromium', ...fonts, ...testDesktop],
};

/**
 * Sees to the programs that don't come from npm. On Debian the administrator gets what is missing
 * installed; elsewhere one line says what is missing, and it's an error if nothing works without.
 *
 * @param {keyof typeof needs} purpose
 */
export async function provideSystemPackages(purpose) {
  const browser = process.env.VESK_CHROMIUM;
  // No package would help.
  if (browser && !isThere('chromium')) {
    throw new Error(`VESK_CHROMIUM is to be the path of a program, and there is none: ${browser}`);
  }
  const missing = () => needs[purpose].filter((name) => !isThere(name));
  if (missing().length === 0) return;
  if (isDebian() && process.getuid?.() === 0) {
    await oneAtATime('system packages', () => aptInstall(missing()));
  }
  // Fonts have other names and places elsewhere, and every desktop comes with some.
  const wanting = missing().filter((name) => !name.startsWith('fonts-'));
  if (wanting.length === 0) return;

  const message = `Missing on this machine: ${wanting.join(', ')}. ${howToGet(wanting)}`;
  if (wanting.includes('chromium') || !['desktop', 'headless'].includes(purpose))
    throw new Error(message);
  console.warn(message);
}

/** @param {SystemPackage} name */
function isThere(name) {
  if (name === 'chromium') return findChromium() !== undefined;
  // The other programs are what Linux desktops are driven with.
  if (process.platform !== 'linux') return true;
  const file = packages[name];
  if (file.startsWith('/')) return existsSync(file);
  return (process.env.PATH ?? '').split(delimiter).some((folder) => existsSync(join(folder, file)));
}

function isDebian() {
  // Derived systems bring Chromium in other ways, so there the user decides.
  return (
    existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'))
  );
}

/** @param {SystemPackage[]} names */
function aptInstall(names) {
  if (names.length === 0) return;
  console.log(`Installing ${names.join(', ')}. This happens once.`);
  const apt = (/** @type {string[]} */ ...args) =>
    spawnSync('apt-get', ['-qq', '-o', 'DPkg::Lock::Timeout=600', ...args], {
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      stdio: ['ignore', 'ignore', 'inherit'],
    });
  apt('update');
  apt('install', '--yes', '--no-install-recommends', ...names);
}

/** @param {SystemPackage[]} names */
function howToGet(names) {
  if (process.platform !== 'linux') {
    return 'Install Chromium or Google Chrome, or name one in VESK_CHROMIUM.';
  }
  const browser = names.includes('chromium') ? ' VESK_CHROMIUM may name another browser.' : '';
  return `On Debian: sudo apt-get install ${names.join(' ')}.${browser}`;
}
