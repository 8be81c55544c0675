/*
 * Runs the hook in four modes on one shared subject, to check which event each mode keeps and that
 * unmounting ends every subscription.
 */
import { Subject } from 'rxjs';
import { expect, it } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { type SourceEvent, useLatestEventBySource } from './latest-event-by-source.ts';

it('keeps the latest event of each source and lets go of the stream', async () => {
  const events = new Subject<SourceEvent | null>();
  // Made once, outside the rendered callback: a new function in each render would make the effect
  // subscribe again.
  const listen = () => events;
  const { result, act, unmount } = await renderHook(() => ({
    each: useLatestEventBySource(listen, ['mail', 'chat']),
    mail: useLatestEventBySource(listen, 'mail'),
    any: useLatestEventBySource(listen),
    none: useLatestEventBySource(listen, undefined, () => false),
  }));
  const mail = { uuid: '1', source: 'mail' };
  const files = { uuid: '2', source: 'files' };
  await act(() => {
    for (const event of [mail, null, { ...mail }, files]) events.next(event);
  });
  expect(result.current).toEqual({
    each: { mail, chat: undefined },
    mail,
    any: files,
    none: undefined,
  });
  // The copy with the same uuid came later, yet the first object is kept, so the state did not
  // change for it.
  expect(result.current.mail).toBe(mail);
  await unmount();
  expect(events.observed).toBe(false);
});
