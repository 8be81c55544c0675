/*
 * Runs the real experiment kit against a started cloud, so that definitions, targeting rules and
 * the event stream are tested together as an application meets them. One cloud serves all tests,
 * and a flag that one of them sets stays set for the next unless it is reset. Each kit is new and
 * skips its cache, so what it evaluates comes from the cloud.
 */
import { GrowthBook } from '@growthbook/growthbook';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { featuresList } from '#runtime/flags/registry.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

const flag = 'vesk_2026_02_18_cowork';

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
afterAll(() => cloud.close());

it('defines every flag of the application, so that none is taken for lost', async () => {
  const kit = await startKit();
  // The kit answers null for a flag that the payload doesn't define, while a defined one that is
  // off gives false or another value.
  const lost = featuresList.filter(
    ({ featureName }) => kit.evalFeature(featureName).value === null,
  );
  expect(lost).toEqual([]);
});

it('switches a flag while the application runs', async () => {
  const kit = await startKit({ feature_rollout_ring: 'external_beta' });
  expect(kit.isOn(flag)).toBe(true);
  expect(kit.isOn('test_feature_ring_external_beta')).toBe(true);
  expect(kit.isOn('test_feature_ring_lts')).toBe(false);

  // One right after the other, as the kit tells payloads apart by their time.
  await cloud.control.setFlag(flag, false);
  await kit.refreshFeatures({ skipCache: true });
  expect(kit.isOn(flag)).toBe(false);
  await cloud.control.setFlag(flag, 'OFF', [{ condition: { locale: 'fr-CA' }, force: 'V1' }]);
  await kit.refreshFeatures({ skipCache: true });
  expect(kit.getFeatureValue(flag, '')).toBe('OFF');
  // No refresh here: the rule came with the last payload, and the kit applies it to the new
  // attributes itself.
  await kit.setAttributes({ locale: 'fr-CA' });
  expect(kit.getFeatureValue(flag, '')).toBe('V1');
  await cloud.control.resetFlag(flag);
  await kit.refreshFeatures({ skipCache: true });
  expect(kit.isOn(flag)).toBe(true);
});

it('tells those who listen', async () => {
  const response = await fetch(`${cloud.origin}/sub/any-key`);
  const events = response.body?.pipeThrough(new TextDecoderStream()).getReader();
  // Takes the comment that is sent on connecting. The stream follows the flags before it sends
  // that, so the change below can't be missed.
  await events?.read();
  await cloud.control.setFlag(flag, 'V2');
  let text = '';
  // A chunk may end in the middle of an event, so this reads up to the blank line that closes one.
  // If the stream ends early, the fallback supplies that line and the loop stops.
  while (!text.endsWith('\n\n')) text += (await events?.read())?.value ?? '\n\n';
  const [name, data = ''] = text.split('\n');
  expect(name).toBe('event: features');
  expect(JSON.parse(data.replace('data: ', '')).features[flag].defaultValue).toBe('V2');
  await events?.cancel();
});

async function startKit(attributes: Record<string, unknown> = {}): Promise<GrowthBook> {
  const kit = new GrowthBook({ apiHost: cloud.origin, clientKey: 'any-key', attributes });
  await kit.init({ skipCache: true });
  return kit;
}
