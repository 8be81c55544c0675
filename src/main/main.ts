import { openSync } from 'node:fs';
import { homedir } from 'node:os';
import { join, resolve } from 'node:path';
import { setFlagsFromString } from 'node:v8';
import { createHost } from '#host/create-host.ts';
import { applicationVersion } from '#runtime/application-build.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { keepCompiledCode } from '#runtime/compiled-code.ts';
import { followMachineProxy } from '#runtime/machine-proxy.ts';
import { applicationFiles } from './application-files.ts';
import { findCloudHosts } from './start/find-cloud-hosts.ts';
import { runApplication } from './start/run-application.ts';

const chosenFolder = process.env.VESK_USER_DATA && resolve(process.env.VESK_USER_DATA);
const userDataPath =
  chosenFolder || join(process.env.XDG_CONFIG_HOME ?? join(homedir(), '.config'), 'vesk');

keepCompiledCode();
// The threads share one process. When one of them frees WebAssembly code, the engine may miss the page of another
// and end the process. What each thread compiles is small.
setFlagsFromString('--no-wasm-code-gc');
// Further parts are loaded when they are needed. Newer builds leave one whose file is open.
if (applicationFiles.isBuilt) openSync(import.meta.filename, 'r');
await followMachineProxy();
const host = await createHost({
  name: 'Vesk',
  version: applicationVersion,
  desktopId: 'vesk',
  isPackaged: applicationFiles.isBuilt,
  appPath: import.meta.dirname,
  resourcesPath: applicationFiles.resources,
  userDataPath,
  urlScheme: buildSettings.urlScheme,
  startEnvironment: chosenFolder ? { VESK_USER_DATA: chosenFolder } : {},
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
