import { createContext, useContext, useEffect, useRef } from 'react';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { DetailItem, StackDetail } from '#stack-model/detail/detail-entry.ts';
import { getStackShareId, isUsableShareId } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { useStackDetail } from '../detail/use-stack-detail.ts';
import { takeStackEverywhere } from '../edits/edit-stack.ts';
import { useLocalStackWithItems } from '../lists/use-local-stack-with-items.ts';
import { useNoteStackView } from '../lists/view-times.ts';
import { useStacksV2Apis } from '../use-stack-switches.ts';
import { useStableStack, useStableStackItems } from './stable-stack.ts';

const log = tagged('useVisitStackV2');

/** The share id of the stack whose page everything below belongs to. */
export const CurrentStackShareIdContext = createContext('');

export function useCurrentStackShareId(): string {
  return useContext(CurrentStackShareIdContext);
}

/** The stack of the page; undefined until it is loaded, and for one that is only being made. */
export function useCurrentStack(): Stack | undefined {
  return useStackDetail(useCurrentStackShareId(), stackOf);
}

export function useCurrentStackItems(): readonly DetailItem[] | undefined {
  return useStackDetail(useCurrentStackShareId(), itemsOf);
}

const stackOf = ({ stack }: StackDetail) => stack ?? undefined;
const itemsOf = ({ items }: StackDetail) => items;

/** Shows a stack that was loaded elsewhere in the pages and lists of this window. */
export function useSyncStackIntoCache(
  stack: Stack | undefined,
  items: readonly StackItem[] | undefined,
): void {
  const stableStack = useStableStack(stack);
  const stableItems = useStableStackItems(items);
  useEffect(() => {
    if (stableStack && stableItems) void takeStackEverywhere(stableStack, { items: stableItems });
  }, [stableStack, stableItems]);
}

/** Shows it in the pages as long as they have nothing else. */
export function useSeedStackIntoCache(
  stack: Stack | undefined,
  items: readonly StackItem[] | undefined,
): void {
  const stableStack = useStableStack(stack);
  const stableItems = useStableStackItems(items);
  useEffect(() => {
    const shareId = getStackShareId(stableStack);
    if (shareId && stableStack && stableItems) stackDetails.seed(shareId, stableStack, stableItems);
  }, [stableStack, stableItems]);
}

/** Shows one of the user's own stacks before the cloud has answered, whole, however large it is. */
export function useSeedStackFromDevice(shareId: string): void {
  const isWanted = ({ sharing_id }: Stack) => sharing_id === shareId;
  const { stack, items } = useLocalStackWithItems(isUsableShareId(shareId), isWanted);
  useSeedStackIntoCache(stack, items);
}

export interface StackVisit {
  shareId: string;
  stackLoaded: boolean;
  isLoggedIn: boolean | undefined;
  publicPreview: boolean;
}

/** Notes that the user has seen a stack: here, and in the cloud. Once for each share id. */
export function useVisitStackV2(visit: StackVisit): void {
  const { shareId, stackLoaded, isLoggedIn, publicPreview } = visit;
  const useV2 = useStacksV2Apis();
  const namespaceId = useStackDetail(shareId, ({ stack }) => stack?.namespace_id);
  const hasAccount = Boolean(useAccount());
  const noteStackView = useNoteStackView();
  const visited = useRef('');
  const noted = useRef('');
  const isVisit = isLoggedIn === true && !publicPreview && stackLoaded && isUsableShareId(shareId);
  useEffect(() => {
    if (!isVisit || !hasAccount || !namespaceId || noted.current === namespaceId) return;
    noted.current = namespaceId;
    noteStackView(namespaceId);
    const stack = stackDetails.getStackPreviewCacheData(shareId)?.stack;
    getp('audit-logging')
      .auditLogUserOpenedStack(getStackName(stack ?? {}), Date.now())
      .catch((error: unknown) => log.errorRemoteNoPii('The audit log lacks a stack', error));
  }, [isVisit, hasAccount, namespaceId, noteStackView, shareId]);
  useEffect(() => {
    if (!isVisit || !useV2 || visited.current === shareId || isTemporaryId(shareId)) return;
    visited.current = shareId;
    getp('hvk-api')
      .callApiV2('stacksV2VisitStack', { stack_id: shareId })
      .catch((error: unknown) => log.errorRemoteNoPii('stacksV2VisitStack failed', error));
  }, [isVisit, shareId, useV2]);
}
