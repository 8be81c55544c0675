/*
 * Feeds streams by hand to see when a live object resolves and how it merges their records.
 */
import { BehaviorSubject, NEVER, of, Subject } from 'rxjs';
import { expect, test } from 'vitest';
import { createLiveObject } from './live-object.ts';

test('it is there with the first record of each stream, and then always shows the latest', async () => {
  const account$ = new Subject<{ uid: string } | undefined>();
  const session$ = new BehaviorSubject({ sessionId: 'a', version: '2' });
  const creating = createLiveObject([of({ version: '1' }), account$, session$]);
  // Without this record `creating` would stay pending, as no time limit is set.
  account$.next({ uid: '7' });
  const live = await creating;
  expect({ ...live }).toEqual({ version: '2', uid: '7', sessionId: 'a' });

  // `undefined` counts as a record without keys, so `uid` goes.
  account$.next(undefined);
  session$.next({ sessionId: 'b', version: '2' });
  expect(JSON.stringify(live)).toBe('{"version":"2","sessionId":"b"}');
  live.destroy();
  account$.next({ uid: '8' });
  expect(live.uid).toBeUndefined();
});

test('a stream that never begins holds it up only until the time limit', async () => {
  const late$ = new Subject<{ uid: string }>();
  const live = await createLiveObject([of({ version: '1' }), NEVER, late$], { timeLimitMs: 1 });
  expect({ ...live }).toEqual({ version: '1' });
  // The stream wasn't dropped at the limit, only no longer waited for.
  late$.next({ uid: '7' });
  expect(live.uid).toBe('7');
});
