/*
 * Starts the two services once, on a host made of mocks, and checks what reaches the shell, the
 * clipboard and the command runner. The tests steer the services through shared variables: the
 * platform, the resources path and the setting for desktop applications. The platform and the
 * setting are put back before each test; other changes last until a test undoes them. The last
 * test calls windowsShellCommand directly with a fake process.
 */
import { EventEmitter } from 'node:events';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Host, HostPlatform } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings, setCloudOrigin } from '#runtime/build-settings.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import {
  startPellocUtilsService,
  startPlatformActionsService,
} from './start-platform-actions-service.ts';
import { windowsShellCommand } from './windows-shell-command.ts';

const openExternal = vi.fn(async () => {});
const write = vi.fn(async () => {});
/**
 * Empty stderr means success to the office commands, so by default each application counts as
 * installed.
 */
const run = vi.fn(async () => ({ stdout: '', stderr: '' }));
const app = { platform: 'win32' as HostPlatform, resourcesPath: '/resources' };
const host = { app, shell: { openExternal }, clipboard: { write }, diagnostics: { run } };
let opensInDesktopApps = 1;
// The getter reads the variable at each call, so a test can switch the setting after the services
// have started. It gives the same answer whatever setting is asked for.
startTestProcess().provide('settings', { get: (async () => opensInDesktopApps) as never });
await startService(
  'platform-actions',
  () => startPlatformActionsService(host as unknown as Host),
  'nonFatal',
);
await startService('pelloc-utils', () => startPellocUtilsService(host as unknown as Host), 'fatal');
const actions = getp('platform-actions');

beforeEach(() => {
  // This forgets the calls but keeps the implementations, so run goes on answering with empty
  // output.
  vi.clearAllMocks();
  app.platform = 'win32';
  opensInDesktopApps = 1;
});

// The last address fails for its leading space alone: prefixes are compared with the text as it
// stands.
test.each([
  'file:///etc/passwd',
  'vesk://oauth-redirect',
  'javascript:1',
  'ms-msdt:/id',
  ' https://x',
])('%s is not opened', async (url) => {
  await expect(getp('pelloc-utils').safeOpenURL(url)).rejects.toThrow('not opening');
  expect(openExternal).not.toHaveBeenCalled();
});

test('pages of the sample company open where they are, in the cloud on this machine', async () => {
  const url = 'https://notes.example/harbor/plan?a=1#b';
  await actions.openURL(url);
  expect(openExternal).toHaveBeenLastCalledWith(url);
  setCloudOrigin('http://127.0.0.1:4000');
  await actions.openURL(url);
  // The host of the site becomes a part of the path, the query stays, and the fragment #b is
  // dropped.
  const page = 'http://127.0.0.1:4000/sites/notes.example/harbor/plan?a=1';
  expect(openExternal).toHaveBeenLastCalledWith(page);
  await actions.openURL('https://example.com/');
  expect(openExternal).toHaveBeenLastCalledWith('https://example.com/');
  // The origin belongs to the whole process and beforeEach leaves it alone, so later tests would
  // otherwise inherit the local cloud.
  setCloudOrigin('');
});

const document = {
  url: 'https://example.com/a.docx',
  connectorInfo: { connectorType: { '.tag': 'microsoft' } },
  fileTypeInfo: { id: 'microsoft_word' },
};

test('a document opens in its application where that is, and else in the browser', async () => {
  await actions.openResult(document);
  expect(openExternal).toHaveBeenLastCalledWith(`ms-word:ofe|u|${document.url}`);
  // Only the next probe fails. The one after it ends normally but complains on stderr, which has
  // to count as not installed too.
  run.mockRejectedValueOnce(new Error('timed out'));
  await actions.openResult(document);
  expect(openExternal).toHaveBeenLastCalledWith(document.url);
  run.mockResolvedValueOnce({ stdout: '', stderr: 'odd' });
  await actions.openResult(document);
  expect(openExternal).toHaveBeenLastCalledWith(document.url);
  opensInDesktopApps = 0;
  // The three probes above are still on record and would fail the check that none was run.
  run.mockClear();
  await actions.openResult(document);
  expect(run).not.toHaveBeenCalled();
});

test.each<[HostPlatform, string | undefined]>([
  ['win32', 'powershell.exe'],
  ['darwin', 'open'],
  ['linux', undefined],
])('on %s a new document is made by %s', async (platform, program) => {
  app.platform = platform;
  const id = buildSettings.newExcelWorkbookShortcut;
  expect(await actions.runLocalLaunchCommandForShortcut(id)).toBe(Boolean(program));
  // One command where the platform has one, none on Linux. Only the program is compared, not its
  // arguments.
  expect(run.mock.calls.map(([first]: unknown[]) => first)).toEqual(program ? [program] : []);
  expect(await actions.runLocalLaunchCommandForShortcut('another')).toBe(false);
});

test.each([
  buildSettings.newWordDocumentShortcut,
  buildSettings.newExcelWorkbookShortcut,
  buildSettings.newPowerPointPresentationShortcut,
])('the template that %s opens on macOS comes along', async (id) => {
  app.platform = 'darwin';
  // Points at the real resources, so a template that is missing or renamed makes readFile fail.
  app.resourcesPath = join(import.meta.dirname, '../../main/resources');
  await actions.runLocalLaunchCommandForShortcut(id);
  const [, args]: unknown[] = run.mock.lastCall ?? [];
  const template = Array.isArray(args) ? String(args.at(-1)) : '';
  // Office documents are zip archives, which begin with the letters PK.
  const begin = (await readFile(template)).subarray(0, 2).toString();
  expect(begin).toBe('PK');
});

test('what can’t be copied with its formatting is copied without, and a failure is told', async () => {
  // Rejects once: the attempt with formatting fails and the second, with text alone, succeeds.
  write.mockRejectedValueOnce(new Error('no'));
  await actions.copyToClipboard('text', '<b>text</b>');
  expect(write).toHaveBeenLastCalledWith({ text: 'text' });
  // From here each write fails, so the plain copy has nothing left to fall back on and its error
  // reaches the caller.
  write.mockRejectedValue(new Error('no'));
  await expect(actions.copyToClipboard('text')).rejects.toThrow('no');
  await expect(actions.copyToClipboard('')).rejects.toThrow('Text missing, not copying');
});

test('Explorer may end with the codes that are said to be fine', async () => {
  const endWith = (code: number) =>
    (() => {
      const explorer = new EventEmitter();
      // The close event waits for a later turn of the event loop. Emitted at once, it would come
      // before the caller had the object to listen on.
      setImmediate(() => explorer.emit('close', code));
      return explorer;
    }) as never;
  // The same code 1 is accepted here, where the list holds it, and refused below, where the list
  // is only [0].
  await windowsShellCommand('shell:Downloads', [0, 1], 'win32', endWith(1));
  await expect(windowsShellCommand('shell:x', [0], 'win32', endWith(1))).rejects.toThrow(
    'Explorer exited with unacceptable return code 1',
  );
  await expect(windowsShellCommand('shell:x', [0], 'linux')).rejects.toThrow(
    'only be run on Windows',
  );
});
