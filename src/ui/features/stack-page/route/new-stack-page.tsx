import { useAtomValue } from 'jotai';
import { useEffect, useMemo, useState } from 'react';
import { useLocation, useNavigate, useNavigationType } from 'react-router';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isRecord } from '#mesh/is-record.ts';
import {
  notifyInNewStackPage,
  notifyInStackDetailPage,
} from '#runtime/service-clients/kqz-bridge.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { newTemporaryId } from '#stack-model/temporary-ids.ts';
import { useAddStackItemModal, useCreateFromNavigation } from '#ui/features/stack-adding/entry.ts';
import {
  StacksIntroduction,
  stacksAtom,
  tellHost,
  useStackCreationMutationState,
  useStackRoutes,
  useTellHost,
  useWindowTitle,
} from '#ui/features/stacks/entry.ts';
import { useIsPageComing } from '#ui/shell/pages/use-is-page-coming.ts';
import { useIsWriting } from '../editing/open-texts.ts';
import { prepareNextPage } from '../page/next-page.ts';
import { StackDetailPage } from '../page/stack-detail-page.tsx';

/** Whoever comes here again wants another stack, also while the cloud is still making the last one. */
export function NewStackPageRoute() {
  const { key } = useLocation();
  // The chat beside the stack changes the address, too.
  const isSameVisit = useNavigationType() === 'REPLACE';
  const [visit, setVisit] = useState(key);
  if (key !== visit && !isSameVisit) setVisit(key);
  return <NewStackPage key={visit} />;
}

/** The page of a stack that doesn't exist yet: its first edit makes it. */
function NewStackPage() {
  const { t } = useTranslation();
  const { search, state } = useLocation();
  const [creation] = useState(() => ({
    mutationRequestId: newTemporaryId(),
    sessionId: crypto.randomUUID(),
    suggestedName: nameIn(state) ?? new URLSearchParams(search).get('name') ?? '',
  }));
  const { tempStack, createdNamespaceId } = useStackCreationMutationState(
    creation.mutationRequestId,
  );
  const created = useAtomValue(stacksAtom)?.find(
    ({ namespace_id }) => createdNamespaceId !== undefined && namespace_id === createdNamespaceId,
  );
  useEffect(() => {
    // The stack's page takes the place of this one as soon as there is a stack: what is pressed until then would be lost.
    void import('./stack-page.tsx');
  }, []);
  useTellHost(notifyInNewStackPage, 'new stack page');
  useNavigateToCreatedStack(created);
  const filled = useCreateFromNavigation(creation.sessionId);
  useWindowTitle(created?.stack_data?.name || t('new_stack'));
  const stack = created ?? tempStack ?? filled;
  const addContent = useAddStackItemModal(
    useMemo(() => ({ ...creation, stack }), [creation, stack]),
  );
  return (
    <>
      <StackDetailPage shareId="" initialStack={stack} creation={creation} />
      <StacksIntroduction onClosed={filled ? undefined : addContent} />
    </>
  );
}

/** The page of the stack takes the place of this one: the way back doesn't lead to another new stack. */
function useNavigateToCreatedStack(stack: Stack | undefined): void {
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const { search, state } = useLocation();
  const shareId = getStackShareId(stack);
  const isWriting = useIsWriting();
  const isLeaving = useIsPageComing();
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, as soon as the stack has its id.
  useEffect(() => {
    if (!stack || !shareId || isWriting || isLeaving) return;
    if (routes.isEmbed) {
      const name = stack.stack_data?.name ?? '';
      void tellHost(() => notifyInStackDetailPage(shareId, name), 'Failed to notify stack context');
    }
    prepareNextPage('', shareId);
    void navigate(`${routes.stack({ shareId })}${search}`, {
      replace: true,
      state: withCreatedStack(state, stack),
    });
  }, [shareId, isWriting, isLeaving]);
}

/** A chat that began on this page is about the stack from now on. */
function withCreatedStack(state: unknown, stack: Stack): unknown {
  if (!isRecord(state) || !isRecord(state.scenarioMeta)) return state;
  const { scenarioMeta } = state;
  if (scenarioMeta.type !== 'stack') return state;
  return {
    ...state,
    scenarioMeta: {
      ...scenarioMeta,
      namespaceId: stack.namespace_id ?? scenarioMeta.namespaceId,
      sharingId: stack.sharing_id ?? scenarioMeta.sharingId,
      stackName: stack.stack_data?.name ?? scenarioMeta.stackName,
    },
  };
}

/** One that comes with links is made without the user, who would make another by the same name. */
function nameIn(state: unknown): string | undefined {
  return isRecord(state) && typeof state.name === 'string' && !state.items ? state.name : undefined;
}
