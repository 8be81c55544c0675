import { expect, test } from 'vitest';
import { getp, runtime } from '#mesh/services.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startUserMetadataService } from './start-user-metadata-service.ts';

test('the cloud is asked, and callers hear of its failures', async () => {
  using worker = startTestProcess();
  const calls: unknown[] = [];
  let isOffline = false;
  worker.provide('hvk-api', {
    async callApiV2(...call) {
      calls.push(call);
      if (isOffline) throw new Error('offline');
      return { metadata: { VESK_STEP: '2' } };
    },
  });
  runtime.registerServiceStarted('user-metadata');
  startUserMetadataService(getp('hvk-api'));
  const metadata = worker.getp('user-metadata');

  expect(await metadata.getUserMetadata(['VESK_STEP'])).toEqual({ VESK_STEP: '2' });
  await metadata.setUserMetadata({ VESK_STEP: '3' });
  expect(calls).toEqual([
    ['userMetadataUserMetadataGet', { metadata: ['VESK_STEP'] }],
    ['userMetadataUserMetadataSet', { metadata: { VESK_STEP: '3' } }],
  ]);
  isOffline = true;
  await expect(metadata.getUserMetadata(['VESK_STEP'])).rejects.toThrow('offline');
  await expect(metadata.setUserMetadata({ VESK_STEP: '4' })).rejects.toThrow('offline');
});
