import { map, mergeMap } from 'rxjs';
import { bridgedWindows$, whenMainPageListens } from './bridged-windows.ts';
import { bridgeChannels } from './channels.ts';
import { consoleFunction } from './console-function.ts';

/**
 * For developers, when run from sources: what pages log shows in the terminal, and what the main
 * process logs in the console of the main window's page. Called once.
 */
export function installDevLogProxy(): void {
  bridgedWindows$
    .pipe(
      mergeMap(({ window }) => window.page.receive(bridgeChannels.devLog)),
      map(([line]) => line as { method: string; args: unknown[]; isLauncher: boolean }),
    )
    .subscribe(({ method, args, isLauncher }) => {
      const prefix = isLauncher ? '(launcher-renderer)' : '(persistent-renderer)';
      consoleFunction(method)(prefix, ...args);
    });
  Object.assign(globalThis, { sendLogToTheOtherSide });
}

async function sendLogToTheOtherSide(method: string, ...args: unknown[]): Promise<void> {
  try {
    const page = await whenMainPageListens();
    page.send(bridgeChannels.devLog, { method, args });
  } catch (error) {
    console.error('Sending the log to the other side failed', error);
  }
}
