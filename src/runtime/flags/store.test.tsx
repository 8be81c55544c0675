/*
 * Runs the flag store in a real page against a faked experimentation service. One page goes
 * through a failed load, a streamed change, repeated values and a reload, and each step builds on
 * the state that the one before left.
 */
import { Subject } from 'rxjs';
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { FeatureFlagRecord } from '#services/experimentation/contract.ts';
import { featuresList } from './registry.ts';
import {
  initFeatureFlags,
  useAllFeatureFlags,
  useFeatureFlag,
  useFeatureFlagsLoaded,
} from './store.ts';

const featureName = 'vesk_typeahead_weights';
const source = 'experiment_kit';

/**
 * Counts how often `Flag` is drawn, to show that equal values cause no work.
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
  // Lasts as long as the page: without it the page could not follow its flags.
  const main = startTestProcess();
  const changes$ = new Subject<{ featureName: string; flag: FeatureFlagRecord }[]>();
  const asked: string[][] = [];
  // Called through a closure in the service, so assigning another function changes the answer of
  // the next load. The first one fails.
  let answer: () => Promise<FeatureFlagRecord[]> = () => Promise.reject(new Error('offline'));
  main.provide('experimentation', {
    getAllCachedOrFetchFeatureFlags: () => answer(),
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
  await expect.element(screen.getByText('loading, value none')).toBeVisible();
  // The names are there before any load, since each flag's cell starts with its entry from the
  // list.
  expect(screen.container.querySelector('pre')?.textContent).toBe(names.join(' '));

  // Without an answer they are off, but nobody waits any longer.
  await initFeatureFlags();
  await expect.element(screen.getByText('loaded, value none')).toBeVisible();
  // A `Subject` keeps nothing for late subscribers, so the test waits until the page has asked for
  // the stream before sending a change.
  await expect.poll(() => asked).toEqual([names]);

  const value = { recency: 2 };
  // The outer name decides which flag is changed: the store writes it over the one in the record.
  changes$.next([{ featureName, flag: { featureName: '', source, value } }]);
  await expect.element(screen.getByText('loaded, value {"recency":2}')).toBeVisible();

  const before = renderings;
  // An equal value in a new object. The store compares by content, so the cell isn't written.
  changes$.next([{ featureName, flag: { featureName, source, value: { ...value } } }]);
  answer = async () => [
    { featureName: 'removed_by_an_update', source, value: true },
    { featureName, source, value: { recency: 2 } },
  ];
  await initFeatureFlags();
  answer = async () => [{ featureName, source, value: 'V1' }];
  await initFeatureFlags();
  await expect.element(screen.getByText('loaded, value "V1"')).toBeVisible();
  // What repeated the present value has drawn nothing again.
  expect(renderings).toBe(before + 1);
});
