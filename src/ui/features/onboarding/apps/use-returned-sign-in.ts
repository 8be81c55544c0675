import { useEffect } from 'react';
import { useSearchParams } from 'react-router';
import {
  completeDuarcOauthConnection,
  useRefreshConnections,
} from '#ui/features/connectors/entry.ts';

/** Finishes the sign-in at an app that has led the browser back to the onboarding. */
export function useReturnedSignIn(): void {
  const requestId = useSearchParams()[0].get('request_id');
  const refresh = useRefreshConnections();
  useEffect(() => {
    if (!requestId) return;
    completeDuarcOauthConnection(requestId)
      .then(refresh)
      // The failure has been logged, and the app can be connected again.
      .catch(() => {});
  }, [requestId, refresh]);
}
