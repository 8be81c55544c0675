import { openSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { createHost } from '#host/create-host.ts';
import { applicationVersion } from '#runtime/application-build.ts';
import { keepCompiledCode } from '#runtime/compiled-code.ts';
import { applicationFiles } from './application-files.ts';
import { findCloudHosts } from './start/find-cloud-hosts.ts';
import { runApplication } from './start/run-application.ts';

const userDataPath =
  process.env.VESK_USER_DATA ??
  join(process.env.XDG_CONFIG_HOME ?? join(homedir(), '.config'), 'vesk');

keepCompiledCode();
// Further parts are loaded when they are needed. Newer builds leave one whose file is open.
if (applicationFiles.isBuilt) openSync(import.meta.filename, 'r');
const host = await createHost({
  name: 'Vesk',
  version: applicationVersion,
  desktopId: 'vesk',
  isPackaged: applicationFiles.isBuilt,
  appPath: import.meta.dirname,
  resourcesPath: applicationFiles.resources,
  userDataPath,
  pages: applicationFiles.pages,
  allowedHosts: () => findCloudHosts(userDataPath),
  dialogTexts: async () => (await import('./dialog-texts.ts')).dialogTexts(),
}).catch(async (error: unknown): Promise<never> => {
  const { showStartFailure } = await import('./start/start-failure.ts');
  await showStartFailure(error, userDataPath);
  process.exit(1);
});

// The one that runs already has been told of this start.
if (await host.app.requestSingleInstanceLock()) await runApplication(host);
else host.app.exit();
