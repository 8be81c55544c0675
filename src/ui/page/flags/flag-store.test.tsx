/*
 * Runs the flag store in a page against a made-up experimentation service and follows it from
 * loading, through a failed first answer, to changes that arrive later. One component reads a
 * single flag and counts its drawings, the other shows the names of all flags. The test holds both
 * the answer and the stream of changes, so it decides when each step happens.
 */
import { Subject } from 'rxjs';
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { featuresList } from '#runtime/flags/registry.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { FeatureFlagRecord } from '#services/experimentation/contract.ts';
import {
  useAllFeatureFlags,
  useFeatureFlag,
  useFeatureFlagsLoaded,
} from '#ui/page/flags/flag-store.ts';

const featureName = 'vesk_typeahead_weights';
const source = 'experiment_kit';

/**
 * Counts the drawings of Flag alone; Names reads all flags and may draw more often.
 */
let renderings = 0;

function Flag() {
  renderings += 1;
  const flag = useFeatureFlag(featureName);
  return (
    <p>
      {useFeatureFlagsLoaded() ? 'loaded' : 'loading'}, value {JSON.stringify(flag.value) ?? 'none'}
    </p>
  );
}

function Names() {
  return <pre>{Object.keys(useAllFeatureFlags()).join(' ')}</pre>;
}

test('a page knows all flags from the start, and their values as they come', async () => {
  using main = startTestProcess();
  const changes$ = new Subject<{ featureName: string; flag: FeatureFlagRecord }[]>();
  const answer = Promise.withResolvers<FeatureFlagRecord[]>();
  const asked: string[][] = [];
  main.provide('experimentation', {
    getAllCachedOrFetchFeatureFlags: () => answer.promise,
    listenForFeatures(names) {
      asked.push([...names]);
      return changes$;
    },
  });

  const screen = await render(
    <>
      <Flag />
      <Names />
    </>,
  );
  const names = featuresList.map((entry) => entry.featureName);
  // The registry's entries are the initial state, so the names are complete before the service has
  // answered.
  await expect.element(screen.getByText('loading, value none')).toBeVisible();
  expect(screen.container.querySelector('pre')?.textContent).toBe(names.join(' '));

  // Without an answer they are off, but nobody waits any longer.
  answer.reject(new Error('offline'));
  await expect.element(screen.getByText('loaded, value none')).toBeVisible();
  // One request with the names of the whole registry, in its order.
  await expect.poll(() => asked).toEqual([names]);

  const value = { recency: 2 };
  // The record's own name is empty here: the store puts the outer name over it, without which the
  // flag wouldn't be found.
  changes$.next([{ featureName, flag: { featureName: '', source, value } }]);
  await expect.element(screen.getByText('loaded, value {"recency":2}')).toBeVisible();

  // What repeats the present value draws nothing again, nor does another flag.
  const before = renderings;
  const other = 'vesk_2026_02_18_cowork';
  // Three cases in one batch: a copy with equal data is filtered out, a name outside the registry
  // is dropped, and the third changes the shared record but not the entry that Flag reads.
  changes$.next([
    { featureName, flag: { featureName, source, value: { ...value } } },
    { featureName: 'removed_by_an_update', flag: { featureName: '', source, value: true } },
    { featureName: other, flag: { featureName: other, source, value: true } },
  ]);
  changes$.next([{ featureName, flag: { featureName, source, value: 'V1' } }]);
  await expect.element(screen.getByText('loaded, value "V1"')).toBeVisible();
  // The one drawing more is for 'V1'.
  expect(renderings).toBe(before + 1);
});
