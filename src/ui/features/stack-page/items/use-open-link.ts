import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { stackIdOfLink } from '#stack-model/stack-link.ts';
import { useStackRoutes } from '#ui/features/stacks/entry.ts';

/** Gives what opens the link of an item: another stack here, all else in the user's browser. */
export function useOpenLink(): (url: string) => void {
  const navigate = useNavigate();
  const routes = useStackRoutes();
  return useCallback(
    (url) => {
      const shareId = stackIdOfLink(url);
      if (shareId) void navigate(routes.stack({ shareId }));
      else openExternalUrl(url);
    },
    [navigate, routes],
  );
}
