import { useEffect, useRef } from 'react';
import { useSearchParams } from 'react-router';
import type { Stack } from '#api/records/stack.ts';
import { useToggleStackSubscription } from '#ui/features/stacks/entry.ts';

const parameter = 'unsubscribe';

/** Mails about a stack have a link that ends them: it opens the stack's page. */
export function useUnsubscribeFromStackParam(stack: Stack | null): void {
  const [search, setSearch] = useSearchParams();
  const toggleSubscription = useToggleStackSubscription();
  const isDone = useRef(false);
  const isWanted = Boolean(search.get(parameter)) && Boolean(stack?.namespace_id);

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each link.
  useEffect(() => {
    if (!isWanted || !stack || isDone.current) return;
    isDone.current = true;
    // Whatever the page shows of it, the user wants none from now on.
    const subscribed = { ...stack, user_data: { ...stack.user_data, is_subscribed: true } };
    void toggleSubscription(subscribed, 'stack_header').finally(() =>
      setSearch(
        (current) => {
          current.delete(parameter);
          return current;
        },
        { replace: true },
      ),
    );
  }, [isWanted]);
}
