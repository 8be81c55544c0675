import { atom, useAtomValue, useStore } from 'jotai';
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { isRefusal } from '#api/send-queue.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { sleep } from '#runtime/sleep.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { reportStackFailure } from '../edits/report-failure.ts';
import { clonedStackViewClickEvent, createStackEvent } from '../events/stack-events.ts';
import { useStackRoutes } from '../page/stack-routes.ts';

/** Milliseconds between two looks at how far the copy is. */
const pollIntervalMs = 3000;

/** By `namespace_id`. The copying goes on when its page is left. */
const clonedStacksAtom = atom<ReadonlySet<string>>(new Set<string>());

/** Tokens by `namespace_id`: the cloud may have begun all the same, so another try has to mean the same copy. */
const unansweredTokens = new Map<string, string>();

/** Copies a stack. The cloud takes a while for that, and the user is told how it goes. */
export function useCloneStack(stack: Stack | null | undefined) {
  const store = useStore();
  const clonedStacks = useAtomValue(clonedStacksAtom);
  const [modalStackId, setModalStackId] = useState<string>();
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const { reportQepEvent } = useAnalytics();
  const namespaceId = stack?.namespace_id;

  /** Settles when the cloud has begun, which has to have everything that the user has put into the stack. */
  async function handleCloneStack(): Promise<void> {
    if (!stack || !namespaceId) return;
    const running = store.get(clonedStacksAtom);
    const stackName = getStackName(stack);
    if (running.has(namespaceId)) {
      showSnackbar({ title: t('clone_stack_snackbar_error_already_ongoing', { stackName }) });
      return;
    }
    store.set(clonedStacksAtom, new Set([...running, namespaceId]));
    const properties = { ...stackAnalyticsProperties(stack), featureLine: 'stacks' };
    const creation = {
      actionSurfaceComponent: 'stacks_dropdown',
      stackCreationType: 'cloned_stack',
    };
    reportQepEvent(createStackEvent({ ...properties, ...creation }));

    const end = () => {
      const others = [...store.get(clonedStacksAtom)].filter((id) => id !== namespaceId);
      store.set(clonedStacksAtom, new Set(others));
    };
    const fail = (error: unknown) => {
      end();
      reportStackFailure('Error cloning stack', error);
      showSnackbar({ title: t('clone_stack_snackbar_error', { stackName }) });
    };
    const view = (shareId: string) => {
      reportQepEvent(clonedStackViewClickEvent(properties));
      navigate(routes.stack({ shareId }));
    };

    const token = unansweredTokens.get(namespaceId) ?? crypto.randomUUID();
    unansweredTokens.set(namespaceId, token);
    try {
      // The cloud copies what it has: links that are only on their way would be missing.
      const settled = getp('stacks').untilTextsSettled(getStackShareId(stack) ?? '');
      await withTimeLimit(settled, buildSettings.lastSendTimeLimitMs);
      await getp('hvk-api').callApiV2('stacksCloneStack', {
        namespace_id: namespaceId,
        uuid_token: token,
        hlc: { unix_micros: stack.max_hlc_micros ?? 0 },
      });
      unansweredTokens.delete(namespaceId);
    } catch (error) {
      if (isRefusal(error)) unansweredTokens.delete(namespaceId);
      fail(error);
      return;
    }
    waitForClone(token, stackName).then((copyId) => {
      end();
      return showClone(copyId, stackName, view);
    }, fail);
  }

  return {
    isCloning: namespaceId !== undefined && clonedStacks.has(namespaceId),
    isCloneStacksEnabled: Boolean(namespaceId),
    /** The question belongs to one stack: another one on the same page begins without it. */
    isCloneStackModalOpen: namespaceId !== undefined && modalStackId === namespaceId,
    setIsCloneStackModalOpen: (isOpen: boolean) =>
      setModalStackId(isOpen ? namespaceId : undefined),
    handleCloneStack,
  };
}

/** Answers where the copy is stored. Fails when the cloud couldn't make it. */
async function waitForClone(token: string, stackName: string): Promise<string> {
  let isDismissed = false;
  for (;;) {
    if (!isDismissed) {
      showSnackbar({
        title: t('clone_stack_snackbar_pending', { stackName }),
        timeoutMs: 0,
        showSpinner: true,
        onDismiss: (isByUser) => {
          isDismissed ||= isByUser;
        },
      });
    }
    await sleep(pollIntervalMs);
    const answer = await readStatus(token);
    if (answer?.is_errored) throw new Error('The cloud could not copy the stack');
    if (answer?.is_done && answer.new_namespace_id) return answer.new_namespace_id;
  }
}

/** Undefined while the cloud is away: it goes on copying, and whoever began anew would have two. */
async function readStatus(token: string) {
  try {
    return await getp('hvk-api').callApiV2('stacksCloneStatus', { uuid_token: token });
  } catch (error) {
    if (isRefusal(error)) throw error;
    return undefined;
  }
}

async function showClone(
  namespaceId: string,
  stackName: string,
  view: (shareId: string) => void,
): Promise<void> {
  let shareId: string | undefined;
  try {
    const { stacks } = await getp('stacks').queryStacks({ namespaceIds: [namespaceId] });
    shareId = getStackShareId(stacks[0]);
  } catch (error) {
    // The copy is there all the same, and the lists will have it.
    reportStackFailure('Error loading a cloned stack', error);
  }
  const onClick = () => shareId && view(shareId);
  showSnackbar({
    title: t('clone_stack_snackbar_success', { stackName }),
    buttons: shareId ? [{ label: t('view_button'), onClick }] : undefined,
  });
}
