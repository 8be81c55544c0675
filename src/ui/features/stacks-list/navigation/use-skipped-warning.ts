/*
 * Logs a warning when stacks are left out of the navigation for want of a name, comparing the
 * counts with those of the last run.
 */
import { useEffect, useRef } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import type { SkippedStacks } from './choose-navigation-stacks.ts';

const log = tagged('GlobalNavStacksView');

/** Tells of stacks that can't be shown, once until their number changes. */
export function useSkippedWarning(skipped: SkippedStacks): void {
  const warnedOf = useRef('');
  const total = skipped.pinnedSkippedCount + skipped.lastViewedSkippedCount;
  // The four counts in order, such as "1:3:0:3", so a changed total warns again too.
  const key = total === 0 ? '' : Object.values(skipped).join(':');
  useEffect(() => {
    if (key && key !== warnedOf.current) {
      const counts = { ...skipped, totalSkippedCount: total };
      log.warnRemoteNoPii('Global Nav skipped stacks with missing stack_data.name', counts);
    }
    // Also set when nothing is skipped, so the same counts warn again if they come back later.
    warnedOf.current = key;
  }, [key, skipped, total]);
}
