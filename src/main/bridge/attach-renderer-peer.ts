import { mergeMap } from 'rxjs';
import { meshProfiler } from '#mesh/profiler/mesh-profiler.ts';
import { attachPort } from '#mesh/services.ts';
import { bridgedWindows$ } from './bridged-windows.ts';

/** Lets the pages of all windows join the mesh, each time they load. Called once. */
export function attachRendererPeer(): void {
  bridgedWindows$.pipe(mergeMap(({ window }) => window.page.port$)).subscribe((port) => {
    meshProfiler.trackRendererPort(port);
    attachPort(port);
  });
}
