import type { HostApp, HostWindows } from '#host/host.ts';
import { getp, provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { ExitService } from '#services/pelloc-exit/contract.ts';
import { launcherArgument } from '../bridge/channels.ts';
import { destroyWindowsWithTimeout } from '../windows/destroy-windows.ts';
import { shutDown } from './shut-down.ts';

export interface ExitHost {
  app: Pick<HostApp, 'arguments' | 'keepPicture' | 'quit' | 'relaunch'>;
  windows: HostWindows;
}

const log = tagged('main/start');
/** Milliseconds: a restart may be the way out for somebody whose settings don't answer. */
const settingsTimeLimitMs = 1000;
/** Whoever asks for another restart gets the first. */
let restart: Promise<void> | undefined;

/** True while it starts again: then the end of the last window isn't its end. */
export function isApplicationRestarting(): boolean {
  return restart !== undefined;
}

/** Offers the ways out of the application to menus, pages and whoever signs the user out. */
export function provideExitService({ app, windows }: ExitHost): Readonly<ExitService> {
  return provide(
    'pelloc-exit',
    {
      exit: async () => app.quit(),
      restart() {
        restart ??= startAgain({ app, windows });
        return restart;
      },
    },
    { dependencies: [] },
  );
}

async function startAgain({ app, windows }: ExitHost): Promise<void> {
  if (windows.all().some((window) => window.isVisible())) {
    await withTimeLimit(comeBackVisible(), settingsTimeLimitMs).catch((error: unknown) => {
      log.warnLocal('The next start may stay hidden', error);
    });
  }
  // A restart takes seconds, and nobody should wonder where the application has gone.
  await app.keepPicture().catch((error: unknown) => {
    log.warnLocal('The window leaves no picture of itself', error);
  });
  // There are no quit events on this way, so nobody else sees to it.
  await destroyWindowsWithTimeout(windows);
  await shutDown();
  app.relaunch({ arguments: app.arguments.filter((argument) => !isForOneStart(argument)) });
}

/** Also for users who begin without a window: they had one open. Updates decide that by themselves. */
async function comeBackVisible(): Promise<void> {
  const settings = getp('settings');
  if (await settings.get('hideAppOnStartupBecauseJustUpdated')) return;
  await settings.set('forceOpenAppOnNextStartup', 1);
}

/** What the first start was asked to do has been done: a link to follow, the launcher to open. */
function isForOneStart(argument: string): boolean {
  return argument === launcherArgument || argument.startsWith(`${buildSettings.urlScheme}:`);
}
