import { replaceEqualDeep } from '@tanstack/react-query';
import { type Atom, atom } from 'jotai';
import { defer, finalize, type Observable } from 'rxjs';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('followed');

/**
 * What a service tells, as a state of this page. Components read it with `useAtomValue`. The stream is
 * subscribed to by the first of them and ends with the last, and comes back by itself when the process
 * behind it does.
 *
 *     export const accountAtom = followed(() => get('vesk-auth').listenForAccount());
 *
 * Undefined until the first value has come. What a new value leaves as it was stays the same object:
 * only those components draw anew that read what changed.
 */
export function followed<Value>(subscribe: () => Observable<Value>): Atom<Value | undefined>;
/** For streams of changes: puts each into the state. Returning the same state draws nothing. */
export function followed<Value, State>(
  subscribe: () => Observable<Value>,
  initial: State,
  apply: (state: State, value: Value) => State,
): Atom<State>;
export function followed<Value, State>(
  subscribe: () => Observable<Value>,
  initial?: State,
  apply?: (state: State, value: Value) => State,
): Atom<State | Value | undefined> {
  return apply
    ? stateOf(followStream(subscribe), initial as State, apply)
    : stateOf(followStream(subscribe), undefined, replaceUnchanged<Value>);
}

/**
 * The same for streams of which there is one for each thing, such as a conversation:
 *
 *     const conversationAtom = followedBy((id: string) => get('conversation').observe(id));
 *     const conversation = useAtomValue(conversationAtom(id));
 *
 * A thing that nobody reads any longer is forgotten.
 */
export function followedBy<Key, Value>(
  subscribe: (key: Key) => Observable<Value>,
): (key: Key) => Atom<Value | undefined> {
  const states = new Map<Key, Atom<Value | undefined>>();
  return (key) => {
    const known = states.get(key);
    if (known) return known;
    const stream = defer(() => {
      states.set(key, state);
      return followStream(() => subscribe(key));
    }).pipe(finalize(() => states.get(key) === state && states.delete(key)));
    const state: Atom<Value | undefined> = stateOf(stream, undefined, replaceUnchanged<Value>);
    states.set(key, state);
    return state;
  };
}

function stateOf<Value, State>(
  stream: Observable<Value>,
  initial: State,
  apply: (state: State, value: Value) => State,
): Atom<State> {
  const current = atom(initial);
  const state = atom(
    (get) => get(current),
    (get, set, value: Value) => set(current, apply(get(current), value)),
  );
  state.onMount = (put) => {
    const subscription = stream.subscribe({
      next: put,
      error: (error: unknown) => log.errorRemoteNoPii('A followed stream has failed', error),
    });
    return () => subscription.unsubscribe();
  };
  return state;
}

function replaceUnchanged<Value>(last: Value | undefined, value: Value): Value | undefined {
  return replaceEqualDeep(last, value);
}
