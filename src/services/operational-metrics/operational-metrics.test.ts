/*
 * Runs the service with a real reporter and a fake cloud call, and calls it from a second,
 * simulated process. The test first checks what developers see, then what one flush sends. The
 * quiet time is set to an hour so that no flush of the reporter's own gets in before the explicit
 * ones.
 */
import { expect, test, vi } from 'vitest';

// Before the settings are read.
vi.hoisted(() => vi.stubEnv('VESK_METRICS_QUIET_MS', '3600000'));

import { runtime } from '#mesh/services.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { MetricsReporter } from './metrics-reporter.ts';
import { startOperationalMetricsService } from './start-operational-metrics-service.ts';

const text = (value: string) => ({ value: { '.tag': 'string_value', string_value: value } });

/**
 * Shows up translated in the request: staging as "stage" with the canary name, darwin as "mac".
 */
const environment = { buildChannel: 'staging', platform: 'darwin', version: '1.2.3' } as const;

test('metrics of all processes go to the cloud together, and to the developers', async () => {
  const callApiV2 = vi.fn(async () => ({}));
  runtime.registerServiceStarted('operational-metrics');
  startOperationalMetricsService(new MetricsReporter({ environment, api: { callApiV2 } }));
  using page = startTestProcess();
  const metrics = page.getp('operational-metrics');
  const hit = { metric: { ns: 'search', name: 'hit' }, value: 3, tags: { rank: 1 } };
  const open = { metric: { ns: 'stacks', name: 'open' }, value: 12.5 };
  // The same record twice: the display adds the values up, 3 + 3 = 6, and lists the tag value "1"
  // once.
  await metrics.countersBatch([hit, hit]);
  await metrics.statsBatch([open]);
  // Goes to the display only, so it has `isRemote: false` there and is absent from the request
  // below.
  await metrics.batchAddDisplayStat([{ metricName: 'search/typed', valueMs: 7 }]);
  expect(await metrics.displayStatsByNameObservable()).toEqual({
    'search/hit': { isRemote: true, tags: { rank: ['1'] }, stats: [], count: 6 },
    'stacks/open': { isRemote: true, tags: {}, stats: [12.5], count: 0 },
    'search/typed': { isRemote: false, tags: {}, stats: [7], count: 0 },
  });
  // Empties the display but not the reporter's queue, which the flush below still sends.
  await metrics.clearDisplayStats();
  expect(await metrics.getDisplayStats()).toEqual({});

  await metrics.flush();
  // Finds nothing left to send, hence the single call expected below.
  await metrics.flush();
  const descendant = (name: string, value: number, tags: unknown[]) => ({
    tags,
    metrics: [{ name: text(name), data: { '.tag': 'numerical_data', samples: [value] } }],
    user_id_association: { '.tag': 'fs_v2_unknown' },
  });
  const rank = [{ name: text('rank'), value: text('1') }];
  // The two hits stay separate samples of 3 and aren't summed as in the display. A precision of -3
  // lets the time differ by up to 500 seconds.
  expect(callApiV2.mock.calls).toEqual([
    [
      'clientMetricsRecord',
      {
        environment: 'stage',
        artifact_name: 'Havlund Vesk Canary',
        artifact_version: '1.2.3',
        client_metadata: { client_version: 26, implementation: { '.tag': 'javascript' } },
        trigger: { '.tag': 'trigger_publish' },
        os: { name: { '.tag': 'mac' }, version: 'unknown' },
        origin_identifier: '',
        known_namespaces: ['vesk_desktop'],
        scopes: [
          {
            metric_namespace: 'vesk_desktop',
            timestamp_sec: expect.closeTo(Date.now() / 1000, -3),
            tags: [],
            descendants: [
              descendant('search/hit', 3, rank),
              descendant('search/hit', 3, rank),
              descendant('stacks/open', 12.5, []),
            ],
          },
        ],
      },
      'app',
    ],
  ]);
});
