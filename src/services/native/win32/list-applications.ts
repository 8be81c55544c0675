import { glob } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { from, merge, mergeMap, type Observable } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import type { DesktopApplication } from '../contract.ts';

type Environment = Readonly<Record<string, string | undefined>>;

/** Programs of the system that users look for, by their files; the rest of them are its own affair. */
const systemAppNames: ReadonlyMap<string, string> = new Map([
  ['calc', 'Calculator'],
  ['cmd', 'CMD'],
  ['colorcpl', 'Color Manager'],
  ['CompMgmtLauncher', 'Computer Management'],
  ['control', 'Control Panel'],
  ['DpiScaling', 'Display'],
  ['eventvwr', 'Event Viewer'],
  ['LaunchTM', 'Task Manager'],
  ['msconfig', 'System Configuration'],
  ['msinfo32', 'System Information'],
  ['mspaint', 'Paint'],
  ['notepad', 'Notepad'],
  ['perfmon', 'Performance Monitor'],
  ['regedit32', 'Registry Editor'],
  ['resmon', 'Resource Monitor'],
  ['SndVol', 'Sound Mixer'],
  ['SnippingTool', 'Snipping Tool'],
  ['SystemPropertiesComputerName', 'System Properties'],
  ['UserAccountControlSettings', 'User Account Control Settings'],
  ['write', 'Write'],
]);

const log = tagged('native/win32/applications');

/** Programs of the system, and what stands in the Start menus of all users and of this one. */
export function win32ListApplications(
  environment: Environment = process.env,
): Observable<DesktopApplication> {
  log.debugLocal('[win32ListApplications] Getting win32 apps');
  return merge(from(gatherSystemApps(environment)), from(gatherStartMenuApps(environment))).pipe(
    mergeMap((applications) => applications),
  );
}

async function gatherSystemApps({ SystemRoot }: Environment): Promise<DesktopApplication[]> {
  const paths = await filesOf('*.exe', join(SystemRoot ?? 'c:/windows', 'System32'));
  const applications = paths.flatMap((path) => {
    const name = systemAppNames.get(basename(path, '.exe'));
    return name ? [application(name, path)] : [];
  });
  log.debugLocal(`[gatherSystemApps] ${countIcons(applications)} system apps have icons`);
  return applications;
}

async function gatherStartMenuApps(environment: Environment): Promise<DesktopApplication[]> {
  const folders = [environment.ALLUSERSPROFILE, environment.APPDATA].flatMap((folder) =>
    folder ? [join(folder, 'Microsoft', 'Windows', 'Start Menu')] : [],
  );
  const paths = await Promise.all(folders.map((folder) => filesOf('**/*.lnk', folder)));
  // The system opens a shortcut like the program that it stands for.
  const applications = paths.flat().map((path) => application(basename(path, '.lnk'), path));
  log.debugLocal(`[gatherStartMenuApps] ${countIcons(applications)} start menu apps have icons`);
  return applications;
}

function countIcons(applications: readonly DesktopApplication[]): string {
  return `${applications.filter(({ icon }) => icon).length}/${applications.length}`;
}

async function filesOf(pattern: string, folder: string): Promise<string[]> {
  const paths: string[] = [];
  for await (const name of glob(pattern, { cwd: folder })) paths.push(join(folder, name));
  return paths.sort();
}

function application(name: string, path: string): DesktopApplication {
  return { name, path, type: 'APPLICATION', version: '', icon: '', protocol: [] };
}
