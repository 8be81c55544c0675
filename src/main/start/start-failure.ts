import { spawn } from 'node:child_process';
import { constants, existsSync } from 'node:fs';
import { access, mkdtemp, readdir, rm, statfs } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from '#host/find-chromium.mjs';
import { i18n, type PlainMessageKey } from '#i18n/i18n.ts';
import { localeBundles } from '#i18n/message-catalog.ts';
import { isRecord } from '#mesh/is-record.ts';
import { isAutomationMode } from '#runtime/automation-mode.ts';

/**
 * Tells the user in a window why the application can't start, and resolves when they have closed it. Without
 * a display, the terminal tells.
 * Needs nothing of what may just have failed: neither the host nor the user-data folder nor free space.
 * Never fails.
 */
export async function showStartFailure(error: unknown, userDataPath: string): Promise<void> {
  console.error('The application could not start:', error);
  const program = findChromium();
  if (isAutomationMode()) return;
  try {
    await chooseLanguage();
    const reason = i18n.t(await findReason(error, userDataPath));
    if (!process.env.DISPLAY) console.error(`${reason} (${userDataPath})`);
    if (!program || !process.env.DISPLAY) return;
    const folder = await mkdtemp(join(await memoryFolder(), 'vesk-'));
    await showPage(program, folder, pageOf(i18n.t('start_failed_title'), reason));
    await rm(folder, { recursive: true, force: true, maxRetries: 5 });
  } catch (failure) {
    console.error('Nor could a window say so:', failure);
  }
}

/** What the user can do about it, as far as the failure tells. */
export function reasonOf(error: unknown): PlainMessageKey {
  if (!isRecord(error)) return 'start_failed_other';
  const { code, errcode, cause } = error;
  // Of the database only the lowest byte tells the kind.
  const result = typeof errcode === 'number' ? errcode & 0xff : undefined;
  if (code === 'ENOSPC' || code === 'EDQUOT' || result === databaseCodes.full) {
    return 'start_failed_disk_full';
  }
  const isClosed = ['EACCES', 'EPERM', 'EROFS'].includes(String(code));
  const { noPermission, readOnly, cannotOpen } = databaseCodes;
  if (isClosed || (result && [noPermission, readOnly, cannotOpen].includes(result))) {
    return 'start_failed_no_access';
  }
  return cause === undefined ? 'start_failed_other' : reasonOf(cause);
}

/** Programs of ours that ended for the disk or the folder tell only that they ended. */
async function findReason(error: unknown, userDataPath: string): Promise<PlainMessageKey> {
  if (await isFull(userDataPath)) return 'start_failed_disk_full';
  return (await hasClosedFiles(userDataPath)) ? 'start_failed_no_access' : reasonOf(error);
}

/** As after a start by the system's administrator, who then owns some. */
async function hasClosedFiles(folder: string): Promise<boolean> {
  const names = await readdir(folder).catch(() => []);
  const codes = names.map((name) =>
    access(join(folder, name), constants.R_OK | constants.W_OK).then(
      () => undefined,
      ({ code }) => code,
    ),
  );
  return (await Promise.all(codes)).includes('EACCES');
}

async function isFull(path: string): Promise<boolean> {
  const space = await statfs(path).catch(() => undefined);
  return space !== undefined && space.bavail * space.bsize < 1_000_000;
}

const databaseCodes = { noPermission: 3, readOnly: 8, full: 13, cannotOpen: 14 };

/** The system's: the user's own choice lies where nothing may be readable. */
async function chooseLanguage(): Promise<void> {
  const system = new Intl.DateTimeFormat().resolvedOptions().locale;
  const bundles = Object.entries(localeBundles());
  const fitting =
    bundles.find(([code]) => code === system) ??
    bundles.find(([code]) => !code.startsWith('en') && code.slice(0, 2) === system.slice(0, 2));
  if (!fitting) return;
  const [code, load] = fitting;
  i18n.addMessages(code, (await load()).default);
  await i18n.changeLanguage(code);
}

/** Has room when the disk is full. */
async function memoryFolder(): Promise<string> {
  const folders = [process.env.XDG_RUNTIME_DIR, '/dev/shm'];
  return folders.find((folder) => folder && existsSync(folder)) ?? tmpdir();
}

/** The browser's offer to translate it would lie over the text. */
const notTranslated = '<meta name="google" content="notranslate">';

function pageOf(title: string, text: string): string {
  const toHtml = (part: string) => part.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);
  return `<!doctype html><html lang="${i18n.language}"><meta charset="utf-8">${notTranslated}<title>${toHtml(title)}</title>
<style>
  :root { color-scheme: light dark; font: 14px/1.5 'Inter Variable', system-ui, sans-serif; }
  body { margin: 0; padding: 28px 32px; }
  h1 { margin: 0 0 8px; font-size: 18px; font-weight: 600; }
  p { margin: 0; text-wrap: pretty; }
</style>
<script>addEventListener('keydown', ({ key }) => key === 'Escape' && close());</script>
<main role="alert"><h1>${toHtml(title)}</h1><p>${toHtml(text)}</p></main></html>`;
}

function showPage(program: string, folder: string, page: string): Promise<void> {
  const asRoot = process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : [];
  const child = spawn(
    program,
    [
      `--user-data-dir=${folder}`,
      ...asRoot,
      '--no-first-run',
      '--no-default-browser-check',
      '--password-store=basic',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--window-size=460,220',
      `--app=data:text/html;charset=utf-8,${encodeURIComponent(page)}`,
    ],
    { stdio: 'ignore' },
  );
  return new Promise((resolve, reject) => {
    child.once('error', reject);
    child.once('exit', () => resolve());
  });
}
