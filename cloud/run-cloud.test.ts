import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { RouteClient } from '#api/route-client.ts';
import { signIn } from './sign-in.ts';
import { startCloud } from './start-cloud.ts';

let folder: string;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'vesk-cloud-'));
});
afterAll(() => rm(folder, { recursive: true }));

it('goes on after a restart: users stay signed in, and find what they left', async () => {
  const file = join(folder, 'cloud.sqlite');
  const first = await startCloud({ file });
  const { accessToken } = await signIn(first);
  const callCloud = (domain: string) =>
    new RouteClient({ accessToken, clientId: 'vesk-desktop', domain });
  await callCloud(first.origin).callRoute('userMetadataUserMetadataSet', { metadata: { A: '1' } });
  await first.close();

  // Elsewhere: this process may still hold connections to the first one.
  const second = await startCloud({ file, port: 0 });
  const { result } = await callCloud(second.origin).callRoute('userMetadataUserMetadataGet', {
    metadata: ['A'],
  });
  expect(result.metadata).toEqual({ A: '1' });
  await second.close();
});
