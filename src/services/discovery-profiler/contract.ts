import type { MeshTopology, ProfilerStats } from '#mesh/profiler/mesh-profiler.ts';

export type {
  DetailedRecord,
  MeshNodeSummary,
  MeshTopology,
  MethodCallRecord,
  ProfilerStats,
} from '#mesh/profiler/mesh-profiler.ts';

/**
 * The mesh as the main process sees it, for developers. Unless the application was started with
 * `--discovery-profiler` there is nothing to see: null.
 */
export interface DiscoveryProfilerService {
  getGraphTopology(): MeshTopology | null;
  getStats(): ProfilerStats | null;
  resetStats(): void;
  disableAndReload(): Promise<void> | void;
  restartWithProfiler(): Promise<void> | void;
}

declare module '#mesh/services.ts' {
  interface Services {
    'discovery-profiler': DiscoveryProfilerService;
  }
}
