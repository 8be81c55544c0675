/*
 * Exercises the long poll over HTTP: a waiting request is woken by a channel that advances, a late
 * one is answered at once, and states that this cloud can't have given out come back as invalid.
 * The channels live in one cloud for all tests, so revisions carry over from one to the next.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Cloud, startCloud } from '../start-cloud.ts';
import type { ChannelState } from './channels.ts';

const stack = { app_id: 'stacks', unique_id: 'one' };
const comments = { app_id: 'comments', unique_id: 'one' };

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
afterAll(() => cloud.close());

it('answers when one of the channels moves', async () => {
  const known = [
    await cloud.control.advanceChannel(stack),
    await cloud.control.advanceChannel(comments),
  ];
  const answer = subscribe(known);
  // Waits until the request follows the channels. Advancing earlier would let its first look find
  // the news, and the waking would go untested.
  await expect.poll(async () => (await cloud.control.measure()).followers, wait).toBe(1);
  const moved = await cloud.control.advanceChannel(comments);
  expect(await answer).toEqual([200, { channel_states: [moved] }]);
  // Who has missed something learns of it at once.
  expect(await subscribe(known)).toEqual([200, { channel_states: [moved] }]);
});

it('sends those back whose channels are not from here', async () => {
  const state = await cloud.control.advanceChannel(stack);
  // Revision 1 would become 10 to the 18th, more than a plain number holds exactly, so the
  // comparison has to work on big integers.
  const ahead = { ...state, revision: `${state.revision}000000000000000000` };
  // A token signs the id of its channel, so the one for the stack doesn't fit the comments.
  const otherToken = { ...state, channel_id: comments };
  expect(await subscribe([ahead, otherToken])).toEqual([
    200,
    { invalid_channels: [stack, comments] },
  ]);
  expect(await subscribe([{ ...state, revision: 'newest' }])).toMatchObject([400, {}]);
});

/** For slow machines. */
const wait = { timeout: 20_000 };

async function subscribe(states: readonly ChannelState[]): Promise<[number, unknown]> {
  const response = await fetch(`${cloud.origin}/2/notify/subscribe`, {
    method: 'POST',
    body: JSON.stringify({ channel_states: states }),
  });
  return [response.status, await response.json()];
}
