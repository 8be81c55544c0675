/*
 * Turns a CPU profile into four trace events: two name the process and its thread, one opens the
 * profile, and one chunk carries all nodes and samples.
 */
import type { Profiler } from 'node:inspector';

/** A profile of this process as events of a trace, beside those of other processes. */
export function profileToTrace(profile: Profiler.Profile): object[] {
  const { nodes, samples, startTime, endTime, timeDeltas } = profile;
  // The profile lists children, the chunk names parents: node 1 with children 2 and 3 gives 2 → 1
  // and 3 → 1. The root is in no list, so its `parent` is undefined and JSON leaves it out.
  const parents = new Map(
    nodes.flatMap(({ id, children = [] }) => children.map((child) => [child, id] as const)),
  );
  const place = { pid: process.pid, tid: process.pid };
  const part = { ...place, cat: 'disabled-by-default-v8.cpu_profiler', ph: 'P', id: '0x1' };
  const label = { ...place, cat: '__metadata', ph: 'M', ts: 0 };
  return [
    { ...label, name: 'process_name', args: { name: 'Main process' } },
    { ...label, name: 'thread_name', args: { name: 'Main thread' } },
    { ...part, name: 'Profile', ts: startTime, args: { data: { startTime } } },
    {
      ...part,
      name: 'ProfileChunk',
      ts: endTime,
      args: {
        data: {
          cpuProfile: {
            nodes: nodes.map(({ id, callFrame }) => ({ id, callFrame, parent: parents.get(id) })),
            samples,
          },
          timeDeltas,
        },
      },
    },
  ];
}
