/*
 * Provides the discovery profiler with profiling on and calls it through the mesh from a test
 * process, checking that the topology, the stats and both callbacks come through.
 */
import { expect, it, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { provideDiscoveryProfilerService } from './discovery-profiler-service.ts';

it('offers the view of the main process to pages', async () => {
  using page = startTestProcess();
  const onDisableAndReload = vi.fn();
  const onRestartWithProfiler = vi.fn();
  provideDiscoveryProfilerService({
    enabled: true,
    mainNodeName: 'main',
    onDisableAndReload,
    onRestartWithProfiler,
  });

  const profiler = page.getp('discovery-profiler');
  expect(await profiler.getGraphTopology()).toMatchObject({
    localNodeName: 'main',
    serviceIndex: { 'discovery-profiler': [expect.any(String)] },
  });
  await profiler.resetStats();
  // The ids of the nodes are not known here, so only the names are compared; `main` has outlived
  // the reset.
  expect(Object.values((await profiler.getStats())?.nodeNames ?? {})).toEqual(['main']);
  await profiler.disableAndReload();
  await profiler.restartWithProfiler();
  expect([onDisableAndReload, onRestartWithProfiler].map(({ mock }) => mock.calls.length)).toEqual([
    1, 1,
  ]);
});
