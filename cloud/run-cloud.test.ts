/*
 * Checks that data and sign-ins outlive the server that took them, since both are kept in a file.
 * One test closes the cloud and starts another on the same file, the other kills the cloud's
 * process and waits until it answers again. They share a temporary folder but not a database.
 */
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { RouteClient } from '#api/route-client.ts';
import { signIn } from './sign-in.ts';
import { startCloud, startCloudProcess } from './start-cloud.ts';

let folder: string;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'vesk-cloud-'));
});
afterAll(() => rm(folder, { recursive: true }));

it('goes on after a restart: users stay signed in, and find what they left', async () => {
  const file = join(folder, 'cloud.sqlite');
  const first = await startCloud({ file });
  const { accessToken } = await signIn(first);
  // The token of the first cloud is used for the second as well, so the later call succeeds only
  // if the sign-in was kept.
  const callCloud = (domain: string) =>
    new RouteClient({ accessToken, clientId: 'vesk-desktop', domain });
  await callCloud(first.origin).callRoute('userMetadataUserMetadataSet', { metadata: { A: '1' } });
  await first.close();
  // As by a test that cuts the network and ends.
  await first.close();

  // Elsewhere: this process may still hold connections to the first one.
  const second = await startCloud({ file, port: 0 });
  const { result } = await callCloud(second.origin).callRoute('userMetadataUserMetadataGet', {
    metadata: ['A'],
  });
  expect(result.metadata).toEqual({ A: '1' });
  await second.close();
});

it.runIf(process.platform === 'linux')(
  'comes back where it was when its process dies',
  async () => {
    const cloud = await startCloudProcess({ file: join(folder, 'kept.sqlite') });
    const { accessToken } = await signIn(cloud);
    const children = await readFile(`/proc/${process.pid}/task/${process.pid}/children`, 'utf8');
    // Tells the cloud from other child processes by the database name on its command line.
    const isCloud = async (id: string) =>
      (await readFile(`/proc/${id}/cmdline`, 'utf8')).includes('kept.sqlite');
    for (const id of children.trim().split(' ')) {
      // SIGKILL can't be caught, so the process gets no chance to close its store.
      if (await isCloud(id)) process.kill(Number(id), 'SIGKILL');
    }
    const call = async () => {
      const client = new RouteClient({
        accessToken,
        clientId: 'vesk-desktop',
        domain: cloud.origin,
      });
      return (await client.callRoute('usersGetCurrentAccount')).result.account_id;
    };
    // Calls fail while the process is away. Turning that into a text lets the polling go on, for
    // up to a minute.
    await expect.poll(() => call().catch(() => 'away'), { timeout: 60_000 }).toMatch(/^account-/);
    await cloud.close();
    // Once closed on purpose, the cloud must not come back.
    await expect(call()).rejects.toThrow();
  },
  120_000,
);
