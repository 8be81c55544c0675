/*
 * Plays a cloud that goes away and comes back: a second scheduler works on the same state after
 * the clock has jumped. Only `Date` is faked and `prepare` isn't called, so nothing starts but by
 * `startDue`.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { createCloudState } from '../../cloud-state.ts';
import { projectOwners } from '../../sample-team.ts';
import { Scheduler, type ScheduleStarter } from './scheduler.ts';

afterEach(() => vi.useRealTimers());

it('starts once what was missed several times, goes on without what fails, and waits for who is suspended', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-26T08:30:00Z') });
  const state = createCloudState({});
  const [user] = projectOwners;
  if (!user) throw new Error('Nobody is here');
  const before = new Scheduler(state);
  const starter = vi.fn<ScheduleStarter>((payload) => {
    if (payload === 'broken') throw new Error('Its agent is gone');
  });
  before.onDue('tests', starter);
  const rule = '0 9 * * *';
  const plan = (payload: string, isPaused = false) =>
    before.create({ user, origin: '' }, { collection: 'tests', rule, isPaused, payload });
  plan('broken');
  plan('paused', true);
  const { id } = plan('whole');
  expect(before.startDue()).toBe(0);

  // The cloud was away for three days.
  vi.setSystemTime(Date.parse('2026-03-29T10:00:00Z'));
  const after = new Scheduler(state);
  after.onDue('tests', starter);
  // Changing just the payload keeps the missed time. A new rule or pause would set the next time
  // from now on, and this schedule would no longer be due.
  after.change({ user, origin: '' }, id, { payload: 'changed' });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  state.accounts.change(user.accountId, { isSuspended: true });
  expect(after.startDue()).toBe(0);
  state.accounts.change(user.accountId, { isSuspended: false });
  // The count includes "broken", whose starter throws, but not the paused one.
  expect(after.startDue()).toBe(2);
  // Both have moved on to 09:00 on 30 March, so nothing is due any more.
  expect(after.startDue()).toBe(0);
  expect(starter.mock.calls.map(([payload]) => payload)).toEqual(['broken', 'changed']);
  state.store.close();
});
