/*
 * Checks what MeshProfiler reports about the traffic of a main process with a worker and a page,
 * all played within one thread over port pairs. The first test sends real calls through the mesh,
 * the second hands messages straight to the profiler, and the third leaves it disabled. The order
 * of setup matters: the profiler is enabled first, then a port is tracked, and only then is it
 * attached.
 */
import { expect, it, vi } from 'vitest';
import { builder } from '../messages.ts';
import { createPortPair, createServices } from '../services.ts';
import { MeshProfiler } from './mesh-profiler.ts';

interface TestServices {
  search: { find(query: string): string };
  typeahead: { find(query: string): string };
}

function startProcesses() {
  const main = createServices<TestServices>();
  const worker = createServices<TestServices>();
  const page = createServices<TestServices>();
  const profiler = new MeshProfiler(main.discoveryInstance);
  const [toWorker, fromWorker] = createPortPair();
  const [toPage, fromPage] = createPortPair();
  return {
    main,
    worker,
    page,
    profiler,
    toWorker,
    // Kept apart from the setup so that a test can enable the profiler first, since tracking does
    // nothing before that. Each port is tracked before it is attached, because its name is looked
    // up when the far end introduces itself.
    link() {
      profiler.trackWorkerNode(toWorker, 'search');
      main.attachPort(toWorker);
      profiler.trackRendererPort(toPage);
      main.attachPort(toPage);
      // The page is quicker.
      page.attachPort(fromPage);
      worker.attachPort(fromWorker);
    },
  };
}

it('shows who calls which methods, by the names of workers and pages', async () => {
  const { main, worker, page, profiler, toWorker, link } = startProcesses();
  const find = (query: string) => query;
  // Search is offered by worker and main, typeahead by main alone. Calls from the page to search
  // pass through main to the worker and are counted. The call to typeahead ends in main, which
  // doesn't send it on, so it is missing from the calls below.
  worker.provide('search', { find }, { dependencies: [] });
  main.provide('search', { find }, { dependencies: [] });
  main.provide('typeahead', { find }, { dependencies: [] });
  profiler.enableProfiler();
  profiler.registerNodeName(profiler.getLocalNodeId(), 'main');
  link();

  await page.waitForDependencies(['search']);
  await page.getp('search').find('a');
  await page.getp('search').find('b');
  await page.getp('typeahead').find('c');

  const call = { method: 'find', sourceNode: 'renderer-1' };
  await vi.waitFor(
    () =>
      expect(profiler.getStats()?.methodCalls).toEqual([
        expect.objectContaining({
          ...call,
          serviceId: 'search',
          targetNode: 'search-worker',
          count: 2,
        }),
      ]),
    10_000,
  );
  const [mainId, workerId, pageId] = [main, worker, page].map(
    ({ discoveryInstance }) => discoveryInstance.identity,
  );
  // The nodes are sorted by their number of services, here 2, 1 and 0. The neighbours keep the
  // order in which they were linked, so the page comes before the worker.
  expect(profiler.getGraphTopology()).toEqual({
    localNodeId: mainId,
    localNodeName: 'main',
    nodes: [
      { nodeId: mainId, friendlyName: 'main', distance: 0, services: ['search', 'typeahead'] },
      { nodeId: workerId, friendlyName: 'search-worker', distance: 1, services: ['search'] },
      { nodeId: pageId, friendlyName: 'renderer-1', distance: 1, services: [] },
    ],
    neighbors: [mainId, pageId, workerId],
    serviceIndex: { search: [mainId, workerId], typeahead: [mainId] },
    duplicateServices: ['search'],
  });

  profiler.untrackWorkerNode(toWorker);
  // Empties the counters only. The names of main and the page outlast it.
  profiler.resetStats();
  expect(profiler.getStats()).toMatchObject({
    detailed: [],
    methodCalls: [],
    totalMessages: 0,
    nodeNames: { [String(mainId)]: 'main', [String(pageId)]: 'renderer-1' },
  });
});

it('counts messages by what they are for, and calls only if their service is known', () => {
  const { main, profiler } = startProcesses();
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  profiler.enableProfiler();
  const { identity } = main.discoveryInstance;
  const relay = (context: string, payload: unknown) =>
    builder.relay('page', 'worker', context, 'consumer', payload);
  const request = { type: 'request', method: ['text', 'cut'] };
  // The order matters: the request ties request-1 to tools, and the response ties connection-1 to
  // request-1. Only then can a relay on connection-1 be counted as a call to tools.
  for (const message of [
    builder.identity(identity, {}),
    builder.serviceConnectionRequest(identity, 'worker', 'request-1', 'tools'),
    builder.serviceConnectionResponse(identity, 'worker', 'request-1', 'connection-1'),
    relay('connection-1', request),
    relay('connection-1', { type: 'stream', payload: { type: 'subscribe' } }),
    relay('unknown', request),
  ]) {
    profiler.recordOutgoingMessage(message, 'worker');
  }

  const stats = profiler.getStats();
  expect(stats?.summary).toMatchObject({ identity: 1, request: 1, response: 1, relay: 3 });
  // 1 + 1 + 1 + 3 = 6. The relay with the unknown context is in the sum although recording it
  // fails, but it gets no detailed record.
  expect(stats?.totalMessages).toBe(6);
  expect(
    stats?.detailed.map(({ messageType, serviceId, origin, context, count }) =>
      [messageType, serviceId, origin, context, count].join(' '),
    ),
  ).toEqual([
    'identity - - - 1',
    'request tools - request-1 1',
    'response - - connection-1 1',
    'relay - consumer connection-1 2',
  ]);
  // Two relays belong to connection-1, but the subscription to a stream is no call, so the count
  // is 1. The parts of the method's path are joined with a dot.
  expect(stats?.methodCalls).toMatchObject([{ serviceId: 'tools', method: 'text.cut', count: 1 }]);
  expect(error).toHaveBeenCalledExactlyOnceWith(
    '[discovery-profiler] Error recording outgoing message:',
    new Error('Service ID not found'),
  );
});

it('knows nothing until it is enabled', async () => {
  const { worker, page, profiler, link } = startProcesses();
  worker.provide('search', { find: (query) => query }, { dependencies: [] });
  link();
  // The call succeeds, so there was traffic that could have been recorded.
  await page.getp('search').find('a');
  expect([profiler.getStats(), profiler.getGraphTopology()]).toEqual([null, null]);
  expect(() => profiler.getLocalNodeId()).toThrow('Local node ID not set');
});
