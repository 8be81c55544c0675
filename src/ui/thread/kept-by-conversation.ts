import { atom, getDefaultStore, type PrimitiveAtom } from 'jotai';
import { isSameData } from '#ui/page/is-same-data.ts';

/** What was used last stays in any case, so that nobody notices that something goes. */
const recentCount = 10;

/**
 * Something that this window has for each conversation, made when it is first asked for. What nobody needs any
 * more goes: functions in it may hold on to a whole conversation with all of its sources.
 *
 * @param isNeeded while it holds something that the user would miss, or stands on the screen.
 */
export function keptByConversation<Kept, Facts extends unknown[]>(
  create: (conversationId: string, ...facts: Facts) => Kept,
  isNeeded: (kept: Kept) => boolean,
): (conversationId: string, ...facts: Facts) => Kept {
  /** What wasn't asked for longest comes first. */
  const all = new Map<string, Kept>();
  return (conversationId, ...facts) => {
    const known = all.get(conversationId);
    const kept = known ?? create(conversationId, ...facts);
    all.delete(conversationId);
    all.set(conversationId, kept);
    if (known === undefined) {
      for (const [id, other] of [...all].slice(0, -recentCount)) {
        if (!isNeeded(other)) all.delete(id);
      }
    }
    return kept;
  };
}

export type KeptState<Value> = PrimitiveAtom<Value> & { init: Value };

const shown = new WeakSet<object>();

/** A state that can be asked whether it `isInUse`. */
export function keptState<Value>(initial: Value): KeptState<Value> {
  const state = atom(initial);
  state.onMount = () => {
    shown.add(state);
    return () => shown.delete(state);
  };
  return state;
}

/** Some component shows it, or it isn't as it was at the beginning. */
export function isInUse<Value>(state: KeptState<Value>): boolean {
  return shown.has(state) || !isSameData(getDefaultStore().get(state), state.init);
}
