/*
 * Checks the timing bus by the telemetry it produces, and the uptime buckets by calling their
 * function directly. The first test makes both kinds of misuse around one valid window opening,
 * then compares the statistics and the warnings in order.
 */
import { expect, test } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { startTimingBusService } from './start-timing-bus-service.ts';
import { uptimeBucket } from './uptime-bucket.ts';

const takeTelemetry = collectTelemetry();

test('a window opening is measured from its last start, and misuse is told', async () => {
  const environment = { platform: 'linux', version: '1.2.3', buildChannel: 'test' } as const;
  await startService('pelloc-timing-bus', () => startTimingBusService(environment), 'logOnly');
  const bus = getp('pelloc-timing-bus');
  // The result is dropped, so that what came before doesn't mix with the telemetry compared below.
  await takeTelemetry();

  await bus.markWindowShowStart('renderer', 100);
  // Replaces the start at 100 and causes the first warning. The finish then gives 162.6 - 150 =
  // 12.6, recorded as 13.
  await bus.markWindowShowStart('renderer', 150);
  await bus.markWindowShowFinished('renderer', 162.6);
  // The start is used up by now, so this gives the second warning and no statistic.
  await bus.markWindowShowFinished('renderer', 170);
  await bus.recordTiming('renderer-after-envctx', 'renderer-launcher', 812.6);

  const { lines, stats } = await takeTelemetry();
  const tags = { platform: 'linux', version: '1.2.3', channel: 'test' };
  expect(stats.map(({ metric, value, tags }) => [metric.name, value, tags])).toEqual([
    ['window-show', 13, { ...tags, process: 'renderer' }],
    ['renderer-after-envctx', 813, { ...tags, process: 'renderer-launcher' }],
  ]);
  expect(lines.map(({ message }) => message)).toEqual([
    expect.stringContaining('a previous start time was already recorded'),
    expect.stringContaining('no previous start time was recorded'),
  ]);
});

// The upper ends are exclusive: 3600 seconds is no longer under one hour. Forty days is past the
// last end and takes the fallback.
test.each([
  [0, 'under_1_hour'],
  [3600, '1_to_8_hours'],
  [40 * 24 * 3600, 'over_30_days'],
])('%i seconds of uptime are %s', (seconds, bucket) => {
  expect(uptimeBucket(seconds)).toBe(bucket);
});
