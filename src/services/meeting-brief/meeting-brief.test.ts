/*
 * Runs the brief service on an in-memory store and talks to it from a second test process, as a
 * window would. One brief is followed through its life by moving the clock: kept and announced,
 * stale after an hour, gone once another brief is cached more than a week after its meeting.
 */
import { expect, test, vi } from 'vitest';
import { type MeetingBrief, parseMeetingBrief } from '#meeting-model/meeting-brief.ts';
import type { MeetingBriefInput } from '#meeting-model/meeting-brief-input.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { MeetingBriefUpdate } from './contract.ts';
import { startMeetingBriefService } from './start-meeting-brief-service.ts';

const other = startTestProcess();
const storage = (await openKvStorage(':memory:'))('meeting-briefs');
await startService('meeting-brief', () => startMeetingBriefService(storage), 'nonFatal');

const dayMs = 24 * 60 * 60_000;
const briefOf = (background: string) => parseMeetingBrief({ background }) as MeetingBrief;
const input = (id: string, endTime: number): MeetingBriefInput => ({
  id,
  title: id,
  description: '',
  startTime: endTime,
  endTime,
  attendees: [],
});

test('a brief reaches all windows, ages after an hour and goes a week after its meeting', async () => {
  // Only `Date` is faked. Real timers keep running, so `vi.waitFor` can still poll for the update,
  // which may arrive later than the answer of `cacheBrief`.
  vi.useFakeTimers({ toFake: ['Date'] });
  const briefs = other.getp('meeting-brief');
  const told: MeetingBriefUpdate[] = [];
  other
    .get('meeting-brief')
    .briefUpdates()
    .subscribe((update) => told.push(update));
  expect(await briefs.getCachedBrief('standup')).toBeUndefined();

  await briefs.cacheBrief(input('standup', Date.now()), briefOf('Plan'));
  expect(await briefs.getCachedBrief('standup')).toMatchObject({
    brief: { background: 'Plan' },
    madeFrom: expect.stringContaining('standup'),
    needsRefresh: false,
  });
  await vi.waitFor(() => expect(told).toMatchObject([{ eventId: 'standup' }]), 20_000);

  vi.setSystemTime(Date.now() + 61 * 60_000);
  expect(await briefs.getCachedBrief('standup')).toMatchObject({ needsRefresh: true });
  vi.setSystemTime(Date.now() + 8 * dayMs);
  // Old briefs are dropped only while another is being cached, so this call is what removes
  // "standup", whose meeting ended 8 days and 61 minutes ago.
  await briefs.cacheBrief(input('review', Date.now()), briefOf('Look back'));
  expect(await briefs.getCachedBrief('standup')).toBeUndefined();
  vi.useRealTimers();
});
