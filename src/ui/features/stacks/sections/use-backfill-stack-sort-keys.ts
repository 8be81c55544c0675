import { useEffect, useMemo, useRef, useState } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  itemsNeedCompositeKeys,
  linksBySection,
  sectionsOf,
} from '#stack-model/detail/section-list.ts';
import {
  changedItems,
  repairSectionPrefixedItemKeys,
  shortcutSortKeyUpdate,
} from '#stack-model/item-sort-keys.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { useStackDetail } from '../detail/use-stack-detail.ts';
import { useStacksV2Apis } from '../use-stack-switches.ts';
import { updateStackSections } from './update-stack-sections.ts';

const log = tagged('stack-sort-keys');

export interface BackfillOptions {
  namespaceId: string | undefined;
  shareId: string;
  sortKeysEnabled: boolean;
  /** The user is signed in and may change the stack. */
  mayWrite: boolean;
  /** Else items that are still to come would get keys that are taken. */
  isItemCacheComplete: boolean;
}

/** Gives the sections and items of an older stack the keys that their order needs now. */
export function useBackfillStackSortKeys(options: BackfillOptions): void {
  const { namespaceId, shareId, sortKeysEnabled, mayWrite, isItemCacheComplete } = options;
  const useV2Api = useStacksV2Apis();
  const sections = useStackDetail(shareId, ({ stack }) => sectionsOf(stack));
  const items = useStackDetail(shareId, (detail) => detail.items);
  const isPossible = sortKeysEnabled && mayWrite && isItemCacheComplete && Boolean(namespaceId);
  const hasSectionKeys = sections?.every(({ sort_key }) => sort_key) ?? false;

  const needsSections = isPossible && Boolean(sections?.length) && !hasSectionKeys;
  useAttempts(needsSections && `${namespaceId}:${sections?.length}`, async () => {
    if (!namespaceId || !sections) return;
    try {
      await updateStackSections({ sections, namespaceId, shareId, hasSortKeys: true });
    } catch (error) {
      log.warnRemoteNoPii('Section sort key backfill failed, will retry', error);
      throw error;
    }
  });

  const lacksKeys = useMemo(
    () => hasSectionKeys && itemsNeedCompositeKeys(items ?? [], sections ?? []),
    [hasSectionKeys, items, sections],
  );
  const needsItems = isPossible && lacksKeys;
  useAttempts(needsItems && namespaceId, async () => {
    const links = [...linksBySection(items ?? [], sections ?? []).values()].flat();
    const repaired = changedItems(links, repairSectionPrefixedItemKeys(links, sections ?? []));
    if (!namespaceId || repaired.length === 0) return;
    const updates = repaired.map((item) => shortcutSortKeyUpdate(item, item.sort_key ?? ''));
    const shown = stackDetails.applyOptimisticItemUpdates(shareId, updates);
    try {
      const behavior = { cacheBehavior: 'callerOwnsCache', useV2Api } as const;
      await getp('stacks').updateStackItems(namespaceId, updates, behavior);
      shown.confirm();
    } catch (error) {
      shown.undo();
      log.warnRemoteNoPii('Item composite sort key backfill failed, will retry', error);
      throw error;
    }
  });
}

/** Milliseconds until the first try after a failure, doubled with each further one… */
const firstDelayMs = 5000;
/** … up to so many tries in all: the next visit goes on. */
const mostTries = 5;

/** Runs something once for each key, and again after it has failed. */
function useAttempts(key: string | false | undefined, run: () => Promise<void>): void {
  const attempts = useRef({ key: '', count: 0, mayBegin: true });
  const [failures, setFailures] = useState(0);
  const latestRun = useRef(run);
  useEffect(() => {
    latestRun.current = run;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each failure leads to the next try.
  useEffect(() => {
    if (!key) return;
    if (attempts.current.key !== key) attempts.current = { key, count: 0, mayBegin: true };
    const state = attempts.current;
    if (!state.mayBegin || state.count >= mostTries) return;
    const begin = () => {
      state.count += 1;
      state.mayBegin = false;
      latestRun.current().catch(() => {
        state.mayBegin = true;
        setFailures((count) => count + 1);
      });
    };
    if (state.count === 0) {
      begin();
      return;
    }
    const timer = setTimeout(begin, firstDelayMs * 2 ** (state.count - 1));
    return () => clearTimeout(timer);
  }, [key, failures]);
}
