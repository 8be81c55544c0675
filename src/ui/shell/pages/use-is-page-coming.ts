import { useContext, useSyncExternalStore } from 'react';
import { UNSAFE_DataRouterContext, useLocation } from 'react-router';

/**
 * Whether the user has opened another page, and this one only stays until that is there: whoever leads them
 * elsewhere now would take them back. Sooner than `useNavigation`, which tells of it only when the window has time.
 */
export function useIsPageComing(): boolean {
  const router = useContext(UNSAFE_DataRouterContext)?.router;
  const { key } = useLocation();
  return useSyncExternalStore(
    router?.subscribe ?? subscribeToNothing,
    () =>
      router !== undefined &&
      (router.state.navigation.state !== 'idle' || router.state.location.key !== key),
  );
}

const subscribeToNothing = () => () => {};
