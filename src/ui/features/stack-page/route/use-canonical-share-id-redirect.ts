import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { tagged } from '#runtime/logging/logger.ts';
import { useStackRoutes } from '#ui/features/stacks/entry.ts';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';

const log = tagged('StackPage');

/** Milliseconds. */
const keptForMs = 60_000;

/**
 * Follows an old link: a stack that can't be loaded may have another share id by now.
 *
 * @param onRedirect is called just before the other page opens.
 */
export function useCanonicalShareIdRedirect(
  shareId: string,
  { isEnabled, onRedirect }: { isEnabled: boolean; onRedirect: () => void },
): { isChecking: boolean } {
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const [isRedirecting, setIsRedirecting] = useState(false);
  const { data, error, isLoading } = useQuery({
    ...cloudQuery('stacksGetCanonicalSharingId', { sharing_id: shareId }),
    enabled: isEnabled && shareId !== '',
    staleTime: keptForMs,
    gcTime: keptForMs,
    retry: false,
    refetchOnMount: false,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });
  const canonicalId = data?.canonical_sharing_id;

  useEffect(() => {
    if (error) log.errorRemoteNoPii('Failed to get Canonical SharingId', error);
  }, [error]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each answer.
  useEffect(() => {
    if (!isEnabled || !canonicalId || canonicalId === shareId) return;
    setIsRedirecting(true);
    onRedirect();
    void navigate(routes.stack({ shareId: canonicalId }), { replace: true });
  }, [canonicalId, isEnabled, shareId]);

  const isOther = isEnabled && Boolean(canonicalId) && canonicalId !== shareId;
  return { isChecking: isLoading || isRedirecting || isOther };
}
