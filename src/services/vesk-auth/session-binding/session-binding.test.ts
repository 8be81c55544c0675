import { createServer } from 'node:http';
import { expect, onTestFinished, test } from 'vitest';
import { toStorageBucket } from './device-facts.ts';
import { encodeDeviceSignature, getDeviceSignature } from './device-signature.ts';
import { classifyProbeError } from './http-probe.ts';
import { jitteredReferenceTime } from './reference-time.ts';
import { computeRttStatistics, filterOutliersIqr } from './round-trip-statistics.ts';
import { computeRttSignature } from './rtt-signature.ts';
import { hash32 } from './text-hashes.ts';

const toBytes = async (signature: Promise<string>) => [...Buffer.from(await signature, 'base64')];

test('the device signature holds facts as bytes, and texts as hashes', async () => {
  expect(await toBytes(encodeDeviceSignature({ mobile: false, maxTouchPoints: 0 }))).toEqual([
    1, 0, 0, 2, 8, 0, 0,
  ]);
  const screen = { width: 1376, height: 768, dpr10: 13, colorDepth: 64 };
  const facts = { bitness: '64', hardwareConcurrency: 100, deviceMemory: 0.5, screen } as const;
  expect(await toBytes(encodeDeviceSignature(facts))).toEqual([
    1, 0, 0, 5, 0x84, 2, 64, 0, 0xe0, 10, 0x80, 6, 13, 48,
  ]);
  // First eight bytes of the SHA-256 digest of "abc".
  expect(await toBytes(encodeDeviceSignature({ platform: 'abc' }))).toEqual([
    1, 0, 0, 0, 1, 0xba, 0x78, 0x16, 0xbf, 0x8f, 0x01, 0xcf, 0xea,
  ]);
  const languages = ['a', 'b', 'c', 'd', 'e', 'f'];
  expect(await toBytes(encodeDeviceSignature({ languages }))).toHaveLength(5 + 1 + 5 * 4);
  expect(hash32('')).toBe(2166136261);
  expect(hash32('a')).toBe(0xe40c292c);
});

test('a process has one device signature, also when asked twice at once', async () => {
  const [first, second] = await Promise.all([getDeviceSignature(), getDeviceSignature()]);
  expect(first).toBe(second);
  expect(Buffer.from(first, 'base64')[0]).toBe(1);
});

test.each([
  [32, 1],
  [31.9, 0],
  [512, 4],
  [Number.NaN, undefined],
])('%d GiB of storage are in bucket %s', (gib, bucket) => {
  expect(toStorageBucket(gib * 1024 ** 3)).toBe(bucket);
});

test('a reference time moves back by ten to thirty minutes, the same for the same time', () => {
  const now = Date.now();
  const jittered = jitteredReferenceTime(now);
  expect(now - jittered).toBeGreaterThanOrEqual(600_000);
  expect(now - jittered).toBeLessThan(1_800_000);
  expect(jitteredReferenceTime(now)).toBe(jittered);
});

test('statistics leave out what lies far away', () => {
  expect(computeRttStatistics([10, 11, 12, 13, 100])).toEqual({
    mean: 11.5,
    median: 12,
    min: 10,
    max: 13,
    jitter: 0,
    variance: 1.25,
    count: 4,
  });
  expect(computeRttStatistics([10, 20])).toMatchObject({ median: 20, variance: 25, jitter: 0 });
  expect(computeRttStatistics([]).count).toBe(0);
  expect(filterOutliersIqr([1, 2, 900])).toEqual([1, 2, 900]);
});

test('addresses that answer are measured, whatever they say; others are left out', async () => {
  const server = createServer((_, response) => response.writeHead(503).end());
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void server.close());
  const address = server.address();
  const port = typeof address === 'object' ? address?.port : 0;

  const signature = await computeRttSignature({
    httpEndpoints: [`http://127.0.0.1:${port}/health`, 'http://127.0.0.1:1/nobody'],
    stunServers: ['stun:127.0.0.1:1'],
    samplesPerEndpoint: 2,
    enableWebRtc: true,
    timeoutMs: 10_000,
  });

  expect(signature.http).toHaveLength(1);
  expect(signature.http[0]?.statistics.count).toBe(2);
  expect(signature.sessionId).toMatch(/^rtt_session_[a-z0-9]+_[a-z0-9]{1,9}$/);
  expect(JSON.parse(JSON.stringify(signature))).not.toHaveProperty('webrtc');
});

test.each([
  [new DOMException('x', 'AbortError'), 'ERROR_TYPE_TIMEOUT'],
  [new TypeError('fetch failed'), 'ERROR_TYPE_NETWORK'],
  [new RangeError('odd'), 'ERROR_TYPE_UNKNOWN'],
  ['aborted', 'ERROR_TYPE_UNKNOWN'],
])('%s is of type %s', (error, type) => {
  expect(classifyProbeError(error)).toBe(type);
});
