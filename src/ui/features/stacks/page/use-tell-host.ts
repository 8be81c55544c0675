import { useEffect } from 'react';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { readyPage } from '#runtime/service-clients/kqz-bridge.ts';
import { useStackRoutes } from './stack-routes.ts';

/**
 * Tells the program that holds our pages that one is there, and which.
 *
 * @param notify always the same function.
 * @param page names it where that fails.
 */
export function useTellHost(notify: () => Promise<void>, page: string): void {
  const { isEmbed } = useStackRoutes();
  useEffect(() => {
    if (!isEmbed) return;
    void tellHost(readyPage, `Failed to notify ready page for ${page}`);
    void tellHost(notify, `Failed to notify ${page} context`);
  }, [isEmbed, notify, page]);
}

/** Never fails: the page goes on without it. */
export async function tellHost(notify: () => Promise<void>, failure: string): Promise<void> {
  try {
    await notify();
  } catch (error) {
    reportLogOnlyError(ensureErrorObject(error), failure);
  }
}
