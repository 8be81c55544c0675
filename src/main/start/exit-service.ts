import type { HostApp } from '#host/host.ts';
import { provide } from '#mesh/services.ts';
import type { ExitService } from '#services/pelloc-exit/contract.ts';
import { shutDown } from './shut-down.ts';

/** Offers the ways out of the application to menus, pages and whoever signs the user out. */
export function provideExitService(app: Pick<HostApp, 'quit' | 'relaunch'>): Readonly<ExitService> {
  return provide(
    'pelloc-exit',
    {
      exit: async () => app.quit(),
      async restart() {
        // There are no quit events on this way, so nobody else sees to it.
        await shutDown();
        app.relaunch();
      },
    },
    { dependencies: [] },
  );
}
