/*
 * Offers the mesh profiler as the `discovery-profiler` service. The service is provided whether or
 * not profiling is enabled; what happens on reloading and restarting is up to the caller.
 */
import { meshProfiler } from '#mesh/profiler/mesh-profiler.ts';
import { provide } from '#mesh/services.ts';
import type { DiscoveryProfilerService } from './contract.ts';

export interface DiscoveryProfilerOptions {
  /** Whether to watch the mesh from now on. Links that exist already stay without a name. */
  enabled: boolean;
  mainNodeName: string;
  onDisableAndReload: DiscoveryProfilerService['disableAndReload'];
  onRestartWithProfiler: DiscoveryProfilerService['restartWithProfiler'];
}

export function provideDiscoveryProfilerService({
  enabled,
  mainNodeName,
  onDisableAndReload,
  onRestartWithProfiler,
}: DiscoveryProfilerOptions): Readonly<DiscoveryProfilerService> {
  if (enabled) {
    meshProfiler.enableProfiler();
    meshProfiler.registerNodeName(meshProfiler.getLocalNodeId(), mainNodeName);
  }
  return provide(
    'discovery-profiler',
    {
      // The calls go through arrow functions, so that each keeps `meshProfiler` as its `this` and
      // asks for the figures of that moment.
      getGraphTopology: () => meshProfiler.getGraphTopology(),
      getStats: () => meshProfiler.getStats(),
      resetStats: () => meshProfiler.resetStats(),
      disableAndReload: onDisableAndReload,
      restartWithProfiler: onRestartWithProfiler,
    },
    { dependencies: [] },
  );
}
