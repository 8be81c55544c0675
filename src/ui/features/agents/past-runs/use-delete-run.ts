import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { AgenticAppRun } from '#services/agentic-apps/contract.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { askBeforeDeletion } from '#ui/page/ask-before-deletion.tsx';
import { useIsHere } from '#ui/page/use-is-here.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { useDeleteAgenticAppRun } from '../model/agent-runs.ts';

export interface RunDeletion {
  isDeleting: boolean;
  /** Deletes the run when the user has agreed. A failure is told, and the run stays. */
  askToDelete: (run: Pick<AgenticAppRun, 'runId' | 'conversationId'>) => void;
}

/** @param loggerTag names the list in the log. */
export function useDeleteRun(
  appId: string,
  loggerTag: string,
  onDeleted?: (runId: string) => void,
): RunDeletion {
  const { mutateAsync, isPending } = useDeleteAgenticAppRun(appId);
  const isHere = useIsHere();
  // The user may have gone elsewhere, or to another run.
  const tellDeleted = useStableCallback((runId: string) => {
    if (isHere.current) onDeleted?.(runId);
  });
  const remove = async ({ runId, conversationId }: Parameters<RunDeletion['askToDelete']>[0]) => {
    try {
      await mutateAsync(runId);
    } catch (error) {
      void tagged(loggerTag).errorLocal('A run could not be deleted', error);
      showSnackbar({ title: t('agent_run_delete_run_failed') });
      return;
    }
    tellDeleted(runId);
    // What this machine has of its messages goes, too. The cloud has forgotten them already.
    if (conversationId) {
      await getp('conversation')
        .deleteConversations([conversationId])
        .catch(() => {});
    }
  };
  return {
    isDeleting: isPending,
    askToDelete: (run) =>
      askBeforeDeletion(
        {
          title: t('agent_run_delete_run_confirm_title'),
          description: t('agent_run_delete_run_confirm_description'),
        },
        () => void remove(run),
      ),
  };
}
