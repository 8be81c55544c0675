/*
 * Connects a BehaviorSubject to React as an external store.
 */
import { useCallback, useSyncExternalStore } from 'react';
import type { BehaviorSubject } from 'rxjs';

/** What the subject holds, drawn anew with each change. */
export function useSubjectValue<Value>(subject: BehaviorSubject<Value>): Value {
  // Stays the same for one subject; a new function at each render would make React subscribe
  // again.
  const subscribe = useCallback(
    (onChange: () => void) => {
      const subscription = subject.subscribe(onChange);
      return () => subscription.unsubscribe();
    },
    [subject],
  );
  return useSyncExternalStore(subscribe, () => subject.value);
}
