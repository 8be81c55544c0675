/*
 * Checks that a half stored answer is told from a whole one even where the cloud's clock differs
 * from this machine's.
 */
import { expect, test } from 'vitest';
import { CloudClock } from './cloud-clock.ts';
import { createConversationKvStore } from './conversation-kv-store.ts';
import { OpenAnswers } from './open-answers.ts';
import { createStorage } from './testing/start-conversations.ts';

const minute = 60_000;

test.each([-5, 0, 5])(
  'a cloud whose clock is %i minutes ahead has half an answer, or the whole',
  async (minutes) => {
    const clock = new CloudClock();
    const cloudTime = (later = 0) => new Date(Date.now() + minutes * minute + later);
    await clock.read(async () => ({ result: {}, headers: { date: cloudTime().toUTCString() } }));
    const answers = new OpenAnswers(createConversationKvStore(await createStorage()), clock);
    // Taken before the answer is heard, so a copy of this time is cut off; one stored a minute
    // later by the same clock isn't.
    const storedAt = cloudTime();
    await answers.hear('chat');
    expect(await answers.isCutOff('chat', storedAt)).toBe(true);
    expect(await answers.isCutOff('chat', cloudTime(minute))).toBe(false);
  },
);
