import { useEffect } from 'react';

export interface SharedSubscriptionOptions<Value> extends Upstream<Value> {
  /** What is shared: all views with this name have one subscription together. */
  hookName: string;
  shouldSubscribe?: boolean;
}

interface Upstream<Value> {
  /** Writes a state that all these views read: only the first view's function is used. */
  setState: (value: Value) => void;
  getInitialData: () => Promise<Value>;
  /** Starts the subscription and gives what ends it. */
  subscribe: (setState: (value: Value) => void) => (() => void) | { unsubscribe(): void };
  /** The initial data has arrived. */
  onSubscribe?: () => void;
  /** The subscription is about to end. */
  onUnsubscribe?: () => void;
}

interface SharedSubscription {
  /** Of the views that share it. */
  count: number;
  unsubscribe(): void;
}

const subscriptions = new Map<string, SharedSubscription>();

/**
 * Subscribes when the first view needs it and ends that with the last one. Pass functions that stay
 * the same between renderings: another one starts the view's part over.
 */
export function useSharedSubscription<Value>({
  hookName,
  shouldSubscribe = true,
  setState,
  getInitialData,
  subscribe,
  onSubscribe,
  onUnsubscribe,
}: SharedSubscriptionOptions<Value>): void {
  useEffect(() => {
    if (!shouldSubscribe) return;
    const upstream = { setState, getInitialData, subscribe, onSubscribe, onUnsubscribe };
    const shared = subscriptions.get(hookName) ?? start(hookName, upstream);
    shared.count += 1;
    return () => {
      shared.count -= 1;
      if (shared.count > 0) return;
      subscriptions.delete(hookName);
      shared.unsubscribe();
    };
  }, [hookName, shouldSubscribe, setState, getInitialData, subscribe, onSubscribe, onUnsubscribe]);
}

function start<Value>(
  hookName: string,
  { setState, getInitialData, subscribe, onSubscribe, onUnsubscribe }: Upstream<Value>,
): SharedSubscription {
  const upstream = subscribe(setState);
  const shared: SharedSubscription = {
    count: 0,
    unsubscribe() {
      onUnsubscribe?.();
      if (typeof upstream === 'function') upstream();
      else upstream.unsubscribe();
    },
  };
  subscriptions.set(hookName, shared);
  void getInitialData().then((value) => {
    // The last view may have gone by now, and with it whoever would end what `onSubscribe` begins.
    if (subscriptions.get(hookName) !== shared) return;
    setState(value);
    onSubscribe?.();
  });
  return shared;
}
