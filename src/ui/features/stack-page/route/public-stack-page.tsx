/*
 * Shows a public stack to a visitor by asking for its preview once the feature flags for this
 * share id are settled. The flags choose between two preview hooks, and the answer leads to the
 * stack, an error page, the sign-in page or the loading placeholder. A helper reports when the
 * flags are ready for the present id, and another counts the outcome a single time, with a timer
 * for previews that don't end.
 */
import { useEffect, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { saltedHash } from '#runtime/flags/registry.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { hasPublicLink, isUsableShareId } from '#stack-model/stack.ts';
import {
  usePublicStackPreview,
  usePublicStackV2,
  useStackDetail,
  useStacksV2Apis,
  useSyncStackIntoCache,
  useWindowTitle,
} from '#ui/features/stacks/entry.ts';
import { GenericErrorPage } from '#ui/shell/pages/generic-error-page.tsx';
import { StackDetailPage } from '../page/stack-detail-page.tsx';
import { StackLoading } from './stack-loading.tsx';

const log = tagged('StackPage');
const metrics = createMetrics('stacks/stack_page');

/** Milliseconds after which a preview counts as failed. */
const mostPatience = 30_000;

/** What a visitor without an account sees of a stack: nothing but public ones. */
export function PublicStackPage({ shareId }: { shareId: string }) {
  const navigate = useNavigate();
  const isReady = useShareIdFlagsReady(shareId);
  const useV2 = useStacksV2Apis();
  // Stays undefined until the flags are settled and for an id that isn't usable, so neither
  // preview hook gets an id too early.
  const wanted = isReady && isUsableShareId(shareId) ? shareId : undefined;
  // Both hooks run in each render, as hooks must, but at most one of them gets the id.
  const newer = usePublicStackV2(useV2 ? wanted : undefined);
  const older = usePublicStackPreview(useV2 ? undefined : wanted);
  const preview = wanted ? (useV2 ? newer : older) : undefined;
  const known = useStackDetail(shareId, (detail) => detail.stack);
  useSyncStackIntoCache(useV2 ? undefined : preview?.stack, useV2 ? undefined : preview?.items);

  // The stack known already fills in only while there is no preview, and only if it has a public
  // link. Once there is a preview, its answer counts, even without a stack.
  const stack = preview ? preview.stack : hasPublicLink(known) ? (known ?? undefined) : undefined;
  // An error record without a status gives NaN here, which fails both comparisons below and so
  // leads to the error page, not to sign-in.
  const status = isRecord(preview?.error) ? Number(preview.error.status) : undefined;
  const isRefused = status !== undefined && status >= 400 && status < 500;
  useWindowTitle(stack?.stack_data?.name);
  usePublicPreviewRenderMetric(stack !== undefined, preview?.error && (status ?? 0));

  useEffect(() => {
    if (!isRefused) return;
    getp('vesk-auth')
      .getLoginPathWithReturnRedirectURLParam({ registration_reason: 'vesk_shared_stack' })
      .then((path) => navigate(path))
      .catch((error: unknown) => log.errorRemoteNoPii('No way to sign in for a stack', error));
  }, [isRefused, navigate]);

  if (stack) return <StackDetailPage shareId={shareId} initialStack={stack} isPublicPreview />;
  return preview?.error && !isRefused ? <GenericErrorPage /> : <StackLoading />;
}

/** Flags may differ for the visitors of a stack. When they can't be had, the usual ones hold. */
function useShareIdFlagsReady(shareId: string): boolean {
  const [readyId, setReadyId] = useState<string>();
  useEffect(() => {
    // If the id changes from A to B before A's flags are settled, the late end of A must not mark
    // A as ready.
    let isCurrent = true;
    const service = getp('experimentation');
    saltedHash(shareId)
      .then((secure_custom_string) =>
        service.setExperimentationAttributes({ secure_custom_string, custom_string: shareId }),
      )
      .then(() => service.refreshAllFeatureValues())
      .catch((error: unknown) => {
        log.warnRemoteNoPii('Flags of a public stack failed', error);
      })
      .finally(() => {
        // Runs after the catch too, so failed flags delay the page but don't block it.
        if (isCurrent) setReadyId(shareId);
      });
    return () => {
      isCurrent = false;
    };
  }, [shareId]);
  // Comparing ids makes this false in the very render that brings another id, before the effect
  // has run.
  return readyId === shareId;
}

/** Counts once how the preview has ended. */
function usePublicPreviewRenderMetric(isShown: boolean, failure: number | undefined): void {
  const isTold = useRef(false);
  const tell = (reason: string, result: string, statusfamily: string) => {
    if (isTold.current) return;
    isTold.current = true;
    const tags = { reason, result, statusfamily };
    metrics.recordCountRemote('public_preview_render_result', 1, tags);
  };
  // The timer below starts once and would keep the first render's function, so it calls through
  // this ref.
  const latest = useRef(tell);
  useEffect(() => {
    latest.current = tell;
    if (isShown) tell('view_ready', 'success', 'none');
    else if (failure !== undefined) {
      // 404 gives 4 and 503 gives 5. An error without a status arrives as 0 and counts as unknown.
      const family = Math.floor(failure / 100);
      if (family === 4) tell('client_error', 'redirect', '4xx');
      else tell('api_error', 'error', family === 5 ? '5xx' : 'unknown');
    }
  });
  // Does nothing if an outcome was told before, since the flag in tell is shared.
  useEffect(() => {
    const giveUp = () => latest.current('timeout_waiting_for_data', 'error', 'none');
    const timer = setTimeout(giveUp, mostPatience);
    return () => clearTimeout(timer);
  }, []);
}
