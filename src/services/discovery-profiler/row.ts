/*
 * Starts the discovery profiler service, with relaunches of the application as its two callbacks.
 */
import type { ServiceRow } from '../start-row.ts';
import { provideDiscoveryProfilerService } from './discovery-profiler-service.ts';

const profilerArgument = '--discovery-profiler';

export const discoveryProfilerRow: ServiceRow = {
  service: 'discovery-profiler',
  level: 'logOnly',
  start({ host, environment }) {
    // Taken out first, so `[a, --discovery-profiler]` relaunches as `[a]` without the profiler,
    // and with the argument once, not twice, when it is wanted.
    const others = host.app.arguments.filter((argument) => argument !== profilerArgument);
    return provideDiscoveryProfilerService({
      enabled: environment.discoveryProfilerEnabled,
      mainNodeName: 'main',
      onDisableAndReload: () => host.app.relaunch({ arguments: others }),
      onRestartWithProfiler: () => host.app.relaunch({ arguments: [...others, profilerArgument] }),
    });
  },
};
