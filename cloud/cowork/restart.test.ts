/*
 * Closes a cloud in the middle of a turn and starts a second one on the same SQLite file, which
 * must finish the turn without a new prompt. The unfinished work can reach the second cloud only
 * through that file.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { connectAs } from '../sign-in.ts';
import { startCloud } from '../start-cloud.ts';
import { TestSession } from './testing/test-session.ts';

it('goes on with its work after a restart of the cloud', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'vesk-cowork-'));
  const file = join(folder, 'cloud.sqlite');
  const first = await startCloud({ file });
  await first.control.setCoworkPace(0, 'item/fileChange/outputDelta');
  const session = await TestSession.create(await connectAs(first), '/Work');
  await session.prompt('Write a report about the harbor buoy');
  const begun = async () => (await session.notifications('item/fileChange/outputDelta')).length;
  await expect.poll(begun).toBe(1);
  await first.close();

  const second = await startCloud({ file, port: 0 });
  await second.control.setCoworkPace(0);
  // Built from the stored id alone and given no prompt, so the completed turn has to come from
  // work begun before the close.
  const continued = new TestSession(await connectAs(second), session.id);
  expect(await continued.untilIdle()).toMatchObject({ status: 'completed' });
  expect(await continued.list('/Work')).toEqual(['Report about the harbor buoy.md']);
  await second.close();
  await rm(folder, { recursive: true });
});
