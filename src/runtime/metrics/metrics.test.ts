import { afterEach, expect, test, vi } from 'vitest';
import * as environment from '#runtime/environment.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { createMetrics } from './metrics.ts';

afterEach(() => vi.restoreAllMocks());

const takeTelemetry = collectTelemetry();

test('remote and local records reach the metrics service', async () => {
  const plain = createMetrics('stacks/page');
  const tagged = createMetrics('search', { surface: 'launcher', cached: false });
  const started = performance.now();
  plain.recordCountRemote('a b!c__d/e.f-g');
  tagged.recordCountRemote('hit', 2, { cached: true, rank: 0 });
  plain.recordStatRemote('open', 12.5);
  tagged.recordStatRemote('ready');
  plain.recordCountLocal('a b!c');
  plain.recordStatLocal('ready');
  const { counters, stats, displayStats } = await takeTelemetry();

  const sinceStart = expect.closeTo(started, -4);
  expect(counters).toEqual([
    { metric: { ns: 'stacks/page', name: 'a_b_c_d/e.f-g' }, value: 1 },
    {
      metric: { ns: 'search', name: 'hit' },
      value: 2,
      tags: { surface: 'launcher', cached: true, rank: 0 },
    },
  ]);
  expect(stats).toEqual([
    { metric: { ns: 'stacks/page', name: 'open' }, value: 12.5 },
    {
      metric: { ns: 'search', name: 'ready' },
      value: sinceStart,
      tags: { surface: 'launcher', cached: false },
    },
  ]);
  expect(displayStats).toEqual([
    { metricName: 'stacks/page/a b!c', valueMs: 1, isRemote: false },
    { metricName: 'stacks/page/ready', valueMs: sinceStart },
  ]);
});

test('developers learn of empty tags, users never', async () => {
  const metrics = createMetrics('search');
  const isDevelopmentRun = vi.spyOn(environment, 'isDevelopmentRun').mockReturnValue(true);
  expect(() => metrics.recordCountRemote('hit !', 1, { rank: Number.NaN, mode: '' })).toThrow(
    'Invalid empty tag sent for metric search/hit_ (tag: rank)',
  );
  isDevelopmentRun.mockReturnValue(false);
  metrics.recordCountRemote('sent', 1, { mode: '' });
  const { counters } = await takeTelemetry();

  expect(counters).toEqual([
    { metric: { ns: 'search', name: 'sent' }, value: 1, tags: { mode: '' } },
  ]);
});
