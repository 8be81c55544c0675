/*
 * Queues work under several subjects while a session's turn runs, then checks in what order it is
 * done, that a repeated subject runs once, and that a fault is logged without holding up the rest.
 */
import { expect, it, vi } from 'vitest';
import { createCloudState } from '../cloud-state.ts';
import { Agents } from './agents.ts';
import { Sessions } from './sessions.ts';

it('does all that waits for a session to be idle, each thing once, also when one of them fails', async () => {
  const complain = vi.spyOn(console, 'error').mockReturnValue();
  const state = createCloudState({});
  state.coworkPace.set(0);
  const agents = new Agents(state);
  agents.prepare();
  const [user] = state.accounts.users;
  if (!user) throw new Error('Nobody has an account');
  const session = new Sessions(state.store, user.accountId).create('');
  const begin = () =>
    agents.start(session, { input: [], steps: [{ does: 'say', text: 'Done.' }] }, { user, origin });
  // Without a turn at work, `whenIdle` would call back at once and nothing would queue.
  begin();
  const fault = new Error('The folder is gone');
  const done: string[] = [];
  const wait = (subject: string) =>
    agents.whenIdle(session.session_id, subject, () => {
      done.push(subject);
      // Thrown before `begin`, so no turn starts and the same pass goes on to 'weekly'.
      if (subject === 'fails') throw fault;
      begin();
    });
  for (const subject of ['daily', 'fails', 'daily', 'weekly']) wait(subject);
  await expect.poll(() => done).toEqual(['daily', 'fails', 'weekly']);
  expect(complain.mock.lastCall?.at(-1)).toBe(fault);
  await expect.poll(() => agents.isAtWork(session.session_id)).toBe(false);
  state.store.close();
});

const origin = 'http://127.0.0.1';
