/*
 * Sends two notifications over the bridge when the stacks page is mounted, and none unless the
 * routes say that it is embedded.
 */
import { useEffect } from 'react';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { notifyInStacksPage, readyPage } from '#runtime/service-clients/kqz-bridge.ts';
import { useStackRoutes } from '#ui/features/stacks/entry.ts';

/** Tells the program that holds our pages that this one is there. */
export function useTellHost(): void {
  const { isEmbed } = useStackRoutes();
  useEffect(() => {
    if (!isEmbed) return;
    // Each call catches its own failure, so one that is rejected is logged and doesn't keep the
    // other from being sent.
    const tell = (notify: () => Promise<void>, failure: string) =>
      notify().catch((error: unknown) => reportLogOnlyError(ensureErrorObject(error), failure));
    void tell(readyPage, 'Failed to notify ready page for stacks page');
    void tell(notifyInStacksPage, 'Failed to notify stacks page context');
  }, [isEmbed]);
}
