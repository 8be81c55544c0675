/*
 * Checks when followed streams are subscribed to and dropped, and which objects their readers get.
 * The components only show a value; the tests push values through subjects and look at whether
 * these are still observed. The first test shares one stream between two readers, the second
 * switches one reader between streams by key.
 */
import { type Atom, useAtomValue } from 'jotai';
import { Observable, Subject } from 'rxjs';
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { followed, followedBy } from './followed.ts';

const seen: unknown[] = [];

function Name({ source }: { source: Atom<{ seen: { name: string } } | undefined> }) {
  const value = useAtomValue(source)?.seen;
  // Collects the object itself on each drawing, so that its identity can be compared later.
  seen.push(value);
  return <p>{value?.name}</p>;
}

function Text({ source }: { source: Atom<string | undefined> }) {
  return <p>{useAtomValue(source)}</p>;
}

test('a stream lasts from its first reader to its last, and draws only what changed', async () => {
  const values$ = new Subject<{ seen: { name: string }; other: number }>();
  let subscriptions = 0;
  const source = followed(
    () =>
      new Observable<{ seen: { name: string }; other: number }>((subscriber) => {
        subscriptions += 1;
        return values$.subscribe(subscriber);
      }),
  );
  const screen = await render([<Name key="1" source={source} />, <Name key="2" source={source} />]);
  // Two readers, one subscription: the atom is mounted once for both.
  expect([subscriptions, values$.observed]).toEqual([1, true]);
  values$.next({ seen: { name: 'one' }, other: 1 });
  await expect.element(screen.getByText('one').first()).toBeVisible();
  values$.next({ seen: { name: 'one' }, other: 2 });
  // Two first drawings and two for 'one' make 4, so more than 4 shows that the second value has
  // been drawn too. Its name is equal, but `other` differs, so the outer object is new.
  await expect.poll(() => seen.length).toBeGreaterThan(4);
  // Whoever reads a part of the value gets the same object again.
  expect(new Set(seen.filter(Boolean)).size).toBe(1);

  await screen.rerender([<Name key="1" source={source} />]);
  // One reader is left, which keeps the stream going.
  expect(values$.observed).toBe(true);
  await screen.unmount();
  expect(values$.observed).toBe(false);
});

test('each thing has a stream of its own, which is forgotten with its last reader', async () => {
  const streams = new Map<string, Subject<string>>();
  const thing = followedBy((id: string) => {
    const values$ = new Subject<string>();
    streams.set(id, values$);
    return values$;
  });
  const screen = await render(<Text source={thing('a')} />);
  streams.get('a')?.next('first');
  await expect.element(screen.getByText('first')).toBeVisible();
  // Asked for while its reader is still there, so this is the atom in use.
  const known = thing('a');
  await screen.rerender(<Text source={thing('b')} />);
  expect([streams.get('a')?.observed, streams.get('b')?.observed]).toEqual([false, true]);
  // Ending the stream of 'a' removed its entry, so the same key now makes another atom.
  expect(thing('a')).not.toBe(known);
});
