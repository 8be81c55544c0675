import { useAtomValue } from 'jotai';
import { useEffect, useRef, useState } from 'react';
import { useLocation, useNavigate, useParams } from 'react-router';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import {
  isLostForGood,
  isRetryableStackError,
  previewMetricsTags,
  StacksIntroduction,
  stacksAtom,
  usePreviewStack,
  useSeedStackFromDevice,
  useStackRoutes,
  useVisitStackV2,
  useWindowTitle,
} from '#ui/features/stacks/entry.ts';
import { useAccount, useIsSignedIn } from '#ui/page/sign-in/sign-in.ts';
import { useTellHostLoaded } from '#ui/shell/page-layout/host-load-outcome.ts';
import { GenericErrorPage } from '#ui/shell/pages/generic-error-page.tsx';
import { useIsPageComing } from '#ui/shell/pages/use-is-page-coming.ts';
import { useIsWriting } from '../editing/open-texts.ts';
import { prepareNextPage } from '../page/next-page.ts';
import { StackDetailPage } from '../page/stack-detail-page.tsx';
import { PublicStackPage } from './public-stack-page.tsx';
import { StackRequestAccess } from './request-access.tsx';
import { StackLoading } from './stack-loading.tsx';
import { StackNotFound } from './stack-not-found.tsx';
import { useCanonicalShareIdRedirect } from './use-canonical-share-id-redirect.ts';
import { useUnsubscribeFromStackParam } from './use-unsubscribe-from-stack-param.tsx';

const log = tagged('StackPage');
const metrics = createMetrics('stacks/stack_page');

/** The page of the stack that the address names. Another stack is another page. */
export function StackPageRoute() {
  const { shareId = '' } = useParams();
  return useIsSignedIn() === false ? (
    <PublicStackPage key={shareId} shareId={shareId} />
  ) : (
    <StackPage key={shareId} shareId={shareId} />
  );
}

function StackPage({ shareId }: { shareId: string }) {
  const { t } = useTranslation();
  const isSignedIn = useIsSignedIn() === true;
  const account = useAccount();
  const forceTamsel = useHasParameterAtFirst('force_tamsel');
  const metricsTags = {
    doRivizorer: isEmployeeAccount(account) === true,
    teamId: account?.team?.id ?? 'no-team',
  };
  useSeedStackFromDevice(shareId);
  const preview = usePreviewStack(
    shareId,
    { enabled: isSignedIn, refresh: true, forceTamsel, metrics, metricsTags },
    'StackPage',
  );
  const { stack, error, isError, stackInCache, refetch } = preview;
  useCheckWhenListed(shareId, isError && !stack, refetch);
  useFollowMadeStack(shareId, stack);
  useKeepUnsentTexts(shareId, !stack && isLostForGood(error));
  const { isChecking } = useCanonicalShareIdRedirect(shareId, {
    isEnabled: isError && !stack,
    onRedirect: () =>
      metrics.recordCountRemote(
        'redirected_to_canonical_share_id',
        1,
        previewMetricsTags(metricsTags, stackInCache),
      ),
  });
  useWindowTitle(stack?.stack_data?.name);
  useUnsubscribeFromStackParam(stack);
  useVisitStackV2({
    shareId,
    stackLoaded: stack !== null,
    isLoggedIn: isSignedIn,
    publicPreview: false,
  });

  const status = isRecord(error) ? error.status : undefined;
  const isRefused = status === 403 || status === 409;
  const isLost = !stack && isError && !isChecking && !isRetryableStackError(error);
  useLossAnnounced(
    stack !== null,
    isLost ? t(isRefused ? 'stack_request_access_title' : 'not_found') : undefined,
  );

  if (stack) return <LoadedStack shareId={shareId} />;
  if (!isError || isChecking) return <StackLoading />;
  if (!isLost) return <GenericErrorPage />;
  return isRefused ? <StackRequestAccess shareId={shareId} /> : <StackNotFound shareId={shareId} />;
}

/** Pages are said to whoever comes to them. This one gives way while somebody is there. */
function useLossAnnounced(isShown: boolean, text: string | undefined): void {
  const [wasShown, setWasShown] = useState(isShown);
  if (isShown && !wasShown) setWasShown(true);
  useAnnounced(wasShown ? text : undefined, { isUrgent: true });
}

/**
 * A stack that leaves the user's list was deleted, or isn't theirs any more: only the cloud can tell. One that
 * comes into it can be seen, whatever the cloud has said before.
 */
function useCheckWhenListed(shareId: string, isRefused: boolean, check: () => unknown): void {
  const stacks = useAtomValue(stacksAtom);
  const isListed = stacks?.some(({ sharing_id }) => sharing_id === shareId);
  const wasListed = useRef(false);
  useEffect(() => {
    if (isListed === false && wasListed.current) check();
    if (isListed && !wasListed.current && isRefused) check();
    if (isListed !== undefined) wasListed.current = isListed;
  }, [isListed, isRefused, check]);
}

/** What was begun in the fields of a stack that can't be seen any more can be copied from now on. */
function useKeepUnsentTexts(shareId: string, isLost: boolean): void {
  useEffect(() => {
    if (!isLost) return;
    getp('stack-refused-texts')
      .keepUnsentTexts(shareId)
      .catch((error: unknown) => log.errorRemoteNoPii('Texts of a lost stack stay unseen', error));
  }, [shareId, isLost]);
}

/** The cloud has made a stack that had to wait for it: the page goes on under its lasting address. */
function useFollowMadeStack(shareId: string, stack: Stack | null): void {
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const madeId = isTemporaryId(shareId) ? getStackShareId(stack) : undefined;
  const isWriting = useIsWriting();
  const isLeaving = useIsPageComing();
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, as soon as the stack has its id.
  useEffect(() => {
    if (madeId && madeId !== shareId && !isWriting && !isLeaving) {
      prepareNextPage(shareId, madeId);
      void navigate(routes.stack({ shareId: madeId }), { replace: true });
    }
  }, [madeId, shareId, isWriting, isLeaving]);
}

function LoadedStack({ shareId }: { shareId: string }) {
  useTellHostLoaded(true);
  return (
    <>
      <StackDetailPage shareId={shareId} />
      <StacksIntroduction />
    </>
  );
}

/** Whether the address had a parameter when the page was opened. */
function useHasParameterAtFirst(name: string): boolean {
  const { search } = useLocation();
  return useState(() => new URLSearchParams(search).has(name))[0];
}
